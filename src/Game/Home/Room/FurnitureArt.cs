namespace FernWick.Game;

/// <summary>The pictures of one piece of furniture in its room: the piece, its shadow and the outline that marks it as chosen.</summary>
public sealed class FurnitureArt
{
    /// <summary>The room's pictures lie below all else on the home screen.</summary>
    const int LowestOrder = -1000;

    readonly List<Node> _parts = [];

    FurnitureArt(string artRes) => ArtRes = artRes;

    public string ArtRes { get; }

    /// <summary>The piece itself; null for a place that is still empty. Its pivot is its foot.</summary>
    public Image? Picture { get; private set; }
    public Node? Shadow { get; private set; }
    public Node? Outline { get; private set; }

    public static FurnitureArt Make(RoomArt room, string artRes, Node parent)
    {
        var art = new FurnitureArt(artRes);
        foreach (RoomArt.Layer layer in room.LayersOf(artRes)) art.Add(room, layer, parent);
        return art;
    }

    void Add(RoomArt room, RoomArt.Layer layer, Node parent)
    {
        var node = new Node(layer.Part, parent)
        {
            Pivot = new(0.5f, 0),
            Position = room.Place(layer.X + layer.Width / 2, layer.Y + layer.Height),
            SizeDelta = new(layer.Width, layer.Height),
            SortingOrder = LowestOrder + room.DepthOf(layer),
        };
        var picture = node.Add<Image>().SetPicture(room.PathOf(layer));
        _parts.Add(node);
        if (layer.Part != "piece")
        {
            picture.Touchable = false;
            Shadow = node;
            return;
        }

        Picture = picture;
        node.Add<QFurnitureTag>();
        Outline = new Node("outline", node, active: false).Stretch();
        Outline.Add(new Image { Picture = picture.Picture, IsOutline = true, Touchable = false });
    }

    public void Remove()
    {
        foreach (Node part in _parts) part.Destroy();
    }

    /// <summary>Stays below its successor for <paramref name="waitSeconds"/>, then fades away.</summary>
    public void Leave(float waitSeconds, float seconds)
    {
        Outline?.SetActive(false);
        foreach (Node part in _parts)
        {
            part.Touchable = false;
            part.FadeTo(0, seconds).After(waitSeconds).Then(part.Destroy);
        }
    }
}
