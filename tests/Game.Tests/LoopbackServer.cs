using System.Collections.Concurrent;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;

namespace FernWick.Game.Tests;

/// <summary>A real HTTP server on a free port that gives one answer to everything, and keeps what it was asked.</summary>
public sealed class LoopbackServer : IDisposable
{
    readonly WebApplication _app;

    public LoopbackServer()
    {
        WebApplicationBuilder builder = WebApplication.CreateEmptyBuilder(new());
        builder.WebHost.UseKestrelCore().UseUrls("http://127.0.0.1:0");
        _app = builder.Build();
        _app.Run(Serve);
        _app.StartAsync().Wait();
    }

    public string Address => _app.Urls.Single();
    public int Status { get; set; } = 200;

    /// <summary>Requests wait until it is there.</summary>
    public Task<string> Answer { get; set; } = Task.FromResult("");

    public ConcurrentQueue<(string Path, string Body, bool HasToken)> Requests { get; } = [];

    async Task Serve(HttpContext context)
    {
        string body = await new StreamReader(context.Request.Body).ReadToEndAsync();
        Requests.Enqueue((context.Request.Path, body, context.Request.Headers.Authorization.Count > 0));
        context.Response.StatusCode = Status;
        await context.Response.WriteAsync(await Answer);
    }

    public void Dispose() => _app.DisposeAsync().AsTask().Wait();
}
