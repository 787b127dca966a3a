namespace FernWick.Game;

/// <summary>An object's handle on the event bus: all that it registers ends with the object.</summary>
public sealed class QGameEventComponent : Component
{
    readonly List<QEventListener> _listeners = [];
    QEventManager _eventManager = null!;

    /// <summary>The object's handle, made when it has none yet; without a bus it is that of the game.</summary>
    public static QGameEventComponent Create(Node node, QEventManager? manager = null)
    {
        if (node.Get<QGameEventComponent>() is { } existing) return existing;
        return node.Add(new QGameEventComponent { _eventManager = manager ?? QEventManager.Instance });
    }

    public QEventListener? Listen<T>(QEventListenerForEvent<T>.EventDelegate? handler) where T : QGameEvent =>
        Remember(_eventManager.Listen(handler, this));

    /// <summary>
    /// Registers the provider of a property's present value, which goes to every new listener and, after <see cref="NotifyProperty"/>, to
    /// all.
    /// </summary>
    public QEventListener? DefineProperty<T>(QEventListenerObserve<T>.EventDelegate? provider) where T : QGameEvent =>
        Remember(_eventManager.ObserveListen(provider, this));

    public void NotifyProperty<T>() where T : QGameEvent => Send(QGameListenEvent<T>.Create(null));
    public void Send(QGameEvent? sent) => _eventManager.Send(sent);
    public void Send<T>() where T : QGameEvent => _eventManager.Send<T>();

    public void RemoveListener(QEventListener? listener)
    {
        if (listener is null) return;
        _eventManager.RemoveListener(listener);
        _listeners.Remove(listener);
    }

    public void ClearListeners()
    {
        foreach (QEventListener listener in _listeners) _eventManager.RemoveListener(listener);
        _listeners.Clear();
    }

    protected override void OnDestroyed() => ClearListeners();

    QEventListener? Remember(QEventListener? listener)
    {
        if (listener is not null) _listeners.Add(listener);
        return listener;
    }
}
