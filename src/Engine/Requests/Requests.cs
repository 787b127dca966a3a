using System.Net;
using System.Net.Http.Headers;

namespace FernWick.Engine;

/// <summary>
/// Sends HTTP requests, any number at once. Each result comes on the world's thread, at the beginning of a frame. A time-out counts in
/// seconds for the whole exchange; 0 means none.
/// </summary>
public sealed class Requests
{
    const int LargestPiece = 64 * 1024;

    readonly World _world = World.Current;
    readonly HttpClient _client = new(new SocketsHttpHandler { UseCookies = false, AutomaticDecompression = DecompressionMethods.All })
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };
    int _underWay;

    /// <summary>True while a request has no result yet.</summary>
    public bool IsBusy => Volatile.Read(ref _underWay) > 0;

    /// <param name="largestReply">A longer reply counts as a failure.</param>
    public Request Get(string url, Action<Request>? done = null, float timeOut = 0,
        IReadOnlyDictionary<string, string>? headers = null, int largestReply = int.MaxValue) =>
        Start(new Request(url) { LargestReply = largestReply }, HttpMethod.Get, null, headers, timeOut, done, Exchange);

    /// <summary>Without a body no content type is sent either.</summary>
    public Request Post(string url, byte[]? body, string contentType, Action<Request>? done = null, float timeOut = 0,
        IReadOnlyDictionary<string, string>? headers = null, int largestReply = int.MaxValue)
    {
        ByteArrayContent? content = body is null ? null : new(body) { Headers = { ContentType = MediaTypeHeaderValue.Parse(contentType) } };
        return Start(new Request(url) { LargestReply = largestReply }, HttpMethod.Post, content, headers, timeOut, done, Exchange);
    }

    /// <summary>Sends one file the way a form does.</summary>
    public Request Upload(string url, string field, string fileName, byte[] file, string contentType, Action<Request>? done = null,
        float timeOut = 0, IReadOnlyDictionary<string, string>? headers = null)
    {
        var part = new ByteArrayContent(file) { Headers = { ContentType = MediaTypeHeaderValue.Parse(contentType) } };
        return Start(new Request(url), HttpMethod.Post, new MultipartFormDataContent { { part, field, fileName } },
            headers, timeOut, done, Exchange);
    }

    /// <summary>
    /// Fetches a file. Until it is complete it grows beside the target, with the ending "download"; what is there of it when a
    /// download fails, the next one carries on, unless the file on the server has changed.
    /// </summary>
    public Request Download(string url, string file, Action<Request>? done = null, float timeOut = 0,
        IReadOnlyDictionary<string, string>? headers = null) =>
        Start(new Request(url) { LargestReply = long.MaxValue }, HttpMethod.Get, null, headers, timeOut,
            done, (request, message, stop) => ExchangeFile(request, message, file, stop));

    delegate Task<(int Status, byte[] Bytes)> Exchanging(Request request, HttpRequestMessage message, CancellationToken stop);

    Request Start(Request request, HttpMethod method, HttpContent? content, IReadOnlyDictionary<string, string>? headers, float timeOut,
        Action<Request>? done, Exchanging exchange)
    {
        Interlocked.Increment(ref _underWay);
        _ = Task.Run(async () =>
        {
            (int Status, byte[] Bytes) reply = default;
            string error = "";
            try
            {
                if (!WebAddress.TryParse(request.Url, out Uri? address))
                    throw new HttpRequestException("Not an absolute http or https address.");
                if (timeOut > 0) request.Cancellation.CancelAfter(TimeSpan.FromSeconds(timeOut));
                using var message = new HttpRequestMessage(method, address) { Content = content };
                foreach ((string name, string value) in headers ?? new Dictionary<string, string>())
                    message.Headers.TryAddWithoutValidation(name, value);
                reply = await exchange(request, message, request.Cancellation.Token);
                if (reply.Status is < 200 or > 299) error = $"{reply.Status} {(HttpStatusCode)reply.Status}";
            }
            catch (OperationCanceledException) { error = "The request was cancelled or took too long."; }
            catch (Exception e) { error = e.Message; }
            _world.Post(() =>
            {
                request.End(reply.Status, reply.Bytes ?? [], error);
                done?.Invoke(request);
            });
            Interlocked.Decrement(ref _underWay);
        });
        return request;
    }

    async Task<(int, byte[])> Exchange(Request request, HttpRequestMessage message, CancellationToken stop)
    {
        using HttpResponseMessage response = await _client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, stop);
        var bytes = new MemoryStream();
        await Receive(request, response, bytes, stop);
        return ((int)response.StatusCode, bytes.ToArray());
    }

    async Task<(int, byte[])> ExchangeFile(Request request, HttpRequestMessage message, string target, CancellationToken stop)
    {
        // The tag says which state of the server's file the unfinished one belongs to.
        string unfinished = target + ".download", tagFile = target + ".tag";
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(target))!);
        message.Headers.AcceptEncoding.ParseAdd("identity");
        if (WholeFile.ReadText(tagFile) is { Length: > 0 } tag && File.Exists(unfinished))
        {
            message.Headers.Range = new RangeHeaderValue(new FileInfo(unfinished).Length, null);
            message.Headers.TryAddWithoutValidation("If-Range", tag);
        }

        using HttpResponseMessage response = await _client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, stop);
        if (!response.IsSuccessStatusCode)
        {
            // Nothing is left to send, or more is here than the server has: the next download begins anew.
            if (response.StatusCode == HttpStatusCode.RequestedRangeNotSatisfiable) File.Delete(tagFile);
            return ((int)response.StatusCode, await response.Content.ReadAsByteArrayAsync(stop));
        }

        bool goesOn = response.StatusCode == HttpStatusCode.PartialContent;
        if (!goesOn) WholeFile.WriteText(tagFile, TagOf(response));
        await using (var file = new FileStream(unfinished, goesOn ? FileMode.Append : FileMode.Create, FileAccess.Write))
        {
            Interlocked.Exchange(ref request.ReceivedSoFar, file.Length);
            await Receive(request, response, file, stop);
            file.Flush(flushToDisk: true);
        }
        File.Move(unfinished, target, overwrite: true);
        File.Delete(tagFile);
        return ((int)response.StatusCode, []);
    }

    static string TagOf(HttpResponseMessage response) =>
        response.Headers.ETag is { IsWeak: false } tag ? tag.ToString() : response.Content.Headers.LastModified?.ToString("r") ?? "";

    static async Task Receive(Request request, HttpResponseMessage response, Stream into, CancellationToken stop)
    {
        Interlocked.Exchange(ref request.Expected, request.Received + (response.Content.Headers.ContentLength ?? 0));
        await using Stream reply = await response.Content.ReadAsStreamAsync(stop);
        byte[] piece = new byte[LargestPiece];
        for (int length; (length = await reply.ReadAsync(piece, stop)) > 0;)
        {
            if (Interlocked.Add(ref request.ReceivedSoFar, length) > request.LargestReply)
                throw new HttpRequestException($"The reply is longer than {request.LargestReply} bytes.");
            await into.WriteAsync(piece.AsMemory(0, length), stop);
        }
    }
}
