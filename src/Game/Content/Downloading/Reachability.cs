namespace FernWick.Game;

/// <summary>
/// The last reading of whether there is a network. The system takes its time to answer, so it is first asked when somebody wants to know.
/// </summary>
public sealed class Reachability
{
    readonly Platform _platform = World.Current.Get<Platform>();
    bool? _isReachable;

    public bool IsReachable
    {
        get => _isReachable ??= _platform.IsOnline;
        set => _isReachable = value;
    }
}
