using KeshSDK;

namespace FernWick.Game.Tests;

public sealed class FaceTests : IDisposable
{
    readonly TestGame _game = new();

    /// <summary>The picture at "/7" is seven pixels wide.</summary>
    readonly WebServer _server = new(context => context.Response.OutputStream.Write(context.Request.RawUrl switch
    {
        "/page" => "<html>"u8.ToArray(),
        "/heavy" => [.. new Pixels(8, 8).ToPng(), .. new byte[5_000_000]],
        var path => new Pixels(int.Parse(path![1..]), 1).ToPng(),
    }));

    public void Dispose()
    {
        _game.Dispose();
        _server.Dispose();
    }

    string CacheFolder => Path.Combine(_game.Folder, "image_manager");

    Image Ask(string path, Image? image = null)
    {
        image ??= new Node("face", _game.World.Root).Add<Image>().SetPicture("Icons/heart");
        QImageManager.Instance.GetImage(image, path.StartsWith('/') ? $" {_server.Url}{path} " : path);
        return image;
    }

    [Fact]
    public void What_was_asked_for_last_comes_first_and_each_picture_once()
    {
        Image first = Ask("/1"), changed = Ask("/2");
        Ask("/3", changed);
        Image again = Ask("/1");
        _game.Until(() => _server.Requests.Count == 3).Wait(0.5);

        Assert.Equal(["GET /1", "GET /3", "GET /2"], _server.Requests);
        Assert.Equal((1, 1, 3), (first.Picture!.Width, again.Picture!.Width, changed.Picture!.Width));
        Assert.Equal("Icons/heart", Ask("", changed).Picture!.Path);
    }

    [Fact]
    public void A_picture_is_kept_for_the_next_start_unless_its_file_is_damaged()
    {
        Image image = Ask("/7");
        _game.Until(() => image.Picture!.Width == 7).Restart();
        Assert.Equal(7, Ask("/7").Picture!.Width);
        Assert.Single(_server.Requests);

        File.WriteAllText(Directory.GetFiles(CacheFolder).Single(), "half a file");
        _game.Restart();
        image = Ask("/7");
        _game.Until(() => image.Picture!.Width == 7);
    }

    [Fact]
    public void What_is_no_picture_too_large_or_a_file_is_neither_shown_nor_kept()
    {
        string file = Path.Combine(_game.Folder, "secret.png");
        File.WriteAllBytes(file, new Pixels(5, 5).ToPng());
        Image good = Ask("/7");
        Image[] bad = [Ask("/page"), Ask("/heavy"), Ask("/2049"), Ask($"file://{file}"), Ask($"../../../../../..{file}")];
        _game.Until(() => good.Picture!.Width == 7);

        Assert.All(bad, image => Assert.Equal("Icons/heart", image.Picture!.Path));
        Assert.Single(Directory.GetFiles(CacheFolder));
    }
}
