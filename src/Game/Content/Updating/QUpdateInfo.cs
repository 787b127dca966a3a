namespace FernWick.Game;

/// <summary>A bundle in the download queue.</summary>
public sealed class QUpdateInfo(QAssetBundleName name, long length, ContentHash hash, int retryCount) : IComparable<QUpdateInfo>
{
    public QAssetBundleName AssetBundleName => name;
    public long Length => length;
    public ContentHash ResourceHash128 => hash;
    public string DownloadUri { get; set; } = "";

    /// <summary>How often it has failed.</summary>
    public int RetryCount { get; set; } = retryCount;

    /// <summary>The machine's up time at its last failure; null when it may start at once.</summary>
    public double? RetryTime { get; set; }

    /// <summary>The lower comes first. A bundle that is given one is wanted now, so it no longer waits after a failure.</summary>
    public int Priority
    {
        get;
        set
        {
            field = value;
            RetryTime = null;
        }
    }

    public int CompareTo(QUpdateInfo? other) => other is null ? 1 : Priority.CompareTo(other.Priority);
}

/// <summary>One attempt to download a bundle.</summary>
public sealed class QUpdateTask(QUpdateInfo info) : DownloadTask(Serial<QUpdateTask>.Next(), info.DownloadUri, priority: 0, info)
{
    public QUpdateInfo Info { get; } = info;
}
