/*
 * Runs the particle systems below its node as one effect. QFXManager calls Init once, then Play
 * for each use; a one-shot hands itself back after its duration, a loop only when StopAndDisable
 * is called.
 */
namespace FernWick.Game;

/// <summary>A particle effect that returns to its pool when it is over.</summary>
public sealed class QFxObject : Component
{
    readonly List<Particles> comps = [];
    Node root = null!;
    float duration;
    int _plays;

    public string Name { get; private set; } = "";
    public bool IsDie { get; private set; }

    public void Init(string name, Node home)
    {
        Name = name;
        root = home;
        Node.GetAllBelow(comps, inactiveToo: true);
        // The longest system decides: 0.5 + 1 and 0 + 2 give 2.
        foreach (Particles system in comps) duration = Math.Max(duration, system.StartDelay + system.Duration);
    }

    public void Play(bool loop)
    {
        int play = ++_plays;
        IsDie = false;
        Node.SetActive(true);
        foreach (Particles system in comps)
        {
            system.Loop = loop;
            system.Play();
        }
        // A delay left from an earlier Play finds a newer number and does nothing, so it can't cut
        // off a reused effect.
        if (!loop) Delay(duration, () => { if (play == _plays) StopAndDisable(); });
    }

    public void StopAndDisable()
    {
        IsDie = true;
        Node.SetActive(false);
        Node.SetParent(root);
        QFXManager.Instance?.RecycleFx(this);
    }

    protected override void OnDestroyed() => QFXManager.Instance?.DestroyFX(this);
}
