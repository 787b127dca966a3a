using System.Collections;

namespace FernWick.Game;

/// <summary>Calls that come later, in game time.</summary>
public static class ComponentExt
{
    /// <summary>Calls back after that much game time, 0 being the next frame, unless the owner ends or is deactivated before.</summary>
    public static void Delay(Component owner, float seconds, Action? callback) => owner.Delay(seconds, callback);

    public static IEnumerator DoDelay(float seconds, Action? callback)
    {
        yield return Wait.Seconds(seconds);
        callback?.Invoke();
    }

    public static IEnumerator DoDelay0(Action? callback)
    {
        yield return null;
        callback?.Invoke();
    }
}
