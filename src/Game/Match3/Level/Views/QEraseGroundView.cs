using System.Globalization;

namespace QMatch3;

/// <summary>
/// The ground of a page: cells, the frame round them, and the signs that lie there. Tiles are chosen by the corners where cells meet
/// (marching squares), so that the frame follows any shape.
/// </summary>
public sealed class QEraseGroundView : Component
{
    const int Cell = QEraseDefine.CELL_SIZE;
    const float CollectorDrop = 0.4f * Cell;
    const string ElementPath = QEraseElementPool.ElementPath;

    Vector2 offset;
    Node?[,] tiles = new Node?[0, 0], wormHoles = new Node?[0, 0], specialCreator = new Node?[0, 0];

    public void Init(QEraseMapData page)
    {
        int w = page.width, h = page.height;
        tiles = new Node?[w + 1, h + 1];
        wormHoles = new Node?[w, h];
        specialCreator = new Node?[w, h];
        offset = new Vector2(-w, -h) * (Cell / 2);

        for (int x = 0; x <= w; x++)
            for (int y = 0; y <= h; y++)
            {
                CreateGroudPiece(x, y, CalcPieceIndex(x, y, page));
                if (page.GetElement(new QCoordinate(x, y)) == QElementName.AIR) CreateAir(page, x, y);
            }
        foreach (QCoordinate co in page.collectionTarget.collectPos)
            PutItem(Templates.Make(ElementPath + "Collector", Node), co.x, co.y, -CollectorDrop, 0);
    }

    /// <summary>Which cells lie round a corner: 1 upper left, 2 upper right, 4 lower left, 8 lower right.</summary>
    public static int CalcPieceIndex(int x, int y, QEraseMapData page) => CalcPieceIndex(x, y, (cx, cy) => HasCell(page, cx, cy));

    public static int CalcPieceIndex(int x, int y, Func<int, int, bool> hasCell) =>
        (hasCell(x - 1, y) ? 1 : 0) | (hasCell(x, y) ? 2 : 0) | (hasCell(x - 1, y - 1) ? 4 : 0) | (hasCell(x, y - 1) ? 8 : 0);

    /// <summary>
    /// Draws what belongs to a corner: the frame where cells end, and the cell to its upper right. So each cell is drawn once.
    /// </summary>
    public void CreateGroudPiece(int x, int y, int index)
    {
        if (index < 1) return;
        var tile = new Node("Tile", Node) { LocalPosition = offset + new Vector2(x, y) * Cell };
        if ((index & 2) != 0) AddPicture(tile, (x + y) % 2 == 0 ? "UI/cell_a" : "UI/cell_b", new(Cell / 2), 0);
        if (index < 15) AddPicture(tile, Frames[index], Vector2.Zero, 1);
        tiles[x, y] = tile;
    }

    static readonly string[] Frames = [.. Enumerable.Range(0, 15).Select(index => $"UI/frame_{index:00}")];

    static void AddPicture(Node tile, string path, Vector2 place, int order)
    {
        var node = new Node("Picture", tile) { LocalPosition = place, Size = new(Cell), SortingOrder = order };
        node.Add(new Image { Touchable = false }).SetPicture(path);
    }

    /// <summary>A gap that pieces fall through gets a sign, but not one at the edge of its column.</summary>
    public void CreateAir(QEraseMapData page, int x, int y)
    {
        bool isBelow = false, isAbove = false;
        for (int row = 0; row < page.height; row++)
        {
            if (!HasCell(page, x, row)) continue;
            if (row < y) isBelow = true;
            else isAbove = true;
        }
        if (isBelow && isAbove) PutItem(Templates.Make(ElementPath + "AIR", Node), x, y, 0, 0);
    }

    public void PutItem(Node item, int x, int y, float offsety, float offestx) =>
        item.LocalPosition = offset + new QCoordinate(x, y).ToMapPosition() + new Vector2(offestx, offsety);

    // ---- in the level editor

    /// <param name="realWidth">The size being edited; the map itself always has the largest size.</param>
    public void InitEditorMap(QEraseMapBase map, int realWidth, int realHeight)
    {
        ClearWormWole();
        wormHoles = new Node?[map.width, map.height];
        specialCreator = new Node?[map.width, map.height];
        SyncEditorGround(map, realWidth, realHeight);
    }

    /// <summary>Draws the ground anew. Cell 0, 0 stays in its place whatever size is being edited.</summary>
    public void SyncEditorGround(QEraseMapBase map, int realWidth, int realHeight)
    {
        const int Width = QEraseDefine.DEFAULT_MAP_W, Height = QEraseDefine.DEFAULT_MAP_H;
        ClearGroudPieces();
        tiles = new Node?[Width + 1, Height + 1];
        offset = new Vector2(-Width, -Height) * (Cell / 2);
        for (int x = 0; x <= Width; x++)
            for (int y = 0; y <= Height; y++)
                CreateGroudPiece(x, y, CalcPieceIndex(x, y, HasGround));

        bool HasGround(int x, int y) => x < realWidth && y < realHeight && isEditorHasCell(map, x, y);
    }

    /// <summary>Unlike in play, an air cell gets a ground tile in the editor, so that it can be clicked.</summary>
    static bool isEditorHasCell(QEraseMapBase map, int x, int y) =>
        map.GetCell(x, y) is { } cell && cell.Get(QElementLayer.OBJECT, QCellShape.CENTER)?.name != QElementName.NULL;

    // ---- creators of special pieces

    public void AddSpecialGenPos(int x, int y, QEraseElementCreator.CreatorNormal creator)
    {
        Node sign = Templates.Make(ElementPath + "SpecialCreator", Node);
        sign.Get<QEraseSpecialCreatorView>()?.Init(creator);
        PutItem(sign, x, y, Cell / 2, 0);
        specialCreator[x, y] = sign;
    }

    public Node? GetSpecialCreator(int x, int y) => specialCreator[x, y];

    public void RemoveSpecialGenPos(int x, int y)
    {
        specialCreator[x, y]?.Destroy();
        specialCreator[x, y] = null;
    }

    // ---- wormholes

    /// <param name="isHead">Pieces go in here; else they come out.</param>
    public void AddWormHole(int x, int y, bool isHead)
    {
        RemoveWormHole(x, y);
        Node hole = Templates.Make(ElementPath + (isHead ? "WORM_HOLE_HEAD" : "WORM_HOLE_TAIL"), Node);
        PutItem(hole, x, y, isHead ? -Cell / 2 : Cell / 2, 0);
        wormHoles[x, y] = hole;
    }

    public void RemoveWormHole(int x, int y)
    {
        wormHoles[x, y]?.Destroy();
        wormHoles[x, y] = null;
    }

    /// <summary>Writes on the hole which pair it belongs to.</summary>
    public void SetWormHoleColor(int x, int y, int index)
    {
        if (wormHoles[x, y] is not { } hole) return;
        Label label = hole.GetBelow<Label>() ?? CreateLabel("", hole, new(Cell / 3, 0), 0);
        label.Text = (index + 1).ToString(CultureInfo.InvariantCulture);
    }

    public static Label CreateLabel(string text, Node parent, Vector2 position, int offset)
    {
        var node = new Node(text, parent)
        {
            LocalPosition = position + new Vector2(0, offset),
            Size = new(Cell),
            SortingLayer = SortingLayer.Effect
        };
        return node.Add(new Label { Text = text, Style = "number.caption", FontSize = 40, Align = TextAlign.Center, Touchable = false });
    }

    public void ClearGroudPieces() => Clear(tiles);
    public void ClearWormWole() => Clear(wormHoles);

    static void Clear(Node?[,] nodes)
    {
        foreach (Node? node in nodes) node?.Destroy();
        Array.Clear(nodes);
    }

    static bool HasCell(QEraseMapData page, int x, int y) =>
        new QCoordinate(x, y).IsInBox(page.width, page.height) && QEraseDefine.HasCell(page.GetElement(new QCoordinate(x, y)));
}
