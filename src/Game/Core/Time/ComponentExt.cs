using System.Collections;

namespace FernWick.Game;

/// <summary>Calls that come later, in game time.</summary>
public static class ComponentExt
{
    /// <summary>Calls back after that much game time, 0 being the next frame, unless the owner ends or is deactivated before.</summary>
    public static void Delay(Component owner, float seconds, Action? callback) => owner.Delay(seconds, callback);

    /// <summary>
    /// Plays a clip of another object and calls back when it is over, while the owner is active. Without such a clip it calls back at once.
    /// </summary>
    /// <returns>Whether the clip plays.</returns>
    public static bool PlayObjectAnimation(Component? owner, Node? target, string clip, Action? callback)
    {
        if (owner is not { IsAlive: true } || target is not { IsAlive: true }) return false;
        if (target.Get<Animator>() is not { } animator || animator.Find(clip) is null)
        {
            callback?.Invoke();
            return false;
        }
        float length = animator.Play(clip);
        if (owner.Node.IsActive) owner.Delay(length, callback);
        return true;
    }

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
