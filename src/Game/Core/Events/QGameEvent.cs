namespace FernWick.Game;

/// <summary>
/// The root of all events. An event is valid only while it is being sent: a handler that acts later must copy what it needs.
/// </summary>
public abstract class QGameEvent
{
    /// <summary>Puts every field back to its default, when the event returns to the pool.</summary>
    protected internal virtual void Reset() { }

    /// <summary>A new event with the same fields, which stays valid until it is sent itself.</summary>
    public QGameEvent Copy() => (QGameEvent)MemberwiseClone();
}

/// <summary>The base of every event class; <see cref="EventAttribute"/> derives an event from it.</summary>
public abstract class QGameEventBase<T> : QGameEvent where T : QGameEventBase<T>, new()
{
    public static T Create() => QEventObjectPool.Instance.GetNew<T>();
}

/// <summary>Asks the owner of a property for its present value, for one listener or for all.</summary>
public abstract class QGameListenEvent : QGameEvent
{
    /// <summary>Who is to receive the value; null: every listener.</summary>
    public QEventListener? listener;

    protected internal override void Reset() => listener = null;
}

/// <summary>The same for the property that <typeparamref name="T"/> carries.</summary>
public sealed class QGameListenEvent<T> : QGameListenEvent where T : QGameEvent
{
    public static QGameListenEvent<T> Create(QEventListener? listener)
    {
        QGameListenEvent<T> request = QEventObjectPool.Instance.GetNew<QGameListenEvent<T>>();
        request.listener = listener;
        return request;
    }
}
