namespace FernWick.Game;

/// <summary>The picture behind the weekly challenge: parallax layers that move at different speeds as the map is scrolled.</summary>
public sealed class QChallengeMap : Component
{
    /// <summary>0 shows the left end, 1 the right one.</summary>
    public float moveRatio;
    public int mapWidth;

    public float viewWidth => Node.Size.X;
    public bool IsLoaded => _images.TrueForAll(image => World.Get<Pictures>().IsReady(image.Picture!));

    readonly List<QChallengeMapLayer> _mapLayers = [];
    readonly List<Image> _images = [];

    protected override void OnCreated()
    {
        Node.GetAllBelow(_mapLayers, inactiveToo: true);

        // All layers are preloaded at once, so that none appears late when it is first dragged into view.
        Node.GetAllBelow(_images);
        foreach (Image image in _images) World.Get<Pictures>().Prepare(image.Picture!);
        SetRatio(moveRatio);
    }

    public void SetRatio(float value)
    {
        moveRatio = value;
        foreach (QChallengeMapLayer layer in _mapLayers)
            layer.Node.Position = layer.Node.Position with { X = (viewWidth - mapWidth) * moveRatio * layer.moveSpeed + layer.moveOffset };
    }
}
