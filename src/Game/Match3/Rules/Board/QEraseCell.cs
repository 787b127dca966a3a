namespace QMatch3;

/// <summary>
/// One place of the board: pieces stacked in layers, and what they mean for the place as a whole, kept up to date
/// whenever a piece comes or goes.
/// </summary>
public sealed class QEraseCell
{
    const int Layers = (int)QElementLayer.COUNT;
    const int ObjectsAndCovers = 0b0111_1110;   // CIRRUS to OBJECT
    const int AboveSand = 0b0111_1111;

    // The CENTER pieces come first, so that their layers are the bits of _centers.
    readonly QEraseElement?[] _elements = new QEraseElement?[Layers * (int)QCellShape.COUNT];
    readonly QEraseElement _empty;
    readonly QCoordinate _coordinate;
    int _centers;
    int _blockCount;
    bool _hasJam;
    bool _canGenJam;
    bool _canDrop;
    bool _canSwap;
    bool _canShuffle;
    bool _exploreBlock;
    bool _isFrozen;
    bool _hideObject;

    public QEraseCell(int x, int y)
    {
        _coordinate = new QCoordinate(x, y);
        _empty = new QEraseElement(QElementName.EMPTY, QCellShape.CENTER);
        _empty.SetCoordinate(_coordinate);
        UpdateState();
    }

    /// <summary>How many running operations hold the cell.</summary>
    public int BlockCount { get => _blockCount; set => _blockCount = value; }
    public bool IsBlocked => _blockCount > 0;

    /// <summary>Drop turns that the cell still waits before it can be fed.</summary>
    public int DropDelay { get; set; }

    /// <summary>Jam has been laid here. It never goes away.</summary>
    public bool hasJam => _hasJam;
    public bool canGenJam => _canGenJam;
    public bool canDrop => _canDrop;
    public bool canSwap => _canSwap;
    public bool canShuffle => _canShuffle;
    public bool exploreBlock => _exploreBlock;
    public bool isFrozen => _isFrozen;
    public bool hideObject => _hideObject;
    public QCoordinate coordinate => _coordinate;

    /// <summary>Nothing lies here from CIRRUS down to OBJECT.</summary>
    internal bool IsVacant => (_centers & ObjectsAndCovers) == 0;

    /// <summary>The board that is notified when the cell becomes vacant or stops letting things fall.</summary>
    internal QEraseMapBase? Board { get; init; }

    public void Set(QElementLayer layer, QEraseElement piece)
    {
        bool wasVacant = IsVacant, couldDrop = _canDrop;
        piece.isInCell = true;
        _elements[Slot(layer, piece.shape)] = piece;
        if (piece.shape == QCellShape.CENTER) _centers |= 1 << (int)layer;
        if (piece.name == QElementName.JAM) _hasJam = true;
        if (layer <= QElementLayer.OBJECT)
        {
            _isFrozen |= piece.forzen;
            _hideObject |= piece.hide_object;
            _canDrop &= piece.canDrop;
            _canSwap &= piece.canSwap;
            _canShuffle &= piece.canShuffle;
        }
        UpdateTop();
        if (Board == null) return;
        Board.Meet(piece.group);
        Board.CellChanged(wasVacant, IsVacant, couldDrop != _canDrop);
    }

    public QEraseElement? Get(QElementLayer layer, QCellShape shape) => _elements[Slot(layer, shape)];

    public QEraseElement GetOrEmpty(QElementLayer layer, QCellShape shape) => _elements[Slot(layer, shape)] ?? _empty;

    public QEraseElement? Remove(QElementLayer layer, QCellShape shape)
    {
        int slot = Slot(layer, shape);
        QEraseElement? piece = _elements[slot];
        if (piece == null) return null;
        bool wasVacant = IsVacant, couldDrop = _canDrop;
        piece.isInCell = false;
        _elements[slot] = null;
        if (shape == QCellShape.CENTER) _centers &= ~(1 << (int)layer);
        UpdateState();
        Board?.CellChanged(wasVacant, IsVacant, couldDrop != _canDrop);
        return piece;
    }

    /// <summary>The uppermost CENTER piece from CIRRUS down to <paramref name="endLayer"/>.</summary>
    public QEraseElement? GetTopElement(QElementLayer endLayer)
    {
        int found = _centers & ((2 << (int)endLayer) - 2);
        return found == 0 ? null : _elements[BitOperations.TrailingZeroCount(found)];
    }

    /// <summary>
    /// The uppermost piece whose fall is still to be shown. What has come over a falling piece meanwhile has no fall of its own.
    /// </summary>
    public QEraseElement? FirstToFall()
    {
        for (int left = _centers & ObjectsAndCovers; left != 0; left &= left - 1)
            if (_elements[BitOperations.TrailingZeroCount(left)] is { dropInfo.hasMove: true } piece) return piece;
        return null;
    }

    public bool HasNormalElement() => _elements[(int)QElementLayer.OBJECT]?.group == QElementGroup.NORMAL;

    public bool HasSpreadBlcokElement()
    {
        for (int left = _centers & ~1; left != 0; left &= left - 1)
            if (_elements[BitOperations.TrailingZeroCount(left)]!.SpreadBlock) return true;
        return false;
    }

    /// <summary>The piece that takes this message here, if any.</summary>
    public QEraseElement? MsgTarget(string msg, QCellShape shape)
    {
        for (int slot = Slot(QElementLayer.NULL, shape), end = slot + Layers; slot < end; slot++)
        {
            if (_elements[slot] is not { } piece) continue;
            QEraseMsgHandleType type = QMsgUtil.MsgHandleType(piece, msg);
            if (type == QEraseMsgHandleType.DEAL) return piece;
            if (type == QEraseMsgHandleType.IGNORE) return null;
        }
        return QMsgUtil.MsgHandleType(_empty, msg) == QEraseMsgHandleType.DEAL ? _empty : null;
    }

    static int Slot(QElementLayer layer, QCellShape shape) => (int)layer + (int)shape * Layers;

    void UpdateState()
    {
        UpdateTop();
        _isFrozen = _hideObject = false;
        _canDrop = _canSwap = _canShuffle = true;
        for (int left = _centers; left != 0; left &= left - 1)
        {
            int layer = BitOperations.TrailingZeroCount(left);
            QEraseElement piece = _elements[layer]!;
            _isFrozen |= piece.forzen;
            _hideObject |= piece.hide_object;
            if ((AboveSand >> layer & 1) == 0) continue;
            _canDrop &= piece.canDrop;
            _canSwap &= piece.canSwap;
            _canShuffle &= piece.canShuffle;
        }
    }

    void UpdateTop()
    {
        int left = _centers & ObjectsAndCovers;
        _canGenJam = left == 0 || TakesJam(_elements[BitOperations.TrailingZeroCount(left)]!.group);
        _exploreBlock = false;
        for (; left != 0; left &= left - 1)
        {
            int block = _elements[BitOperations.TrailingZeroCount(left)]!.exploreBlock;
            _exploreBlock = block == 2;
            if (block is 0 or 2) return;
        }
    }

    static bool TakesJam(QElementGroup group) => group is QElementGroup.NORMAL or QElementGroup.BUBBLE
        or QElementGroup.LINE_H or QElementGroup.LINE_V or QElementGroup.BOMB
        or QElementGroup.COLOR_ERASE or QElementGroup.SQUARE_ERASE;
}
