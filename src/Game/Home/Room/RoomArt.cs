using System.Text.Json;
using System.Text.Json.Serialization;

namespace FernWick.Game;

/// <summary>The layout of a room's pictures, written by the renderer together with them.</summary>
public sealed class RoomArt
{
    /// <summary>One picture of an option, in pixels of the background from its upper left corner.</summary>
    public sealed record Layer(string Group, string Option, string Part, string File, float X, float Y, float Width, float Height);

    /// <param name="Button">Where the group's button hangs, in pixels of the background.</param>
    public sealed record Group(string Id, float[] Button, Arrival Arrives);

    /// <summary>How a new style of a group comes into the room.</summary>
    public enum Arrival { Drops, Unfurls, Sweeps }

    sealed record Content(float Width, float Height, string Background, float[] View, string Life, Group[] Groups, Layer[] Layers);

    static readonly JsonSerializerOptions Options = new(JsonSerializerDefaults.Web) { Converters = { new JsonStringEnumConverter() } };

    readonly Content _content;

    RoomArt(string folder, Content content) => (Folder, _content) = (folder, content);

    public string Folder { get; }
    public Vector2 Size => new(_content.Width, _content.Height);

    /// <summary>The part that a wide window shows at rest; what lies round it is for drifting and for other shapes.</summary>
    public Vector2 View => new(_content.View[2], _content.View[3]);
    public string Background => $"{Folder}/{Path.ChangeExtension(_content.Background, null)}";

    /// <summary>The template of what moves in the room by itself.</summary>
    public string Life => _content.Life == "outdoors" ? "Main/FX/Life_outdoors" : "Main/FX/Life_indoors";
    public IReadOnlyList<Group> Groups => _content.Groups;

    public static bool Exists(string folder) => World.Current.Get<ContentFiles>().Exists(LayoutOf(folder));

    static string LayoutOf(string folder) => $"Built/{folder}/layout.json";

    /// <summary>Null when there is no such room.</summary>
    public static RoomArt? Find(string folder)
    {
        string? text = World.Current.Get<ContentFiles>().ReadText(LayoutOf(folder));
        return text is null ? null : new RoomArt(folder, JsonSerializer.Deserialize<Content>(text, Options)!);
    }

    /// <summary>The pictures of one style: the piece and its shadow.</summary>
    public IEnumerable<Layer> LayersOf(string artRes) => _content.Layers.Where(layer => artRes == $"{Folder}/{layer.Group}/{layer.Option}");

    /// <summary>From back to front. All styles of a group share one depth, so that the newest lies over the one it replaces.</summary>
    public int DepthOf(Layer layer) => Array.FindIndex(_content.Layers, other => other.Group == layer.Group && other.Part == layer.Part);

    /// <summary>What the styles of a group cover together, in the room's own space.</summary>
    public Rect BoundsOf(string group)
    {
        Layer[] pieces = Array.FindAll(_content.Layers, layer => layer.Group == group && layer.Part == "piece");
        return Rect.Between(
            Place(pieces.Min(piece => piece.X), pieces.Max(piece => piece.Y + piece.Height)),
            Place(pieces.Max(piece => piece.X + piece.Width), pieces.Min(piece => piece.Y)));
    }

    /// <summary>
    /// Begins to load all that is seen of the room at first: what stands in it, and the pictures of its styles. Returns a function that
    /// tells whether all has loaded.
    /// </summary>
    public static Func<bool> Prepare(QRoomData room, Node? keeper = null)
    {
        var pictures = World.Current.Get<Pictures>();
        List<Picture> wanted = Find(room.entry?.BgRes ?? "")?.PicturesFor(room) ?? [];
        foreach (Picture picture in wanted) pictures.Prepare(picture, keeper);
        return () => wanted.TrueForAll(pictures.IsReady);
    }

    List<Picture> PicturesFor(QRoomData room)
    {
        var pictures = World.Current.Get<Pictures>();
        List<Picture> found = [pictures.Get(Background)];
        foreach (QFurnitureGroupData group in room.furnitureGroups)
        {
            QTableFurniture.Entry? furniture = group.decoratedFurnitureEntry
                ?? QTableManager.Instance.GetFurnitureByID(group.entry?.DefaultShow ?? 0);
            if (furniture is null) continue;
            foreach (Layer layer in LayersOf(furniture.ArtRes)) found.Add(pictures.Get(PathOf(layer)));
            if (group.getDecoratedFurnitureEntry(1) is { } first) found.Add(pictures.Get(first.Icon));
        }
        return found;
    }

    /// <summary>Begins to load every style of a group, so that one that is tried comes at once.</summary>
    public void PrepareStyles(QFurnitureGroupData group)
    {
        var pictures = World.Current.Get<Pictures>();
        foreach (int show in group.availableSelectShowIds)
            foreach (Layer layer in LayersOf(group.getDecoratedFurnitureEntry(show)?.ArtRes ?? ""))
                pictures.Prepare(pictures.Get(PathOf(layer)));
    }

    /// <summary>Whether a style can be drawn at once; if not, its pictures are being loaded.</summary>
    public bool IsReady(string artRes)
    {
        var pictures = World.Current.Get<Pictures>();
        bool isReady = true;
        foreach (Layer layer in LayersOf(artRes)) isReady &= pictures.IsReady(pictures.Get(PathOf(layer)));
        return isReady;
    }

    public string PathOf(Layer layer) => $"{Folder}/{Path.ChangeExtension(layer.File, null)}";

    /// <summary>From pixels of the background to the room's own space, whose origin is its middle.</summary>
    public Vector2 Place(float x, float y) => new(x - _content.Width / 2, _content.Height / 2 - y);
}
