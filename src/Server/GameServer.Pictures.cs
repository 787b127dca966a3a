namespace FernWick.Server;

/// <summary>Shared pictures. They need no login, so their store has a limit.</summary>
public sealed partial class GameServer
{
    ServerReply PictureExists(ServerRequest request) => new(200, store.HasPicture(request.PictureName) ? "1" : "0");

    ServerReply UploadPicture(ServerRequest request)
    {
        if (request.Method != "POST") throw new Refusal(ReplyCode.UnsupportMethod, "Only POST is answered here.", 405);
        if (request.Body.Length > settings.MaxPictureBytes) throw new Refusal(ReplyCode.GeneralError, "The picture is too large.", 413);
        if (!IsPictureName(request.PictureName)) throw new Refusal(ReplyCode.GeneralError, "The picture has no plain name.");
        var bytes = request.Body.Span;
        if (!bytes.StartsWith(PngStart) && !bytes.StartsWith(JpegStart))
            throw new Refusal(ReplyCode.GeneralError, "Only PNG and JPEG pictures are kept.");
        store.AddPicture(request.PictureName, request.Body.ToArray(), Now, settings.MaxPictureStoreBytes);
        return Envelope(ReplyCode.OK, "");
    }

    static ReadOnlySpan<byte> PngStart => [0x89, (byte)'P', (byte)'N', (byte)'G', 0x0D, 0x0A, 0x1A, 0x0A];
    static ReadOnlySpan<byte> JpegStart => [0xFF, 0xD8, 0xFF];

    static bool IsPictureName(string name) =>
        name.Length is > 0 and <= MaxIdLength && name[0] != '.' && name.All(c => char.IsAsciiLetterOrDigit(c) || c is '-' or '_' or '.');
}
