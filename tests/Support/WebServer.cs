using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace FernWick.Support;

/// <summary>A real HTTP server on loopback whose answers a test writes. It notes each request as "METHOD /path?query".</summary>
public sealed class WebServer : IDisposable
{
    readonly HttpListener _listener = new();

    /// <param name="answer">Fills in the response; the server closes it afterwards.</param>
    public WebServer(Action<HttpListenerContext> answer)
    {
        using (var free = new TcpListener(IPAddress.Loopback, 0))
        {
            free.Start();
            Url = $"http://127.0.0.1:{((IPEndPoint)free.LocalEndpoint).Port}";
        }
        _listener.Prefixes.Add(Url + "/");
        _listener.Start();
        new Thread(() => Serve(answer)) { IsBackground = true }.Start();
    }

    /// <summary>Without a slash at its end.</summary>
    public string Url { get; }

    public ConcurrentQueue<string> Requests { get; } = [];

    void Serve(Action<HttpListenerContext> answer)
    {
        while (_listener.IsListening)
        {
            try
            {
                HttpListenerContext context = _listener.GetContext();
                Requests.Enqueue($"{context.Request.HttpMethod} {context.Request.RawUrl}");
                context.Request.InputStream.CopyTo(Stream.Null);
                answer(context);
                context.Response.Close();
            }
            catch (Exception e) when (e is HttpListenerException or ObjectDisposedException or InvalidOperationException or IOException)
            {
                // The server was closed, or the client has gone.
            }
        }
    }

    public void Dispose() => _listener.Close();
}
