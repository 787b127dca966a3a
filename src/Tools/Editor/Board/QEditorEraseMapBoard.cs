/*
 * Draws what the editor adds to the game's board and keeps the nodes for it, while the level
 * itself stays in QEditorEraseMap. OnCreated makes four roots under the grid's node, and InitMap
 * then sizes the input, the grid and the tables of squares, so it must run before any label or
 * weight is set. Labels are made and destroyed as marks come and go. Weight squares are made at
 * the first use of a cell and afterwards just recoloured or switched off. Nothing here writes to
 * the model, so a caller has to change both.
 */
using QMatch3;

namespace QMatch3Editor;

/// <summary>
/// The game's board with the editor's marks on it: labels for generators and collection cells, and three overlays of weights.
/// </summary>
public sealed class QEditorEraseMapBoard : QEraseMapBoard
{
    const int Cell = QEraseDefine.CELL_SIZE;
    /// <summary>
    /// The offset moves a generator's label away from the middle of the cell, where the collection
    /// labels stand.
    /// </summary>
    const int DropLabelOffset = 40, OverlayOrder = 1000;

    /// <summary>Room for the board's frame. What a shifted board has beyond it is cut off.</summary>
    const int FrameRim = 28;

    /// <summary>
    /// Colours of weight classes 1 and 2, translucent so that the board shows through.
    /// </summary>
    static readonly Color Special1 = new Color(0, 255, 0).WithAlpha(0.4f), Special2 = new Color(255, 0, 0).WithAlpha(0.4f);

    /// <summary>
    /// Keyed by cell as in SetLabel; a cell without a label has no entry.
    /// </summary>
    readonly Dictionary<int, Node> _dropViews = [], _collectionDropViews = [], _collectPointViews = [];
    /// <summary>
    /// The size of the whole grid, not of the page. SetLabel's keys depend on _width, so it must
    /// not change while labels exist.
    /// </summary>
    int _width, _height;
    Node _editorRoot = null!, _itemBoosterRoot = null!, _cellWeightRoot = null!, _collectionWeightRoot = null!;
    /// <summary>
    /// A null entry means that the cell has had no square yet.
    /// </summary>
    QMapUtil<Image?> _itemBoosterViews = null!, _cellWeightViews = null!, _collectionWeightViews = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        _editorRoot = CreateRoot("editor_root");
        _cellWeightRoot = CreateRoot("cellWeight_root");
        _itemBoosterRoot = CreateRoot("itemGen_root");
        _collectionWeightRoot = CreateRoot("collectionWeight_root");
    }

    /// <summary>
    /// As children of the grid's node the roots move along with UpdateOffset. They aren't
    /// touchable, so that clicks go through them to the board.
    /// </summary>
    Node CreateRoot(string name) => new(name, currentMapGrid.Node) { Touchable = false };

    public void InitMap(QEditorEraseMap map)
    {
        (_width, _height) = (map.width, map.height);
        // The input spans the whole grid, so clicks above a smaller page arrive as well; the
        // ground below is drawn with the page's real size.
        input.Init(_width, _height);
        input.RegisterGesture(QGestureRecognizer2d.GestureType.TAP, QGestureRecognizer2d.GestureType.SLIDE);
        currentMapGrid.InitRoot(_width, _height);
        currentMapGrid.groundView.InitEditorMap(map, map.realWidth, map.realHeight);
        _itemBoosterViews = new(_width, _height, null);
        _cellWeightViews = new(_width, _height, null);
        _collectionWeightViews = new(_width, _height, null);
        // With the same origin as the pieces' root, Coordinate2Pos gives the right place for
        // labels and squares too. This follows InitRoot, which sets up the grid for the new size.
        foreach (Node root in (Node[])[_editorRoot, _itemBoosterRoot, _cellWeightRoot, _collectionWeightRoot])
            root.LocalPosition = currentMapGrid.elementRoot.LocalPosition;
        ShowTouchArea();
    }

    /// <summary>Faint squares show where a click lands when there is no cell: on holes, and above the page.</summary>
    void ShowTouchArea()
    {
        // The squares hang under the input's parent and not under the grid, so they stay in place
        // when UpdateOffset shifts the page.
        Node content = input.Node.Parent!;
        // Adds the rim on both sides, 2 × 28 = 56 on each axis; Clip then cuts off what reaches
        // beyond.
        content.Size = input.Node.Size + new Vector2(2 * FrameRim);
        content.Add<Clip>();
        var squares = new Node("squares", content) { SortingLayer = SortingLayer.Default, SortingOrder = OverlayOrder, Alpha = 0.07f };
        // Subtracting half the input's size moves the origin from its corner to its centre.
        // Squares 10 smaller than a cell leave gaps that show the grid.
        for (int x = 0; x < _width; x++)
            for (int y = 0; y < _height; y++)
                new Node("square", squares) { LocalPosition = Coordinate2Pos(x, y) - input.Node.Size / 2, Size = new(Cell - 10) }
                    .Add(new Image { Touchable = false }).SetPicture("UI/tool_plate");
    }

    /// <summary>
    /// Has to follow each change of the page's size or of its holes, since the ground doesn't watch
    /// the map.
    /// </summary>
    public void SyncMapSize(QEditorEraseMap map) => currentMapGrid.groundView.SyncEditorGround(map, map.realWidth, map.realHeight);

    /// <summary>Shifts the page by whole rows; the area that takes clicks stays.</summary>
    public void UpdateOffset(QCoordinate offset) => currentMapGrid.Node.LocalPosition = new(0, Cell * offset.y);

    /// <summary>Most cells are random; their dice icons are small and pale, so that what was placed on purpose stands out.</summary>
    public void ShowPiece(QEraseElement? piece)
    {
        if (CreateElement(piece) is not { } view || piece!.name != QElementName.RANDOM) return;
        view.SetAlpha(0.55f);
        view.Node.Scale = new(0.5f);
    }

    // ---- labels

    public void SetDrop(QCoordinate co, int index, CreatorType type)
    {
        // SetLabel leaves an existing label alone, so the old one must go first; otherwise a
        // change from creator 3 to 4 would still show 3.
        SetLabel(_dropViews, co, null, DropLabelOffset);
        if (index == QEditorEraseMap.QEditorCellExtraInfo.NoDrop) return;
        string kind = type == CreatorType.Default ? "drop" : type.ToString();
        // Numbers begin again for each kind: default creator 3 reads "drop3", and special creator
        // 13 reads "Special3", since 13 % 10 = 3.
        SetLabel(_dropViews, co, kind + index % CreatorPoint.PerKind, DropLabelOffset);
    }

    public void SetCollectionDrop(QCoordinate co, bool value) => SetLabel(_collectionDropViews, co, value ? "掉落" : null, 0);
    public void SetCollectPoint(QCoordinate co, bool value) => SetLabel(_collectPointViews, co, value ? "收集" : null, 0);

    /// <param name="text">Null takes the label away.</param>
    void SetLabel(Dictionary<int, Node> labels, QCoordinate co, string? text, int offset)
    {
        // Unique as long as x lies within the grid: with a width of 9, (2, 1) gets 2 + 1 × 9 = 11.
        int key = co.x + co.y * _width;
        if (text is null && labels.Remove(key, out Node? label)) label.Destroy();
        // Setting a mark twice keeps the first label and doesn't stack a second one on it.
        if (text is not null && !labels.ContainsKey(key)) labels[key] = CreateLabel(text, _editorRoot, Coordinate2Pos(co.x, co.y), offset);
    }

    static Node CreateLabel(string txt, Node parent, Vector2 position, int offset)
    {
        Node label = Templates.Make("Tools/CellLabel", parent);
        // The search includes inactive nodes, and the template must contain a Label. The node
        // takes the text as its name too.
        label.Name = label.GetBelow<Label>(inactiveToo: true)!.Text = txt;
        label.LocalPosition = position + new Vector2(0, offset);
        return label;
    }

    // ---- weights

    public void SetItemBoosterType(QCoordinate co, int type) => SetItemBoosterView(_itemBoosterViews, _itemBoosterRoot, co, type);
    public void SetCellWeightType(QCoordinate co, int type) => SetItemBoosterView(_cellWeightViews, _cellWeightRoot, co, type);

    public void SetCollectionWeightType(QCoordinate co, int type) =>
        SetItemBoosterView(_collectionWeightViews, _collectionWeightRoot, co, type);

    /// <summary>
    /// Hides the root only: the squares keep their state, and changes made meanwhile show when it
    /// is switched on again.
    /// </summary>
    public void SetItemBoosterDisplay(bool val) => _itemBoosterRoot.SetActive(val);
    public void SetCellWeightDisplay(bool val) => _cellWeightRoot.SetActive(val);
    public void SetCollectionWeightDisplay(bool val) => _collectionWeightRoot.SetActive(val);

    void SetItemBoosterView(QMapUtil<Image?> views, Node parent, QCoordinate co, int type)
    {
        // A place outside the grid is ignored.
        if (!views.IsInMap(co.x, co.y)) return;
        if (views.Get(co.x, co.y) is not { } square)
        {
            var node = new Node("Booster", parent) { LocalPosition = Coordinate2Pos(co.x, co.y), Size = new(Cell) };
            // Over sand, which would hide the square, and below the pieces, whose colours it would change.
            (node.SortingLayer, node.SortingOrder) =
                (SortingLayer.Element, QEraseDefine.ElementLayerToOrder(QElementLayer.SAND, isGround: false) + 1);
            views.Set(co.x, co.y, square = node.Add<Image>());
        }
        // Class 0 switches the square off but keeps it for the next change, so the colour chosen
        // below doesn't matter then.
        square.Enabled = type != 0;
        square.Color = type == 1 ? Special1 : Special2;
    }
}
