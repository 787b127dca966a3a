namespace FernWick.Game;

/// <summary>The pictures of one piece of furniture in its room: the piece, its shadow and the outline that marks it as chosen.</summary>
public sealed class FurnitureArt
{
    /// <summary>The room's pictures lie below all else on the home screen.</summary>
    const int LowestOrder = -1000;

    const float FadeSeconds = 0.28f;

    readonly List<Node> _parts = [];

    FurnitureArt(string artRes) => ArtRes = artRes;

    public string ArtRes { get; }

    /// <summary>The piece itself; null for a place that is still empty.</summary>
    public Image? Picture { get; private set; }
    public Node? Outline { get; private set; }

    public static FurnitureArt Make(RoomArt room, string artRes, Node parent)
    {
        var art = new FurnitureArt(artRes);
        foreach ((RoomArt.Layer layer, int order) in room.LayersOf(artRes)) art.Add(room, layer, LowestOrder + order, parent);
        return art;
    }

    void Add(RoomArt room, RoomArt.Layer layer, int order, Node parent)
    {
        var node = new Node(layer.Part, parent)
        {
            Position = room.Place(layer.X + layer.Width / 2, layer.Y + layer.Height / 2),
            SizeDelta = new(layer.Width, layer.Height),
            SortingOrder = order,
        };
        var picture = node.Add<Image>().SetPicture(room.PathOf(layer));
        _parts.Add(node);
        picture.Touchable = layer.Part == "piece";
        if (!picture.Touchable) return;

        Picture = picture;
        picture.HitsShape = true;
        Outline = new Node("outline", node, active: false).Stretch();
        var outline = Outline.Add<Image>();
        outline.Picture = picture.Picture;
        outline.IsOutline = true;
        outline.Touchable = false;
        outline.Color = Color.White;
    }

    /// <summary>Comes into sight instead of being there at once.</summary>
    public void FadeIn()
    {
        foreach (Node part in _parts)
        {
            part.Alpha = 0;
            part.FadeTo(1, FadeSeconds, Ease.OutQuad);
        }
    }

    /// <summary>Stays below the new one until that is there.</summary>
    public void Leave(bool softly)
    {
        foreach (Node part in _parts)
        {
            if (softly) part.FadeTo(0, FadeSeconds, Ease.InQuad).Then(part.Destroy);
            else part.Destroy();
        }
        _parts.Clear();
    }
}
