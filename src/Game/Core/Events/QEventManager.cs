namespace FernWick.Game;

/// <summary>
/// The event bus. An event reaches the listeners of exactly its type at once, inside the send, the newest listener first.
/// </summary>
public sealed class QEventManager : Singleton<QEventManager>
{
    readonly Dictionary<Type, QEventDispatcher> _dispatchers = [];

    /// <summary>Registers a handler. When the event carries a property, the handler receives its present value at once.</summary>
    public new QEventListener? Listen<T>(QEventListenerForEvent<T>.EventDelegate? handler) where T : QGameEvent =>
        Listen(handler, null);

    internal QEventListener? Listen<T>(QEventListenerForEvent<T>.EventDelegate? handler, QGameEventComponent? owner) where T : QGameEvent
    {
        if (handler is null) return null;
        var listener = new QEventListenerForEvent<T>(handler) { Owner = owner };
        if (!_dispatchers.TryGetValue(typeof(T), out QEventDispatcher? dispatcher))
            _dispatchers[typeof(T)] = dispatcher = new QNormalEventDispatcher(typeof(T));
        dispatcher.Add(listener);
        Send(QGameListenEvent<T>.Create(listener));
        return listener;
    }

    /// <summary>Registers the provider of a property's present value; all listeners of the property receive it at once.</summary>
    public QEventListener? ObserveListen<T>(QEventListenerObserve<T>.EventDelegate? provider) where T : QGameEvent =>
        ObserveListen(provider, null);

    internal QEventListener? ObserveListen<T>(QEventListenerObserve<T>.EventDelegate? provider, QGameEventComponent? owner)
        where T : QGameEvent
    {
        if (provider is null) return null;
        var listener = new QEventListenerObserve<T>(provider) { Owner = owner };
        if (!_dispatchers.TryGetValue(listener.eventType, out QEventDispatcher? dispatcher))
            _dispatchers[listener.eventType] = dispatcher = new QObserveEventDispatcher(listener.eventType, this);
        dispatcher.Add(listener);
        Send(listener.GetEvent());
        return listener;
    }

    /// <summary>Sends the event, which then returns to the pool.</summary>
    public new void Send(QGameEvent? sent)
    {
        if (sent is null) return;
        if (_dispatchers.TryGetValue(sent.GetType(), out QEventDispatcher? dispatcher)) dispatcher.Dispatch(sent);
        QEventObjectPool.Instance.Free(sent);
    }

    /// <summary>Sends the type without an object: the handlers receive null.</summary>
    public new void Send<T>() where T : QGameEvent
    {
        if (_dispatchers.TryGetValue(typeof(T), out QEventDispatcher? dispatcher)) dispatcher.Dispatch(null);
    }

    public void RemoveListener(QEventListener? listener)
    {
        if (listener is not null && _dispatchers.TryGetValue(listener.eventType, out QEventDispatcher? dispatcher))
            dispatcher.Remove(listener);
    }

    public void RemoveAllListenersForEvent(QGameEvent? of)
    {
        if (of is not null && _dispatchers.TryGetValue(of.GetType(), out QEventDispatcher? dispatcher)) dispatcher.RemoveAll();
    }
}
