namespace FernWick.Game;

/// <summary>Notices when its rectangle comes into the view of a <see cref="QParallax"/>, and when it leaves.</summary>
public sealed class QParallaxTrigger : Component
{
    bool _played;

    public void Play()
    {
        if (!_played) Log.Error("effect play");
        _played = true;
    }

    public void Stop()
    {
        if (_played) Log.Error("effect stop");
        _played = false;
    }
}
