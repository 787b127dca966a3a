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

    /// <summary>Holds the thread of a program that is about to end until all replies are there. Nobody is told of them.</summary>
    public void WaitForReplies(TimeSpan atMost) => SpinWait.SpinUntil(() => !IsBusy, atMost);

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
    /// Downloads a file, first to a temporary one with the extension "download" beside the target. The next download resumes a failed one,
    /// unless the address or the file on the server has changed.
    /// </summary>
    /// <param name="largestFile">A longer file counts as a failure.</param>
    /// <param name="flushSize">So many bytes are collected before they are written.</param>
    public Request Download(string url, string file, Action<Request>? done = null, float timeOut = 0,
        long largestFile = long.MaxValue, int flushSize = LargestPiece) =>
        Start(new Request(url) { LargestReply = largestFile }, HttpMethod.Get, null, null, timeOut,
            done, (request, _, stop) => ExchangeFile(request, new UnfinishedFile(file, url), flushSize, stop));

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

    async Task<(int, byte[])> ExchangeFile(Request request, UnfinishedFile unfinished, int flushSize, CancellationToken stop)
    {
        using var message = new HttpRequestMessage(HttpMethod.Get, request.Url);
        message.Headers.AcceptEncoding.ParseAdd("identity");
        long start = unfinished.AskForRest(message.Headers);
        using HttpResponseMessage response = await _client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, stop);

        bool isPart = response.StatusCode == HttpStatusCode.PartialContent;
        bool fits = isPart
            ? response.Content.Headers.ContentRange is { } range && range.From == start && range.To + 1 == (range.Length ?? range.To + 1)
            : response.StatusCode != HttpStatusCode.RequestedRangeNotSatisfiable;
        if (!fits)
        {
            if (start == 0) throw new HttpRequestException("The server sends a part of the file instead of the whole.");
            unfinished.Drop();
            return await ExchangeFile(request, unfinished, flushSize, stop);
        }
        if (!response.IsSuccessStatusCode) return ((int)response.StatusCode, []);

        await using (FileStream file = unfinished.Open(response, goesOn: isPart && start > 0, flushSize))
        {
            request.StartLength = file.Length;
            Interlocked.Exchange(ref request.ReceivedSoFar, file.Length);
            await Receive(request, response, file, stop);
            file.Flush(flushToDisk: true);
        }
        unfinished.Finish();
        return ((int)response.StatusCode, []);
    }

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
