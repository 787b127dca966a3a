namespace FernWick.Game;

/// <summary>The listeners of one event type, the newest at the end. They may come and go while an event is being sent.</summary>
public abstract class QEventDispatcher(Type eventType)
{
    readonly List<QEventListener> _listeners = [];

    /// <summary>How many sends of this type are running, one inside the other.</summary>
    int _depth;
    bool _hasDeleted;

    public Type eventType { get; } = eventType;

    protected abstract void HandleListener(QGameEvent? sent, QEventListener listener);

    public void Add(QEventListener listener) => _listeners.Add(listener);

    /// <summary>Calls the newest listener first. One that registers meanwhile hears the next event, not this one.</summary>
    public void Dispatch(QGameEvent? sent)
    {
        _depth++;
        for (int i = _listeners.Count - 1; i >= 0; i--)
        {
            QEventListener listener = _listeners[i];
            if (listener.IsDeleted()) continue;
            if (listener.Owner is { IsAlive: false }) Delete(listener);
            else HandleListener(sent, listener);
        }
        _depth--;
        if (_depth == 0 && _hasDeleted) RemoveDeleted();
    }

    public void Remove(QEventListener listener)
    {
        if (_depth == 0) _listeners.Remove(listener);
        else Delete(listener);
    }

    public void RemoveAll()
    {
        foreach (QEventListener listener in _listeners) Delete(listener);
        if (_depth == 0) RemoveDeleted();
    }

    void Delete(QEventListener listener)
    {
        listener.MarkDeleted();
        _hasDeleted = true;
    }

    void RemoveDeleted()
    {
        _listeners.RemoveAll(static l => l.IsDeleted());
        _hasDeleted = false;
    }
}

public sealed class QNormalEventDispatcher(Type eventType) : QEventDispatcher(eventType)
{
    protected override void HandleListener(QGameEvent? sent, QEventListener listener) => listener.CallDelegate(sent);
}

/// <summary>Passes the present value of a property on to those who ask for it; its listeners are the providers of that value.</summary>
public sealed class QObserveEventDispatcher(Type eventType, QEventManager bus) : QEventDispatcher(eventType)
{
    protected override void HandleListener(QGameEvent? sent, QEventListener provider)
    {
        QGameEvent? value = provider.GetEvent();
        if (value is null) return;
        if (sent is QGameListenEvent { listener: { } only }) only.CallDelegate(value);
        else bus.Send(value);
    }
}
