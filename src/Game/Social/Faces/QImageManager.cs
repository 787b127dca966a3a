using System.Runtime.CompilerServices;

namespace KeshSDK;

/// <summary>Shows friends' avatars. Each is downloaded once, and then comes from memory or from its file in the data folder.</summary>
public sealed class QImageManager : QAssetManagerBase<QImageManager>
{
    readonly Dictionary<string, HashSet<Image>> _mapFromFileNameToComponents = [];
    readonly RecentPictures _mapFromFileNameToSprite = new();
    readonly ConditionalWeakTable<Image, Picture?> _ownPictures = [];

    protected override string GetAssetDirectory() => World.Get<DataFolder>().PathOf("image_manager");

    /// <summary>Until the picture is there, and when there is none, the image shows what it showed at first.</summary>
    /// <param name="url">A web address, or the path of one of the game's own pictures.</param>
    public void GetImage(Image image, string? url)
    {
        foreach (HashSet<Image> waiting in _mapFromFileNameToComponents.Values) waiting.Remove(image);
        image.Picture = _ownPictures.GetValue(image, static first => first.Picture);
        url = GetCorrectUrl(url ?? "");
        if (!WebAddress.TryParse(url, out _))
        {
            image.Picture = World.Get<Pictures>().Find(url) ?? image.Picture;
            return;
        }

        string fileName = GetMd5Hash(url);
        if ((_mapFromFileNameToSprite.Find(fileName) ?? Load(fileName)) is { } picture) image.Picture = picture;
        else Await(image, url, fileName);
    }

    /// <summary>A file that is no picture is deleted, so that it is fetched again.</summary>
    Picture? Load(string fileName)
    {
        try
        {
            if (WholeFile.ReadBytes(GetFilePath(fileName)) is not { } bytes) return null;
            if (Decode(fileName, bytes) is { } picture) return picture;
            File.Delete(GetFilePath(fileName));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"A friend's picture can't be read: {e.GetType().Name}.");
        }
        return null;
    }

    Picture? Decode(string fileName, byte[] bytes)
    {
        Picture? picture = WebPictures.Decode(fileName, bytes);
        if (picture is not null) _mapFromFileNameToSprite.Keep(fileName, picture);
        return picture;
    }

    void Await(Image image, string url, string fileName)
    {
        if (_mapFromFileNameToComponents.TryGetValue(fileName, out HashSet<Image>? waiting))
        {
            waiting.Add(image);
            PromoteRequestToHighest(url);
            return;
        }
        _mapFromFileNameToComponents[fileName] = [image];
        Enqueue(new Request(url, bytes => OnDownloaded(fileName, bytes), () => _mapFromFileNameToComponents.Remove(fileName)));
    }

    void OnDownloaded(string fileName, byte[] bytes)
    {
        if (!_mapFromFileNameToComponents.Remove(fileName, out HashSet<Image>? waiting)) return;
        if (Decode(fileName, bytes) is not { } picture) return;
        WholeFile.WriteBytes(GetFilePath(fileName), bytes);
        foreach (Image image in waiting)
            if (image.IsAlive) image.Picture = picture;
    }
}
