namespace FernWick.Game;

/// <param name="Length">Bytes that this request has brought so far.</param>
/// <param name="StartLength">Bytes that an earlier one had brought.</param>
public sealed record QDownloadAgentHelperEventArgs(
    long Length = 0, float DownloadProgress = 0, long StartLength = 0, string? ErrorMessage = null, Request? DownloadRequest = null)
{
    /// <summary>Empty when they went into a file.</summary>
    public byte[] GetBytes() => DownloadRequest?.Bytes ?? [];
}

/// <summary>Sends the requests of one download agent. A download ends with either its completion or an error.</summary>
public interface IDownloadAgentHelper
{
    event EventHandler<QDownloadAgentHelperEventArgs> DownloadAgentHelperUpdate, DownloadAgentHelperComplete, DownloadAgentHelperError;

    /// <summary>Fetches a file, or the rest of it.</summary>
    void Download(QDownloadTask task);

    /// <summary>Fetches a part of a file into memory, both ends included; without the last one, all the rest.</summary>
    void Download(string downloadUri, long fromPosition, long? toPosition = null);

    /// <summary>Fetches a bundle into the cache.</summary>
    void Download(string downloadUri, QUpdateInfo bundle);

    /// <summary>Cancels the download. What has arrived is kept for resuming.</summary>
    void Reset();
}
