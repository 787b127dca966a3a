namespace FernWick.Game;

/// <summary>Keeps one spare event of each type, so that sending an event again makes no new object.</summary>
public sealed class QEventObjectPool
{
    readonly Dictionary<Type, QGameEvent?> _spares = [];

    public static QEventObjectPool Instance => World.Current.Get<QEventObjectPool>();

    /// <summary>An event with every field at its default.</summary>
    public T GetNew<T>() where T : QGameEvent, new()
    {
        if (!_spares.TryGetValue(typeof(T), out QGameEvent? spare) || spare is null) return new T();
        _spares[typeof(T)] = null;
        return (T)spare;
    }

    public void Free(QGameEvent sent)
    {
        sent.Reset();
        if (_spares.GetValueOrDefault(sent.GetType()) is null) _spares[sent.GetType()] = sent;
    }

    public void Clear() => _spares.Clear();
}
