namespace QMatch3;

/// <summary>
/// A surface that several cells share, like the carpet: on every corner of a cell lies the part that fits the cells around it.
/// </summary>
public sealed class QEraseSpliceElementLayer : Component
{
    public sealed class ElementPiece
    {
        public Picture? sprite;
        public bool filpX;
        public int rotate;
    }

    /// <summary>The parts by the cells around: 1 lower left, 2 lower right, 4 upper left, 8 upper right.</summary>
    public List<ElementPiece> elementPieceCfg = [];

    int width, height, orderInLayer;
    bool[,] layerRecord = new bool[0, 0];
    Image?[,] pieces = new Image?[0, 0];

    public void Init(int width, int height, QElementLayer layer)
    {
        (this.width, this.height) = (width, height);
        layerRecord = new bool[width, height];
        pieces = new Image?[width + 1, height + 1];
        orderInLayer = QEraseDefine.ElementLayerToOrder(layer, true);
    }

    public void UpdateCoordinate(int x, int y, bool hasElement)
    {
        if ((uint)x >= (uint)width || (uint)y >= (uint)height || layerRecord[x, y] == hasElement) return;
        layerRecord[x, y] = hasElement;
        UpdatePiece(x, y);
        UpdatePiece(x + 1, y);
        UpdatePiece(x, y + 1);
        UpdatePiece(x + 1, y + 1);
    }

    /// <summary>Marks a cell without drawing it yet.</summary>
    public void AddElement(int x, int y)
    {
        if ((uint)x < (uint)width && (uint)y < (uint)height) layerRecord[x, y] = true;
    }

    public void UpdatePiece(int x, int y)
    {
        int around = (Has(x - 1, y - 1) ? 1 : 0) | (Has(x, y - 1) ? 2 : 0) | (Has(x - 1, y) ? 4 : 0) | (Has(x, y) ? 8 : 0);
        Image piece = pieces[x, y] ??= MakePiece(x, y);
        piece.Node.SetActive(around != 0);
        if (around == 0) return;
        ElementPiece part = elementPieceCfg[around];
        piece.Picture = part.sprite;
        piece.SetNativeSize();
        piece.Node.Scale = new(part.filpX ? -1 : 1, 1);
        piece.Node.Rotation = part.rotate;
    }

    Image MakePiece(int x, int y)
    {
        var node = new Node("Corner", Node) { LocalPosition = new Vector2(x, y) * QEraseDefine.CELL_SIZE, SortingOrder = orderInLayer };
        return node.Add(new Image { Touchable = false });
    }

    public void ClearMap()
    {
        foreach (Image? piece in pieces) piece?.Node.Destroy();
        pieces = new Image?[0, 0];
        layerRecord = new bool[0, 0];
        width = height = 0;
    }

    bool Has(int x, int y) => (uint)x < (uint)width && (uint)y < (uint)height && layerRecord[x, y];
}
