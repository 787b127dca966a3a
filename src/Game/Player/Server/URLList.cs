namespace FernWick.Game;

/// <summary>Addresses that lead to the same server. The one that answered last is remembered under a key of the list.</summary>
public sealed class URLList(string key, string[] urls, Action<string>? onChanged = null)
{
    public string? Url { get; private set; } = urls.FirstOrDefault();

    /// <summary>How often a request may be tried: once for each address.</summary>
    public int RetryCount => Math.Max(1, urls.Length);

    static Preferences Stored => World.Current.Get<Preferences>();

    public void Load()
    {
        string stored = Stored.GetText(key);
        if (stored.Length > 0) Url = urls.Length == 0 || urls.Contains(stored) ? stored : urls[0];
    }

    public void Save()
    {
        if (!string.IsNullOrEmpty(Url)) Stored.Set(key, Url);
    }

    /// <summary>Goes on to the next address; false when there is no other.</summary>
    public bool Next()
    {
        int index = Array.IndexOf(urls, Url);
        if (urls.Length < 2 || index < 0) return false;
        Url = urls[(index + 1) % urls.Length];
        onChanged?.Invoke(Url);
        return true;
    }
}
