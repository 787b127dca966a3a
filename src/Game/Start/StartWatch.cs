namespace FernWick.Game;

/// <summary>A watchdog for the start: when the home hasn't opened some time after an exception, the player is told.</summary>
public sealed class StartWatch : Component
{
    const float Patience = 10;

    string? _fault;
    float _secondsSinceFault;

    protected override void OnCreated() => Log.Written += OnLogged;
    protected override void OnDestroyed() => Log.Written -= OnLogged;
    protected override void OnQuitting() => Log.Written -= OnLogged;

    /// <summary>The log is shared by the whole process, so only lines from this game's thread count.</summary>
    void OnLogged(string text, string stack, LogKind kind)
    {
        if (kind == LogKind.Exception && World.IsRunning && World.Current == World) _fault ??= text;
    }

    public override void Update(float dt)
    {
        if (QUIManager.Instance.GetTop() is not (null or QMainLoginDialog { IsWaitingForDeveloper: false }))
        {
            Destroy();
            return;
        }
        if (_fault is null || (_secondsSinceFault += dt) < Patience) return;
        StartFault.ShowFailure(_fault);
        Destroy();
    }
}
