/*
 * Queues download requests and serves them from the end of the list. Enqueue appends,
 * PromoteRequestToHighest moves a waiting request to the end, and Update starts at most one per
 * call while fewer than MaxConcurrentRequests are running. Each reply frees its place and calls
 * either onDone or onError.
 */
using System.Security.Cryptography;
using System.Text;

namespace KeshSDK;

/// <summary>Downloads files for a cache, a few at a time. What was asked for last comes first: it is what the player looks at.</summary>
public abstract class QAssetManagerBase<T> : Singleton<T> where T : QAssetManagerBase<T>, new()
{
    public const int DEFAULT_MAX_CONCURRENT_REQUESTS = 1;

    public sealed record Request(string url, Action<byte[]> onDone, Action onError);

    readonly List<Request> _queuedRequests = [];
    readonly List<Request> _executingRequests = [];

    public int MaxConcurrentRequests { get; set; } = DEFAULT_MAX_CONCURRENT_REQUESTS;

    protected abstract string GetAssetDirectory();

    public string GetFilePath(string fileName) => Path.Combine(GetAssetDirectory(), fileName);
    public static string GetMd5Hash(string text) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(text)));
    public static string GetCorrectUrl(string url) => url.Trim();

    public void Enqueue(Request request) => _queuedRequests.Add(request);

    public void PromoteRequestToHighest(string url)
    {
        int index = _queuedRequests.FindLastIndex(request => request.url == url);
        if (index < 0) return;
        // Appending first keeps index valid: promoting A in A, B, C gives A, B, C, A and then B,
        // C, A. A request already running is not found here and goes on unchanged.
        _queuedRequests.Add(_queuedRequests[index]);
        _queuedRequests.RemoveAt(index);
    }

    public override void Update(float dt)
    {
        if (_queuedRequests.Count == 0 || _executingRequests.Count >= MaxConcurrentRequests) return;
        Request newest = _queuedRequests[^1];
        _queuedRequests.RemoveAt(_queuedRequests.Count - 1);
        Download(newest);
    }

    void Download(Request request)
    {
        _executingRequests.Add(request);
        World.Get<Requests>().Get(request.url, reply =>
        {
            // Removed before the callbacks, so that an exception in one of them can't keep the
            // place occupied.
            _executingRequests.Remove(request);
            if (reply.IsOk) request.onDone(reply.Bytes);
            else request.onError();
        }, WebPictures.TimeOut, largestReply: WebPictures.MostBytes);
    }
}
