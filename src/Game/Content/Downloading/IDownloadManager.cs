namespace FernWick.Game;

public sealed record QDownloadEventArgs(int SerialId, string DownloadPath, string DownloadUri, long CurrentLength, float DownloadProgress,
    object? UserData, string? ErrorMessage);

/// <summary>Downloads files, a few at a time. The sender of each event is the <see cref="QDownloadAgent"/>.</summary>
public interface IDownloadManager
{
    event EventHandler<QDownloadEventArgs> DownloadStart, DownloadUpdate, DownloadSuccess, DownloadFailure;

    int TotalAgentCount { get; }
    int FreeAgentCount { get; }
    int WorkingAgentCount { get; }
    int WaitingTaskCount { get; }

    /// <summary>Bytes that are collected before they are written.</summary>
    int FlushSize { get; set; }

    /// <summary>Seconds without a new byte after which a download fails.</summary>
    float Timeout { get; set; }

    /// <summary>Bytes per second.</summary>
    float CurrentSpeed { get; }

    void AddDownloadAgentHelper(IDownloadAgentHelper helper);

    /// <summary>Gives the download's serial id. The file is replaced only when the new one is complete.</summary>
    int AddDownload(string downloadPath, string downloadUri, int priority = 0, object? userData = null);

    bool RemoveDownload(int serialId);
    void RemoveAllDownload();
}
