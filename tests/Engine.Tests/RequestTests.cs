/*
 * Checks web requests and resumed downloads against an HTTP server that runs inside the test
 * process. The constructor finds a port and starts the accept loop, and Dispose closes the
 * listener, which also ends that loop. A test sends requests to paths under _address, and Answer
 * picks the reply by path. The test then stays in WaitFor until its requests are done, and only
 * then looks at status, text, error or the files on disk.
 */
using System.Globalization;
using System.Net;
using System.Text;

namespace FernWick.Engine.Tests;

/// <summary>Against a small server on this machine.</summary>
public sealed class RequestTests : IDisposable
{
    const string Content = "0123456789abcdefghij";

    readonly World _world = new();
    readonly DataFolder _folder = new();
    readonly HttpListener _server;
    readonly string _address;

    public RequestTests()
    {
        // Starts at a port between 20000 and 29999 taken from the process id, so that test
        // processes running side by side seldom meet, and goes up by one for each port that is
        // taken. Process 12345 tries 22345 first.
        for (int port = 20000 + Environment.ProcessId % 10000; ; port++)
        {
            _server = new HttpListener();
            _address = $"http://localhost:{port}/";
            _server.Prefixes.Add(_address);
            try { _server.Start(); break; }
            catch (HttpListenerException) { /* The port is taken. */ }
        }
        _ = Serve();
    }

    public void Dispose() => _server.Close();

    async Task Serve()
    {
        while (true)
        {
            HttpListenerContext context;
            // Closing the listener makes the pending wait throw, and that is the way out of the
            // loop.
            try { context = await _server.GetContextAsync(); }
            catch (Exception) { return; }
            // Not awaited, so a reply that takes seconds, as /slow does, doesn't hold up the next
            // request.
            _ = Answer(context);
        }
    }

    static async Task Answer(HttpListenerContext context)
    {
        HttpListenerRequest request = context.Request;
        string text = "";
        switch (request.Url!.AbsolutePath)
        {
            case "/echo":
                // Method, content type, token and body, with one space between them. A missing
                // header leaves nothing between its spaces, so a POST without headers and body
                // reads as "POST" and three spaces.
                text = $"{request.HttpMethod} {request.ContentType} {request.Headers["token"]} "
                + $"{await new StreamReader(request.InputStream).ReadToEndAsync()}";
                break;
            case "/missing":
                (context.Response.StatusCode, text) = (404, "no such thing");
                break;
            case "/slow":
                await Task.Delay(5000);
                break;
            case "/file":
                context.Response.Headers["ETag"] = "\"second\"";
                text = Content;
                // A part is sent only if the client's copy has the current ETag and a range is
                // asked for; otherwise the whole content goes out with 200.
                if (request.Headers["If-Range"] != "\"second\"" || request.Headers["Range"] is not { } range) break;
                // The range is taken to be open-ended: "bytes=7-" loses its prefix and its last
                // character and gives 7, so characters 7 to 19 of the 20 are sent.
                int start = int.Parse(range["bytes=".Length..^1], CultureInfo.InvariantCulture);
                text = Content[start..];
                context.Response.Headers["Content-Range"] = $"bytes {start}-{Content.Length - 1}/{Content.Length}";
                context.Response.StatusCode = 206;
                break;
        }
        byte[] bytes = Encoding.UTF8.GetBytes(text);
        context.Response.ContentLength64 = bytes.Length;
        await context.Response.OutputStream.WriteAsync(bytes);
        context.Response.Close();
    }

    void WaitFor(params Request[] requests) => _world.WaitUntil(() => requests.All(r => r.IsDone));

    [Fact]
    public void Many_requests_run_at_once_and_answer_on_the_worlds_thread()
    {
        // Filled by the callbacks without a lock; the last assertion holds only if they ran on
        // this thread.
        var threads = new HashSet<int>();
        var requests = _world.Get<Requests>();
        void Done(Request _) => threads.Add(Environment.CurrentManagedThreadId);

        Request post = requests.Post(_address + "echo", "{\"a\":1}"u8.ToArray(), "application/json; charset=UTF-8",
            Done, headers: new Dictionary<string, string> { ["token"] = "t" });
        Request empty = requests.Post(_address + "echo", null, "application/json", Done);
        Request upload = requests.Upload(_address + "echo", "file", "room.png", "pixels"u8.ToArray(), "image/png", Done);
        WaitFor(post, empty, upload);

        Assert.Equal("POST application/json; charset=UTF-8 t {\"a\":1}", post.Text);
        // Without a body no content type is sent either, though one was given.
        Assert.Equal("POST   ", empty.Text);
        Assert.Matches("name=\"?file\"?; filename=\"?room.png\"?", upload.Text);
        Assert.Contains("image/png", upload.Text);
        Assert.Equal([Environment.CurrentManagedThreadId], threads);
    }

    [Theory] // where, and what the reply is
    [InlineData("missing", 404, "no such thing")]
    [InlineData("slow", 0, "")]
    [InlineData("file", 0, "")]                 // longer than allowed
    public void Failures_are_told(string path, int status, string text)
    {
        // 0.3 s is far below the 5 s of /slow, and 19 bytes is one less than /file sends. Both
        // cases end with status 0 and no text, while a 404 keeps its status and its text.
        Request request = _world.Get<Requests>().Get(_address + path, timeOut: 0.3f, largestReply: 19);
        WaitFor(request);
        Assert.Equal((false, status, text), (request.IsOk, request.Status, request.Text));
        Assert.NotEmpty(request.Error);
    }

    [Theory]
    [InlineData("file:///etc/hostname")]
    [InlineData("/etc/hostname")]
    [InlineData("mailto:somebody")]
    [InlineData("")]
    public void Only_web_addresses_are_followed(string address)
    {
        var opened = new List<Uri>();
        Request request = _world.Get<Requests>().Get(address);
        WaitFor(request);
        Assert.False(request.IsOk);
        // The delegate stands in for the browser and would note the address if Open passed it on.
        Assert.False(new Platform { Browser = opened.Add }.Open(address));
        Assert.Empty(opened);
    }

    [Theory] // what an earlier download left, and of which state of the file
    [InlineData(null, null, 200)]
    [InlineData("0123456", "file\n\"second\"", 206)]
    [InlineData("xxxxxxx", "file\n\"first\"", 200)]     // the server's file has changed since
    [InlineData("xxxxxxx", "other\n\"second\"", 200)]   // it came from another address
    [InlineData("xxxxxxx", null, 200)]
    public void A_download_goes_on_where_it_stopped(string? before, string? tag, int status)
    {
        string file = _folder.PathOf("sub/file");
        // An unfinished download lies beside its target as .download, and .tag holds its address
        // and ETag on two lines. The x's would show up in the finished file if a stale part were
        // kept.
        if (before is not null) WholeFile.WriteText(file + ".download", before);
        if (tag is not null) WholeFile.WriteText(file + ".tag", _address + tag);
        Request request = _world.Get<Requests>().Download(_address + "file", file);
        WaitFor(request);
        Assert.Equal("", request.Error);
        Assert.Equal(status, request.Status);
        Assert.Equal(Content, WholeFile.ReadText(file));
        // Both helper files have to be gone once the download is complete.
        Assert.Equal([file], Directory.GetFiles(Path.GetDirectoryName(file)!));
    }
}
