namespace FernWick.Game;

/// <summary>
/// Pictures from the web, such as other players' avatars. Of several addresses for one image the latest counts. They come from strangers,
/// so their size is limited, and only the latest ones are kept.
/// </summary>
public sealed class WebPictures
{
    public const int TimeOut = 30, MostBytes = 4 * 1024 * 1024;
    const int MostPixels = 2048;

    readonly RecentPictures _kept = new();
    readonly Dictionary<Image, Request> _onTheirWay = [];

    /// <summary>Without an owner, or when the owner ends before, nothing is downloaded or shown.</summary>
    public void Show(Component? owner, Image? image, string? url, bool isKept = true)
    {
        if (image is null) return;
        Forget(image);
        if (string.IsNullOrEmpty(url)) return;

        if ((World.Current.Get<Pictures>().Find(url) ?? (isKept ? _kept.Find(url) : null)) is { } picture)
            image.Picture = picture;
        else if (owner is not null)
            _onTheirWay[image] = World.Current.Get<Requests>()
                .Get(url, reply => Receive(reply, owner, image, isKept), TimeOut, largestReply: MostBytes);
    }

    public void Forget(Image image)
    {
        if (_onTheirWay.Remove(image, out var request)) request.Cancel();
    }

    void Receive(Request reply, Component owner, Image image, bool isKept)
    {
        if (_onTheirWay.GetValueOrDefault(image) != reply) return;
        _onTheirWay.Remove(image);
        if (!reply.IsOk || Decode(reply.Url, reply.Bytes) is not { } picture) return;
        if (isKept) _kept.Keep(reply.Url, picture);
        if (owner.IsAlive && image.IsAlive) image.Picture = picture;
    }

    /// <summary>Null when the bytes are no picture, or too large a one.</summary>
    public static Picture? Decode(string name, byte[] bytes) => Pictures.Read(name, bytes, MostPixels, MostPixels);
}
