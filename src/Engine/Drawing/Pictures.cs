using SkiaSharp;

namespace FernWick.Engine;

/// <summary>
/// All pictures of the game, by their path without extension: "UI/button_main", "Icons/coin", "Rooms/room_kitchen/rug/modern".
/// </summary>
public sealed class Pictures
{
    readonly ContentFiles _files;
    readonly PictureIndex _index;
    readonly Sheet?[] _sheets;
    readonly Dictionary<string, Picture> _known = [];
    Sheet? _missing;

    public Pictures() : this(World.Current.Get<ContentFiles>()) { }

    public Pictures(ContentFiles files)
    {
        _files = files;
        _index = PictureIndex.Of(files);
        _sheets = new Sheet?[_index.Sheets.Count];
        for (int i = 0; i < _sheets.Length; i++)
            if (_index.Sheets[i].Kind == "common") Common.Add(SheetAt(i));
    }

    /// <summary>The atlas pages that the window loads before they are asked for, and keeps.</summary>
    internal List<Sheet> Common { get; } = [];

    /// <summary>Starts loading a sheet's texture in the background; set by the window.</summary>
    internal Action<Sheet, Node?>? Loading;

    /// <summary>The picture of that path. An unknown path gives a garish placeholder and one line in the log.</summary>
    public Picture Get(string path)
    {
        if (Find(path) is { } found) return found;
        Log.Warning($"There is no picture '{path}'.");
        _missing ??= Sheet.Of("missing", Pixels.Placeholder(64, 64));
        return _known[path] = new Picture(path, _missing, 0, 0, _missing.Width, _missing.Height) { IsMissing = true };
    }

    /// <summary>A path means the same picture with and without this prefix.</summary>
    public string OptionalPrefix { get; set; } = "";

    /// <summary>The picture, or null when there is none of that path.</summary>
    public Picture? Find(string path)
    {
        if (_known.TryGetValue(path, out Picture? known)) return known;

        string name = path.StartsWith(OptionalPrefix, StringComparison.Ordinal) ? path[OptionalPrefix.Length..] : path;
        name = _index.Aliases.GetValueOrDefault(name, name);
        if (!_index.Entries.TryGetValue(name, out PictureIndex.Entry? entry)) return null;
        if (name != path && _known.TryGetValue(name, out known)) return _known[path] = known;

        var picture = new Picture(name, SheetAt(entry.Sheet), entry.X, entry.Y, entry.Width, entry.Height)
        {
            Scale = entry.Scale,
            Bleed = entry.Bleed,
            Slice = entry.Slice,
            Padding = entry.Padding,
            Sink = entry.Sink,
            Additive = entry.Additive,
        };
        _known[name] = picture;
        return _known[path] = picture;
    }

    public bool Exists(string path) => Find(path) is { IsMissing: false };

    /// <summary>
    /// Loads the picture in the background, so that it is there when it is first drawn. It stays as long as an image has it or the
    /// <paramref name="keeper"/> lives, and some seconds more.
    /// </summary>
    public void Prepare(Picture picture, Node? keeper = null) => Loading?.Invoke(picture.Sheet, keeper);

    /// <summary>Lets a picture's texture go without the usual few seconds of grace. Drawing the picture loads it again.</summary>
    public static void Release(Picture? picture) => picture?.Sheet.Texture?.LastUsed = double.NegativeInfinity;

    /// <summary>Whether it can be drawn at once; if not, it is being loaded. Without a window nothing has to be.</summary>
    public bool IsReady(Picture picture)
    {
        Prepare(picture);
        return Loading is null || picture.Sheet.Texture is { IsReady: true };
    }

    /// <summary>The same of all pictures that the node and its active subtree show. All that are missing begin to load.</summary>
    public bool AreReady(Node node)
    {
        if (Loading is null) return true;
        bool areReady = true;
        for (int i = 0; i < node.Components.Count; i++)
            if (node.Components[i] is Graphic { Enabled: true, ShownPicture: { } picture }) areReady &= IsReady(picture);
        for (int i = 0; i < node.Children.Count; i++)
            if (node.Children[i].ActiveSelf) areReady &= AreReady(node.Children[i]);
        return areReady;
    }

    /// <summary>A picture of the PNG, JPEG or WebP file in <paramref name="data"/>; null when it is none or larger than allowed.</summary>
    public static Picture? Read(string name, byte[] data, int maxWidth = 4096, int maxHeight = 4096)
    {
        using SKData file = SKData.CreateCopy(data);
        using (SKCodec? codec = SKCodec.Create(file))
            if (codec is null || codec.Info.Width > maxWidth || codec.Info.Height > maxHeight) return null;
        try { return Make(name, Pixels.Decode(SKData.CreateCopy(data))); }
        catch (InvalidDataException) { return null; }
    }

    public static Picture Make(string name, Pixels pixels) => new(name, Sheet.Of(name, pixels), 0, 0, pixels.Width, pixels.Height);

    Sheet SheetAt(int number)
    {
        if (_sheets[number] is { } sheet) return sheet;
        PictureIndex.SheetEntry entry = _index.Sheets[number];
        return _sheets[number] = Sheet.OfFile(entry.File, Path.Combine(_files.Root, "Built", entry.File),
            entry.Width, entry.Height, isPage: entry.Kind != "alone", isDense: entry.Kind is "common" or "page");
    }
}
