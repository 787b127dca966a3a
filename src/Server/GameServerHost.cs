using System.Net;
using System.Text;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Logging;

namespace FernWick.Server;

/// <summary>Lets a <see cref="GameServer"/> listen for games on this computer. Nothing else can reach it.</summary>
public sealed class GameServerHost : IAsyncDisposable
{
    readonly WebApplication _app;

    GameServerHost(WebApplication app) => _app = app;

    /// <summary>Where it listens, for example "http://127.0.0.1:3000".</summary>
    public string Address => _app.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First();

    /// <summary>Starts to listen; port 0 takes a free one.</summary>
    public static async Task<GameServerHost> Start(GameServer server, int port)
    {
        var builder = WebApplication.CreateSlimBuilder();
        builder.Logging.ClearProviders();
        builder.WebHost.ConfigureKestrel(kestrel =>
        {
            kestrel.Listen(IPAddress.Loopback, port);
            kestrel.AddServerHeader = false;
            // Room for the frame of a form around the largest picture.
            kestrel.Limits.MaxRequestBodySize = Math.Max(server.Settings.MaxBodyBytes, server.Settings.MaxPictureBytes) + 4096;
        });
        var app = builder.Build();
        app.Run(context => Answer(server, context));
        try
        {
            await app.StartAsync();
            return new GameServerHost(app);
        }
        catch
        {
            await app.DisposeAsync();
            throw;
        }
    }

    public Task WaitForShutdown() => _app.WaitForShutdownAsync();

    public ValueTask DisposeAsync() => _app.DisposeAsync();

    static async Task Answer(GameServer server, HttpContext context)
    {
        var request = context.Request;
        if (StatusOfRefusal(request) is { } status)
        {
            context.Response.StatusCode = status;
            return;
        }

        // The links that players share call it "image".
        string pictureName = $"{request.Query["name"]}{request.Query["image"]}";
        byte[] body;
        try
        {
            if (request.HasFormContentType)
            {
                var limits = new FormOptions { MultipartBodyLengthLimit = server.Settings.MaxPictureBytes };
                var form = await request.ReadFormAsync(limits, context.RequestAborted);
                var file = form.Files.GetFile("file");
                pictureName = file?.FileName ?? "";
                body = await ReadAll(file?.OpenReadStream() ?? Stream.Null, (int)(file?.Length ?? 0));
            }
            else
            {
                body = await ReadAll(request.Body, (int)Math.Min(request.ContentLength ?? 0, server.Settings.MaxBodyBytes));
            }
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            context.Response.StatusCode = e switch
            {
                BadHttpRequestException bad => bad.StatusCode,
                InvalidDataException => StatusCodes.Status413PayloadTooLarge,
                _ => StatusCodes.Status400BadRequest, // a form that ends too early
            };
            return;
        }

        var reply = server.Handle(new ServerRequest
        {
            Method = request.Method,
            Path = request.Path.Value ?? "",
            Authorization = request.Headers.Authorization.ToString(),
            CheckSum = request.Headers["checksumflag"].ToString(),
            PictureName = pictureName,
            Body = body,
        });
        context.Response.StatusCode = reply.Status;
        context.Response.ContentType = reply.ContentType;
        // What players have sent is shown as a picture or not at all, and pages load nothing but such pictures.
        context.Response.Headers.XContentTypeOptions = "nosniff";
        context.Response.Headers.ContentSecurityPolicy =
            "default-src 'none'; img-src 'self'; style-src 'unsafe-inline'; base-uri 'none'; form-action 'none'; frame-ancestors 'none'";
        if (HttpMethods.IsHead(request.Method)) return;
        await context.Response.Body.WriteAsync(reply.Bytes ?? Encoding.UTF8.GetBytes(reply.Text), context.RequestAborted);
    }

    /// <summary>
    /// Guards against cross-site requests and DNS rebinding by web pages in a browser on this computer: their requests carry an Origin
    /// header or a foreign Host.
    /// </summary>
    static int? StatusOfRefusal(HttpRequest request)
    {
        if (request.Headers.Origin.Count > 0 || !IsLoopback(request.Host.Host)) return StatusCodes.Status403Forbidden;
        bool isMultipart = request.ContentType?.StartsWith("multipart/form-data", StringComparison.OrdinalIgnoreCase) == true;
        return request.Path == GameServer.UploadPath && !isMultipart ? StatusCodes.Status415UnsupportedMediaType : null;
    }

    static bool IsLoopback(string host) =>
        host.Equals("localhost", StringComparison.OrdinalIgnoreCase) || (IPAddress.TryParse(host, out var ip) && IPAddress.IsLoopback(ip));

    static async Task<byte[]> ReadAll(Stream stream, int expectedLength)
    {
        using var buffer = new MemoryStream(expectedLength);
        await stream.CopyToAsync(buffer);
        return buffer.ToArray();
    }
}
