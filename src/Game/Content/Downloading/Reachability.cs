namespace FernWick.Game;

/// <summary>Caches whether there is a network. Asking the system is slow, so that is first done on demand.</summary>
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
