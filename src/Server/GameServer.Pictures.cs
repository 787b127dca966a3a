namespace FernWick.Server;

/// <summary>Shared pictures, and the page behind their links. Nobody logs in for them, so their store has a limit.</summary>
public sealed partial class GameServer
{
    ServerReply PictureExists(ServerRequest request) => new(200, store.HasPicture(request.PictureName) ? "1" : "0");

    ServerReply UploadPicture(ServerRequest request)
    {
        if (request.Method != "POST") throw new Refusal(ReplyCode.UnsupportMethod, "Only POST is answered here.", 405);
        if (request.Body.Length > settings.MaxPictureBytes) throw new Refusal(ReplyCode.GeneralError, "The picture is too large.", 413);
        if (!IsPictureName(request.PictureName)) throw new Refusal(ReplyCode.GeneralError, "The picture has no plain name.");
        if (TypeOf(request.Body.Span) == null) throw new Refusal(ReplyCode.GeneralError, "Only PNG and JPEG pictures are kept.");
        store.AddPicture(request.PictureName, request.Body.ToArray(), Now, settings.MaxPictureStoreBytes);
        return Envelope(ReplyCode.OK, "");
    }

    /// <summary>
    /// Nothing of the address gets into the page but the name of a picture that is stored, and such a name is plain.
    /// A link without one, or with one that is gone, shows the game's own picture.
    /// </summary>
    ServerReply ShowPicturePage(ServerRequest request)
    {
        RequireGet(request);
        string name = store.HasPicture(request.PictureName) ? request.PictureName : "";
        return new ServerReply(200, Resources.ReadText("share.html").Replace("{name}", name)) { ContentType = "text/html; charset=utf-8" };
    }

    ServerReply ShowPicture(ServerRequest request)
    {
        RequireGet(request);
        if (request.PictureName == "") return ShowOwnPicture("home.webp");
        return store.LoadPicture(request.PictureName) is { } bytes && TypeOf(bytes) is { } type
            ? new ServerReply(200, "") { ContentType = type, Bytes = bytes }
            : throw new Refusal(ReplyCode.GeneralError, "There is no such picture.", 404);
    }

    static ServerReply ShowOwnPicture(string name) => new(200, "") { ContentType = "image/webp", Bytes = Resources.Read(name) };

    static void RequireGet(ServerRequest request)
    {
        if (request.Method is not ("GET" or "HEAD")) throw new Refusal(ReplyCode.UnsupportMethod, "Only GET is answered here.", 405);
    }

    /// <summary>By the first bytes, whatever the sender called it; null for anything but the two kinds that are kept.</summary>
    static string? TypeOf(ReadOnlySpan<byte> picture) =>
        picture.StartsWith(PngStart) ? "image/png" : picture.StartsWith(JpegStart) ? "image/jpeg" : null;

    static ReadOnlySpan<byte> PngStart => [0x89, (byte)'P', (byte)'N', (byte)'G', 0x0D, 0x0A, 0x1A, 0x0A];
    static ReadOnlySpan<byte> JpegStart => [0xFF, 0xD8, 0xFF];

    static bool IsPictureName(string name) =>
        name.Length is > 0 and <= MaxIdLength && name[0] != '.' && name.All(c => char.IsAsciiLetterOrDigit(c) || c is '-' or '_' or '.');
}
