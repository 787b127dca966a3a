namespace FernWick.Game;

/// <summary>One registration at the event bus; it is the key for its removal.</summary>
public abstract class QEventListener
{
    bool _isDeleted;

    /// <summary>The component that registered the listener; once that is destroyed, the listener is no longer called.</summary>
    internal QGameEventComponent? Owner { get; set; }

    public abstract Type eventType { get; }
    public virtual void MarkDeleted() => _isDeleted = true;
    public virtual bool IsDeleted() => _isDeleted;
    public virtual void CallDelegate(QGameEvent? sent) { }
    public virtual QGameEvent? GetEvent() => null;

    private protected void Report(Exception e, Type type)
    {
        Log.Error($"Exception in listener: {type.Name}");
        Log.Exception(e);
    }
}

/// <summary>Hears events of one type.</summary>
public sealed class QEventListenerForEvent<T>(QEventListenerForEvent<T>.EventDelegate handler) : QEventListener where T : QGameEvent
{
    /// <summary>The event is null when its type was sent without an object.</summary>
    public delegate void EventDelegate(T sent);

    public override Type eventType => typeof(T);

    public override void CallDelegate(QGameEvent? sent)
    {
        try { handler((T)sent!); }
        catch (Exception e) { Report(e, typeof(T)); }
    }
}

/// <summary>Tells the present value of a property.</summary>
public sealed class QEventListenerObserve<T>(QEventListenerObserve<T>.EventDelegate provider) : QEventListener where T : QGameEvent
{
    public delegate T? EventDelegate();

    public override Type eventType => typeof(QGameListenEvent<T>);

    public override QGameEvent? GetEvent()
    {
        try { return provider(); }
        catch (Exception e)
        {
            Report(e, typeof(T));
            return null;
        }
    }
}
