namespace QMatch3;

/// <summary>A grid of cells. Whatever is asked about a place without a cell is answered with null or false.</summary>
public class QEraseMapBase
{
    protected int _width;
    protected int _height;
    protected QEraseCell?[] _cells = [];                // row by row from the lowest
    protected List<QCoordinate> _airCells = [];

    /// <summary>Cells with nothing to fall in them. Holes don't count.</summary>
    protected int _vacantCells;

    /// <summary>A dirty flag: the paths on which pieces can fall have changed since it was last cleared.</summary>
    protected bool _haveWaysChanged;

    ulong _groupsMet;                                   // a bit for each group

    public int width => _width;
    public int height => _height;

    public virtual void InitMap(int w, int h)
    {
        _width = w;
        _height = h;
        _airCells = [];
        _cells = new QEraseCell?[w * h];
        _vacantCells = 0;
        for (int y = 0; y < h; y++)
            for (int x = 0; x < w; x++)
                AddCell(new QCoordinate(x, y));
    }

    public QEraseCell? GetCell(QCoordinate coordinate) => GetCell(coordinate.x, coordinate.y);

    public QEraseCell? GetCell(int x, int y) =>
        (uint)x < (uint)_width && (uint)y < (uint)_height ? _cells[x + y * _width] : null;

    public bool IsInside(QCoordinate coordinate) => GetCell(coordinate) != null;

    public bool IsInside(QCoordinate coordinate, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out QEraseCell? cell) =>
        (cell = GetCell(coordinate)) != null;

    public QEraseElement? GetElement(QCoordinate coordinate, QElementLayer layer, QCellShape shape) =>
        GetCell(coordinate)?.Get(layer, shape);

    /// <summary>The piece, or the placeholder of a cell whose slot is empty.</summary>
    public QEraseElement? GetElementOrEmpty(QCoordinate coordinate, QElementLayer layer, QCellShape shape) =>
        GetCell(coordinate)?.GetOrEmpty(layer, shape);

    public QEraseElement? GetElementCanBeLinked(QCoordinate coordinate, QElementLayer layer, QCellShape shape) =>
        GetCell(coordinate) is { isFrozen: false } cell ? cell.Get(layer, shape) : null;

    public bool IsObjectCanLink(QCoordinate coordinate) => GetCell(coordinate) is { isFrozen: false };

    /// <summary>Puts a piece into this one cell. A wide piece must be put into every cell that it covers.</summary>
    public void SetElement(QCoordinate coordinate, QEraseElement piece, bool setCoordinate)
    {
        if (GetCell(coordinate) is not { } cell) return;
        if (setCoordinate) piece.SetCoordinate(coordinate);
        cell.Set(piece.layer, piece);
    }

    /// <summary>Takes a piece out of every cell that it covers.</summary>
    public QEraseElement? RemoveElement(QCoordinate coordinate, QElementLayer layer, QCellShape shape)
    {
        if (GetElement(coordinate, layer, shape) is not { } piece) return null;
        foreach (QCoordinate covered in piece.GetCoordinates()) GetCell(covered)?.Remove(layer, shape);
        return piece;
    }

    public void RemoveCell(QCoordinate coordinate)
    {
        if (GetCell(coordinate) is not { } cell) return;
        _cells[coordinate.x + coordinate.y * _width] = null;
        if (cell.IsVacant) _vacantCells--;
        _haveWaysChanged = true;
    }

    public void AddCell(QCoordinate coordinate)
    {
        if (!coordinate.IsInBox(_width, _height) || IsInside(coordinate)) return;
        _cells[coordinate.x + coordinate.y * _width] = new QEraseCell(coordinate.x, coordinate.y) { Board = this };
        _vacantCells++;
        _haveWaysChanged = true;
    }

    public bool IsAirCell(QCoordinate coordinate) => _airCells.Contains(coordinate);

    /// <summary>Pieces of this group are or were on the board. Spares the search for what was never there.</summary>
    internal bool HasMet(QElementGroup group) => (_groupsMet >> (int)group & 1) != 0;

    internal void Meet(QElementGroup group) => _groupsMet |= 1UL << (int)group;

    internal void CellChanged(bool wasVacant, bool isVacant, bool hasWayChanged)
    {
        if (wasVacant != isVacant) _vacantCells += isVacant ? 1 : -1;
        _haveWaysChanged |= hasWayChanged;
    }
}
