namespace FernWick.Game;

/// <summary>A cache of the latest downloaded pictures; the oldest are evicted.</summary>
public sealed class RecentPictures
{
    const int MostKept = 64;

    readonly Dictionary<string, Picture> _kept = [];
    readonly Queue<string> _order = [];

    public Picture? Find(string key) => _kept.GetValueOrDefault(key);

    public void Keep(string key, Picture picture)
    {
        if (_kept.TryAdd(key, picture)) _order.Enqueue(key);
        else _kept[key] = picture;
        if (_order.Count > MostKept) _kept.Remove(_order.Dequeue());
    }
}
