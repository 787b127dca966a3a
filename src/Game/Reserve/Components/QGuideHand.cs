namespace FernWick.Game;

/// <summary>A hand for any screen: it appears half a second after its object, and beckons.</summary>
public sealed class QGuideHand : QComponentBase
{
    public Node content = null!;
    public bool show;

    protected override void OnEnabled()
    {
        content.SetActive(false);
        if (show) Delay(0.5f, Appear);
    }

    void Appear()
    {
        content.SetActive(true);
        ComponentExt.PlayObjectAnimation(this, content, "hand_appear", () => content.Get<Animator>()?.Play("hand"));
    }
}
