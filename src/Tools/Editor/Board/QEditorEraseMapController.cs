using QMatch3;

namespace QMatch3Editor;

/// <summary>Every change of the board under edit goes through here, so that the model and the view stay in step.</summary>
public sealed partial class QEditorEraseMapController
{
    public const int GridWidth = QEraseDefine.DEFAULT_MAP_W, GridHeight = QEraseDefine.DEFAULT_MAP_H;

    readonly Node _mapArea;
    QEditorEraseMap _eraseMap = null!;
    QEditorEraseMapBoard _eraseMapBoard = null!;

    /// <summary>For each column the pieces that fall in first, the earliest in row 0.</summary>
    QMapUtil<QEraseElement?> _prePlacedItems = null!;

    /// <summary>The weight class of each cell: 0 normal, 1 and 2 special.</summary>
    QMapUtil<int> _itemBoosters = null!, _cellWeights = null!, _collectionWeights = null!;

    public QEditorEraseMapController(Node mapArea)
    {
        _mapArea = mapArea;
        InitMap();
    }

    public QEditorEraseMapBoard eraseMapBoard => _eraseMapBoard;
    int _editWidth => _eraseMap.realWidth;
    int _editHeight => _eraseMap.realHeight;

    public QEditorEraseMap GetMap() => _eraseMap;

    // ---- the board as a whole

    /// <summary>Begins anew with an empty board of the largest size.</summary>
    public void InitMap()
    {
        _eraseMap = new QEditorEraseMap();
        _eraseMap.InitMap(GridWidth, GridHeight);
        _eraseMapBoard?.Node.DestroyNow();
        _eraseMapBoard = QEraseManager.LoadMapBoard<QEditorEraseMapBoard>()
            ?? throw new InvalidDataException("The editor has no board without the template Game_Map_Board.");
        _eraseMapBoard.InitMap(_eraseMap);
        _eraseMapBoard.FixBoardIntoRect(_mapArea);
        _itemBoosters = new(GridWidth, GridHeight, 0);
        _cellWeights = new(GridWidth, GridHeight, 0);
        _collectionWeights = new(GridWidth, GridHeight, 0);
        _prePlacedItems = new(GridWidth, GridHeight, null);
    }

    public void FillDefaultMap()
    {
        foreach (QCoordinate co in _eraseMap.EditedArea)
        {
            SetElement(co, QElementName.RANDOM, null, QCellShape.CENTER);
            if (co.y == _editHeight - 1) SetDrop(co, 0, CreatorType.Default);
        }
    }

    /// <summary>What lies outside the new size is taken away.</summary>
    public void SetMapSize(int w, int h)
    {
        _eraseMap.SetRealSize(w, h);
        _eraseMapBoard.SyncMapSize(_eraseMap);
        foreach (QCoordinate co in _eraseMap.Grid)
        {
            // The queues stand on the page's top row, which may have moved.
            if (_prePlacedItems.Get(co.x, co.y) is { } queued) SetPrePlaceElement(co, queued.name);
            if (co.IsInBox(w, h)) continue;
            RemoveAllElement(co);
            RemoveDrop(co);
            RemoveCollectPoint(co);
            RemoveCollectionDrop(co);
        }
    }

    public void UpdateOffset(QCoordinate offset) => _eraseMapBoard.UpdateOffset(offset);

    // ---- pieces and cells

    /// <summary>
    /// Replaces what lies in the piece's own layer. Above the page the piece is queued; one that would stick out is not placed.
    /// </summary>
    public void SetElement(QCoordinate co, QElementName name, string? param, QCellShape shape)
    {
        if (!co.IsInBox(_editWidth, _editHeight))
        {
            SetPrePlaceElement(new(co.x, co.y - _editHeight), name);
            return;
        }
        if (name == QElementName.NULL)
        {
            RemoveCell(co);
            return;
        }
        if (name == QElementName.AIR) RemoveAllElement(co);

        var piece = new QEraseElement(name, shape) { param = param };
        piece.SetCoordinate(co);
        if (!Array.TrueForAll(piece.GetCoordinates(), covered => covered.IsInBox(_editWidth, _editHeight))) return;
        foreach (QCoordinate covered in piece.GetCoordinates())
        {
            RemoveElement(piece.layer, covered, QCellShape.CENTER);
            if (!_eraseMap.IsInside(covered))
            {
                _eraseMap.AddCell(covered);
                _eraseMapBoard.SyncMapSize(_eraseMap);
            }
            _eraseMap.SetElement(covered, piece, setCoordinate: false);
        }
        _eraseMapBoard.ShowPiece(piece);
    }

    public void RemoveElement(QElementLayer layer, QCoordinate co, QCellShape shape) => Hide(_eraseMap.RemoveElement(co, layer, shape));

    public void RemoveAllElement(QCoordinate co)
    {
        foreach (QElementLayer layer in QEditorEraseMap.Layers) RemoveElement(layer, co, QCellShape.CENTER);
    }

    /// <summary>Leaves a hole. A hole is saved without generator or collection marks, so they go with the cell.</summary>
    public void RemoveCell(QCoordinate co)
    {
        if (!_eraseMap.IsInside(co)) return;
        RemoveAllElement(co);
        RemoveDrop(co);
        RemoveCollectPoint(co);
        RemoveCollectionDrop(co);
        _eraseMap.RemoveCell(co);
        _eraseMapBoard.SyncMapSize(_eraseMap);
    }

    /// <param name="co">The column, and the place in its queue.</param>
    /// <param name="name">NULL only takes away what is there.</param>
    public void SetPrePlaceElement(QCoordinate co, QElementName name)
    {
        RemovePrePlaceElement(co);
        if (name == QElementName.NULL || !_prePlacedItems.IsInMap(co.x, co.y)) return;
        var piece = new QEraseElement(name, QCellShape.CENTER);
        if (piece.width * piece.height > 1) return;     // a wide piece can't fall
        piece.SetCoordinate(new(co.x, co.y + _editHeight));
        _eraseMapBoard.ShowPiece(piece);
        _prePlacedItems.Set(co.x, co.y, piece);
    }

    public void RemovePrePlaceElement(QCoordinate co)
    {
        Hide(_prePlacedItems.Get(co.x, co.y));
        _prePlacedItems.Set(co.x, co.y, null);
    }

    static void Hide(QEraseElement? piece)
    {
        if (piece?.view is not QEraseElementView view) return;
        view.Release();
        piece.view = null;
    }

    // ---- generators, collection cells and wormholes

    public void SetDrop(QCoordinate co, int index, CreatorType type)
    {
        _eraseMap.SetDrop(co, index, type);
        _eraseMapBoard.SetDrop(co, index, type);
    }

    public void RemoveDrop(QCoordinate co) => SetDrop(co, QEditorEraseMap.QEditorCellExtraInfo.NoDrop, CreatorType.Default);
    public void SetCollectionDrop(QCoordinate co) => MarkCollectionDrop(co, true);
    public void RemoveCollectionDrop(QCoordinate co) => MarkCollectionDrop(co, false);
    public void SetCollectPoint(QCoordinate co) => MarkCollectPoint(co, true);
    public void RemoveCollectPoint(QCoordinate co) => MarkCollectPoint(co, false);

    void MarkCollectionDrop(QCoordinate co, bool value)
    {
        _eraseMap.SetCollectionDrop(co, value);
        _eraseMapBoard.SetCollectionDrop(co, value);
    }

    void MarkCollectPoint(QCoordinate co, bool value)
    {
        _eraseMap.SetCollectPoint(co, value);
        _eraseMapBoard.SetCollectPoint(co, value);
    }

    /// <summary>Only draws an end; the pairs are kept by the screen.</summary>
    public void AddWormHole(QCoordinate co, bool isHead, int index)
    {
        if (!co.IsInBox(GridWidth, GridHeight)) return;
        QEraseGroundView ground = _eraseMapBoard.currentMapGrid.groundView;
        ground.AddWormHole(co.x, co.y, isHead);
        ground.SetWormHoleColor(co.x, co.y, index);
    }

    public void RemoveWormHole(QCoordinate co)
    {
        if (co.IsInBox(GridWidth, GridHeight)) _eraseMapBoard.currentMapGrid.groundView.RemoveWormHole(co.x, co.y);
    }

    // ---- weights

    public void SetItemBoosterType(QCoordinate co, int type)
    {
        _itemBoosters.Set(co.x, co.y, type);
        _eraseMapBoard.SetItemBoosterType(co, type);
    }

    public void SetCellWeightType(QCoordinate co, int type)
    {
        _cellWeights.Set(co.x, co.y, type);
        _eraseMapBoard.SetCellWeightType(co, type);
    }

    public void SetCollectionWeightType(QCoordinate co, int type)
    {
        _collectionWeights.Set(co.x, co.y, type);
        _eraseMapBoard.SetCollectionWeightType(co, type);
    }

    public void SetItemBoosterDisplay(bool value) => _eraseMapBoard.SetItemBoosterDisplay(value);
    public void SetCellWeightDisplay(bool value) => _eraseMapBoard.SetCellWeightDisplay(value);
    public void SetCollectionWeightDisplay(bool value) => _eraseMapBoard.SetCollectionWeightDisplay(value);
}
