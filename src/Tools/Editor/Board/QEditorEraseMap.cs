/*
 * Holds the level under edit, as pieces in the layers of each cell plus one record of marks per
 * cell, and turns it into page data and back. InitMap sizes the whole grid; SetRealSize then marks
 * off the part that belongs to the page, and both Save and Load walk just that part. Load needs a
 * board on which InitMap has run, because it places pieces and opens holes but adds no cells.
 * Layer lists are flat and row by row, and IndexOf is the one formula that writing and reading
 * share.
 */
using QMatch3;

namespace QMatch3Editor;

/// <summary>
/// The board under edit: a board of the rules, with the generators and collection cells that such a board has no room for. The page
/// is its lower left part.
/// </summary>
public sealed class QEditorEraseMap : QEraseMapBase
{
    public sealed class QEditorCellExtraInfo
    {
        /// <summary>
        /// Creator 0 is a real one, so "none" has to be a negative number.
        /// </summary>
        public const int NoDrop = -1;

        /// <summary>The creator that feeds the cell.</summary>
        public int dropIndex = NoDrop;
        /// <summary>
        /// SaveGen writes just dropIndex; LoadGen gets the type back from the page's creator with
        /// that index.
        /// </summary>
        public CreatorType type;
        public bool collectionDrop;
        public bool collectPoint;

        public void Clean()
        {
            dropIndex = NoDrop;
            type = CreatorType.Default;
            collectionDrop = false;
            collectPoint = false;
        }
    }

    /// <summary>The layers of a page, in the order of its file.</summary>
    public static readonly QElementLayer[] Layers =
        [.. Enum.GetValues<QElementLayer>().Where(layer => layer is not (QElementLayer.NULL or QElementLayer.COUNT))];

    /// <summary>
    /// Indexed [x, y] over the whole grid, not just the page, so that marks can also be cleared
    /// outside the page.
    /// </summary>
    QEditorCellExtraInfo[,] _extraInfos = new QEditorCellExtraInfo[0, 0];
    int _realWidth, _realHeight;

    public int realWidth => _realWidth;
    public int realHeight => _realHeight;

    /// <summary>All places of the grid, column by column.</summary>
    public IEnumerable<QCoordinate> Grid => Places(width, height);

    /// <summary>The places of the page, holes too, column by column.</summary>
    public IEnumerable<QCoordinate> EditedArea => Places(_realWidth, _realHeight);

    /// <summary>
    /// x is the outer loop: 2 columns and 2 rows give (0,0), (0,1), (1,0), (1,1). The sizes are
    /// taken at the call, so a later SetRealSize doesn't change a sequence already handed out.
    /// </summary>
    static IEnumerable<QCoordinate> Places(int columns, int rows) =>
        from x in Enumerable.Range(0, columns) from y in Enumerable.Range(0, rows) select new QCoordinate(x, y);

    public override void InitMap(int w, int h)
    {
        // The base comes first, since Grid below relies on the width and height of the new map.
        base.InitMap(w, h);
        SetRealSize(w, h);
        _extraInfos = new QEditorCellExtraInfo[w, h];
        foreach (QCoordinate co in Grid) _extraInfos[co.x, co.y] = new QEditorCellExtraInfo();
    }

    /// <summary>
    /// Changes the two numbers and nothing else. Pieces and marks beyond the new size stay until
    /// the caller removes them, as the controller's SetMapSize does.
    /// </summary>
    public void SetRealSize(int w, int h) => (_realWidth, _realHeight) = (w, h);

    public QEraseElement? PieceAt(QCoordinate co, QElementLayer layer) => GetElement(co, layer, QCellShape.CENTER);

    // ---- generators and collection cells

    public QEditorCellExtraInfo? GetExtraInfo(QCoordinate co) => IsInside(co) ? InfoAt(co) : null;

    /// <summary>
    /// Works on a hole too, unlike GetExtraInfo, which gives null there. A place outside the grid
    /// throws.
    /// </summary>
    public void SetDrop(QCoordinate co, int index, CreatorType type)
    {
        QEditorCellExtraInfo info = InfoAt(co);
        (info.dropIndex, info.type) = (index, type);
    }

    public void SetCollectionDrop(QCoordinate co, bool value) => InfoAt(co).collectionDrop = value;
    public void SetCollectPoint(QCoordinate co, bool value) => InfoAt(co).collectPoint = value;

    /// <summary>
    /// Tests the grid's box and not IsInside, because the controller clears marks on places that
    /// may already be holes when the page shrinks.
    /// </summary>
    QEditorCellExtraInfo InfoAt(QCoordinate co) => co.IsInBox(width, height)
        ? _extraInfos[co.x, co.y]
        : throw new ArgumentOutOfRangeException(nameof(co), $"{co} lies outside the grid of {width} × {height} cells.");

    // ---- to a page

    /// <summary>Appends to the page's lists, so the page must be a fresh one.</summary>
    public bool Save(QEraseMapData page)
    {
        SaveGen(page);
        SaveLayers(page);
        return true;
    }

    void SaveGen(QEraseMapData page)
    {
        foreach (QCoordinate co in EditedArea)
        {
            // A hole gives null here, so its marks don't reach the page.
            if (GetExtraInfo(co) is not { } info) continue;
            if (info.dropIndex != QEditorCellExtraInfo.NoDrop) page.genPositions.Add(new(co.x, co.y, info.dropIndex));
            if (info.collectionDrop) page.collectionTarget.genPos.Add(co);
            if (info.collectPoint) page.collectionTarget.collectPos.Add(co);
        }
    }

    void SaveLayers(QEraseMapData page)
    {
        // EditedArea runs column by column, but the page lists cells row by row; sorting by
        // IndexOf makes position i in the list the cell with index i.
        QCoordinate[] rowByRow = [.. EditedArea.OrderBy(IndexOf)];
        foreach (QElementLayer layer in Layers)
        {
            QEraseElement?[] pieces = Array.ConvertAll(rowByRow, co => PieceAt(co, layer));
            // On a jam level the SAND layer is written even with no piece in it. IsJamLevel asks
            // the page, so its goals must be set before Save.
            bool willHoldJam = layer == QElementLayer.SAND && page.IsJamLevel();
            if (!willHoldJam && Array.TrueForAll(pieces, piece => piece is null)) continue;

            // Stays parallel to the elements, with null for a missing or empty parameter. If no
            // cell has one, the whole list is left out, and LoadLayers then passes null.
            List<string?> parameters = [.. pieces.Select(piece => piece?.param is { Length: > 0 } text ? text : null)];
            page.layers.Add(new QEraseMapData.LayerData
            {
                layer = layer.ToString(),
                elements = [.. rowByRow.Select(co => NameAt(co, layer).ToString())],
                eleParams = parameters.Exists(text => text is not null) ? parameters : null,
            });
        }
    }

    /// <summary>
    /// Tells three cases apart: a hole is NULL, a cell with nothing in this layer is EMPTY, and
    /// otherwise the piece gives its name.
    /// </summary>
    QElementName NameAt(QCoordinate co, QElementLayer layer) =>
        IsInside(co) ? PieceAt(co, layer)?.name ?? QElementName.EMPTY : QElementName.NULL;

    /// <summary>
    /// Depends on the page's width, not the grid's: on a page 9 wide, (2, 1) has index 2 + 1 × 9 =
    /// 11.
    /// </summary>
    int IndexOf(QCoordinate co) => co.x + co.y * _realWidth;

    // ---- from a page

    /// <summary>Fills a board that was just made.</summary>
    public bool Load(QEraseMapData page)
    {
        // Must come first: EditedArea and IndexOf, which LoadLayers uses, both depend on the
        // page's size.
        SetRealSize(page.width, page.height);
        LoadGen(page);
        LoadLayers(page);
        return true;
    }

    void LoadGen(QEraseMapData page)
    {
        // gen.creator is an index into page.creators, so the page must have its creators before it
        // is loaded.
        foreach (QEraseMapData.GenPos gen in page.genPositions)
            SetDrop(new(gen.x, gen.y), gen.creator, (CreatorType)page.creators[gen.creator].creatorType);
        foreach (QCoordinate co in page.collectionTarget.genPos) SetCollectionDrop(co, true);
        foreach (QCoordinate co in page.collectionTarget.collectPos) SetCollectPoint(co, true);
    }

    void LoadLayers(QEraseMapData page)
    {
        foreach (QEraseMapData.LayerData data in page.layers)
        {
            // Only the OBJECT layer decides where holes are. In the other layers a name is placed
            // if IsFixedElement accepts it, and NULL opens nothing.
            bool holdsObjects = Enum.Parse<QElementLayer>(data.layer) == QElementLayer.OBJECT;
            QElementName[] names = data.GetElements();
            foreach (QCoordinate co in EditedArea)
            {
                QElementName name = names[IndexOf(co)];
                if (holdsObjects && name == QElementName.NULL) RemoveCell(co);
                // A wide piece is named in every cell that it covers; the first of them has placed it.
                else if (holdsObjects ? PieceAt(co, QElementLayer.OBJECT) is null : QEraseDefine.IsFixedElement(name))
                    Place(co, name, data.eleParams is { Count: > 0 } parameters ? parameters[IndexOf(co)] : null);
            }
        }
    }

    void Place(QCoordinate anchor, QElementName name, string? param)
    {
        var piece = new QEraseElement(name, QCellShape.CENTER) { param = param };
        piece.SetCoordinate(anchor);
        // All covered cells share one piece object. Its coordinate stays at the anchor, which
        // CountTargetInMap uses to count a wide piece once.
        foreach (QCoordinate covered in piece.GetCoordinates()) SetElement(covered, piece, setCoordinate: false);
    }
}
