/*
 * Polls one request per helper in each frame and turns its state into update, complete and error
 * events, which DownloadAgent listens to. A Download overload puts the request into Running;
 * Update then reports new bytes until the request ends, and stays quiet from there until Reset.
 * The helper for plain files supplies two of the overloads: a whole file to disk, or a byte range
 * into memory.
 */
using System.Net;

namespace FernWick.Game;

/// <summary>Watches one request from frame to frame. Each helper knows one kind of download, and ignores the other.</summary>
public abstract class QDownloadAgentHelperBase : Component, IDownloadAgentHelper
{
    protected const string NotHeard = "Download agent helper handler is invalid.";

    public event EventHandler<QDownloadAgentHelperEventArgs>? DownloadAgentHelperUpdate, DownloadAgentHelperComplete,
        DownloadAgentHelperError;

    /// <summary>
    /// Request.Received at the last update event, so that a frame without new bytes raises nothing.
    /// </summary>
    long _reported;
    bool _hasEnded;

    /// <summary>The request that is watched; null after <see cref="Reset"/>.</summary>
    protected Request? Running { get; set; }

    protected bool IsHeard =>
        DownloadAgentHelperUpdate is not null && DownloadAgentHelperComplete is not null && DownloadAgentHelperError is not null;

    public virtual void Download(QDownloadTask task) { }
    public virtual void Download(string downloadUri, long fromPosition, long? toPosition = null) { }
    public virtual void Download(string downloadUri, QUpdateInfo bundle) { }

    public void Reset()
    {
        Running?.Cancel();
        Running = null;
        _reported = 0;
        _hasEnded = false;
    }

    public override void Update(float dt)
    {
        if (Running is not { } request || _hasEnded) return;
        // Set before the events go out: DownloadAgent calls Reset while handling an end, and a
        // write after that would leave the flag true and silence the next download.
        _hasEnded = request.IsDone;
        if (request.IsOk) OnArrived(request);
        else if (request.IsDone) Fail(request.Error);
        else if (request.Received > _reported)
        {
            _reported = request.Received;
            DownloadAgentHelperUpdate?.Invoke(this, ReportOf(request));
        }
    }

    protected override void OnQuitting() => Reset();
    protected override void OnDestroyed() => Reset();

    /// <summary>The whole file is on disk.</summary>
    protected virtual void OnArrived(Request request) => DownloadAgentHelperComplete?.Invoke(this, ReportOf(request));

    protected void Fail(string message) => DownloadAgentHelperError?.Invoke(this, new(ErrorMessage: message));

    /// <summary>
    /// Received includes what an earlier request had brought: with 700 received and a StartLength
    /// of 500, the report's Length is 200.
    /// </summary>
    static QDownloadAgentHelperEventArgs ReportOf(Request request) =>
        new(request.Received - request.StartLength, request.Progress, request.StartLength, DownloadRequest: request);
}

/// <summary>Downloads plain files.</summary>
public sealed class QDownloadWebRequestAgentHelper : QDownloadAgentHelperBase
{
    /// <summary>The only such file is the list of bundles.</summary>
    const int LargestFile = QResourceRecord.LargestText;

    bool _wantsPart;

    public override void Download(QDownloadTask task) => Send(wantsPart: false,
        requests => requests.Download(task.DownloadUri, task.DownloadPath, largestFile: LargestFile, flushSize: task.FlushSize));

    public override void Download(string downloadUri, long fromPosition, long? toPosition = null)
    {
        // A null end formats as nothing, so from position 500 the header reads "bytes=500-", which
        // asks for all the rest.
        var range = new Dictionary<string, string> { ["Range"] = $"bytes={fromPosition}-{toPosition}" };
        Send(wantsPart: true, requests => requests.Get(downloadUri, headers: range, largestReply: LargestFile));
    }

    void Send(bool wantsPart, Func<Requests, Request> send)
    {
        _wantsPart = wantsPart;
        // Without a listener on all three events nothing is sent, and Running stays as it was.
        if (IsHeard) Running = send(World.Get<Requests>());
        else Log.Error(NotHeard);
    }

    protected override void OnArrived(Request request)
    {
        // A server may ignore the Range header and answer 200 with the whole file, whose bytes
        // would otherwise pass for the wanted part.
        if (_wantsPart && request.Status != (int)HttpStatusCode.PartialContent) Fail("The server sends the whole file instead of a part.");
        else base.OnArrived(request);
    }
}
