namespace FernWick.Game;

/// <summary>The base of nearly all components of the game: it speaks to the event bus and plays clips.</summary>
public abstract class QComponentBase : Component
{
    QGameEventComponent? _eventComp;

    /// <summary>The object's handle on the event bus.</summary>
    public QGameEventComponent GetEventComp()
    {
        if (_eventComp is not { IsAlive: true }) _eventComp = QGameEventComponent.Create(Node);
        return _eventComp;
    }

    /// <summary>
    /// Plays the object's clip of that name and calls back when it is over; gives its length in seconds. Without such a clip it calls
    /// back at once and gives 0.
    /// </summary>
    public float PlayAnimation(string clip, Action? callback = null)
    {
        if (Get<Animator>() is not { } animator || animator.Find(clip) is null)
        {
            callback?.Invoke();
            return 0;
        }
        float length = animator.Play(clip);
        Delay(length, callback);
        return length;
    }
}
