namespace FernWick.Engine;

/// <summary>A coarse depth buffer over the view: for each of its cells, the depth of the last batch that draws there.</summary>
sealed class Coverage
{
    const int Columns = 256, Rows = 144;

    /// <summary>A rectangle of cells; the last column and row belong to it.</summary>
    public readonly record struct Area(int Left, int Bottom, int Right, int Top);

    readonly ushort[] _depths = new ushort[Columns * Rows];
    Vector2 _origin, _cellsInUnit;

    public void Clear(Rect view)
    {
        Array.Clear(_depths);
        _origin = new(view.X, view.Y);
        _cellsInUnit = new Vector2(Columns, Rows) / Vector2.Max(view.Size, Vector2.One);
    }

    /// <summary>What lies outside the view counts as lying on its edge.</summary>
    public Area AreaOf(Vector2 min, Vector2 max)
    {
        (min, max) = ((min - _origin) * _cellsInUnit, (max - _origin) * _cellsInUnit);
        return new(Cell(min.X, Columns), Cell(min.Y, Rows), Cell(max.X, Columns), Cell(max.Y, Rows));
    }

    static int Cell(float place, int count) => Math.Clamp((int)place, 0, count - 1);

    /// <summary>The greatest depth in the area; 0 where nothing is drawn.</summary>
    public int DepthOf(Area area)
    {
        ushort last = 0;
        for (int row = area.Bottom; row <= area.Top; row++)
        {
            ReadOnlySpan<ushort> cells = RowOf(area, row);
            for (int later; (later = cells.IndexOfAnyExceptInRange((ushort)0, last)) >= 0; cells = cells[later..]) last = cells[later];
        }
        return last;
    }

    /// <param name="depth">No less than the area has.</param>
    public void Cover(Area area, ushort depth)
    {
        for (int row = area.Bottom; row <= area.Top; row++) RowOf(area, row).Fill(depth);
    }

    /// <summary>Covers only the cells that have less than this depth. Slower than <see cref="Cover"/>, which sets them all.</summary>
    public void Raise(Area area, ushort depth)
    {
        for (int row = area.Bottom; row <= area.Top; row++)
            foreach (ref ushort cell in RowOf(area, row)) cell = Math.Max(cell, depth);
    }

    Span<ushort> RowOf(Area area, int row) => _depths.AsSpan(row * Columns + area.Left, area.Right - area.Left + 1);
}
