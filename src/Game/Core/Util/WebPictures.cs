namespace FernWick.Game;

/// <summary>
/// Pictures from the web, such as the faces of other players. Of several addresses for one image the latest counts. They come
/// from strangers, so their size is limited, and only the latest ones are kept.
/// </summary>
public sealed class WebPictures
{
    const int TimeOut = 30, MostBytes = 4 * 1024 * 1024, MostPixels = 2048, MostKept = 64;

    readonly Dictionary<string, Picture> _kept = [];
    readonly Queue<string> _order = [];
    readonly Dictionary<Image, Request> _onTheirWay = [];

    /// <summary>Without an owner, or when the owner ends before, nothing is downloaded or shown.</summary>
    public void Show(Component? owner, Image? image, string? url, bool isKept = true)
    {
        if (image is null) return;
        Forget(image);
        if (string.IsNullOrEmpty(url)) return;

        if ((World.Current.Get<Pictures>().Find(url) ?? (isKept ? _kept.GetValueOrDefault(url) : null)) is { } picture)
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
        if (!reply.IsOk || Pictures.Read(reply.Url, reply.Bytes, MostPixels, MostPixels) is not { } picture) return;
        if (isKept) Keep(reply.Url, picture);
        if (owner.IsAlive && image.IsAlive) image.Picture = picture;
    }

    void Keep(string url, Picture picture)
    {
        if (_kept.TryAdd(url, picture)) _order.Enqueue(url);
        else _kept[url] = picture;
        if (_order.Count > MostKept) _kept.Remove(_order.Dequeue());
    }
}
