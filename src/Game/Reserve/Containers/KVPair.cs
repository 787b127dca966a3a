namespace FernWick.Game;

/// <summary>A key and its value.</summary>
public sealed class KVPair<K, V>(K key, V value)
{
    public K Key { get; set; } = key;
    public V Value { get; set; } = value;

    public override string ToString() => $"{Key}: {Value}";
}
