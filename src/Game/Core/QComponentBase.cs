namespace FernWick.Game;

/// <summary>The base of nearly all components of the game: it speaks to the event bus and plays clips.</summary>
public abstract class QComponentBase : Component
{
    QGameEventComponent? _eventComp;

    /// <summary>The player's record.</summary>
    protected static QUserData Player => QGameRuntime.Instance.userData;

    /// <summary>The object's handle on the event bus.</summary>
    public QGameEventComponent GetEventComp()
    {
        if (_eventComp is not { IsAlive: true }) _eventComp = QGameEventComponent.Create(Node);
        return _eventComp;
    }

    /// <summary>Needs no living object, so a callback may still send after its dialog has gone.</summary>
    protected static void Send(QGameEvent sent) => QEventManager.Instance?.Send(sent);

    protected static void Send<T>() where T : QGameEvent => QEventManager.Instance?.Send<T>();

    /// <summary>The handler is removed when the object is destroyed.</summary>
    protected QEventListener? Listen<T>(QEventListenerForEvent<T>.EventDelegate handler) where T : QGameEvent =>
        GetEventComp().Listen(handler);

    /// <summary>Sends an event that is answered during the send, and gives the answer; the default when nobody answers.</summary>
    protected static T? Ask<T>(Func<Action<T>, QGameEvent> question)
    {
        T? answer = default;
        Send(question(given => answer = given));
        return answer;
    }

    /// <inheritdoc cref="QGameEventComponent.DefineProperty"/>
    protected void DefineProperty<T>(QEventListenerObserve<T>.EventDelegate provider) where T : QGameEvent =>
        GetEventComp().DefineProperty(provider);

    protected void NotifyProperty<T>() where T : QGameEvent => GetEventComp().NotifyProperty<T>();

    /// <summary>Shows a text of the string table as a floating tip.</summary>
    protected static void Prompt(string textId, params object?[] values) => GameUtils.Prompt(textId, values);

    /// <inheritdoc cref="GameUtils.Refuse"/>
    protected static void Refuse(string textId, params object?[] values) => GameUtils.Refuse(textId, values);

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
