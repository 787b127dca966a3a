namespace FernWick.Engine;

/// <summary>Children in lines of equal cells, each as large as the largest child.</summary>
public sealed class Grid : Layout
{
    Vector2 _cell;

    /// <summary>How many stand side by side; 0 fills the node's width.</summary>
    public int Columns { get; set; }

    /// <summary>Between the lines; by default the same as between the columns.</summary>
    public float? LineGap { get; set; }

    /// <summary>Whether a last line that isn't full stands in the middle. Otherwise it keeps to the columns.</summary>
    public bool CentresLastLine { get; set; }

    float Between => LineGap ?? Gap;

    int Across
    {
        get
        {
            int fitting = Columns > 0 ? Columns : (int)((Node.Size.X - Padding.Horizontal + Gap + 0.01f) / MathF.Max(_cell.X + Gap, 1));
            return Math.Clamp(fitting, 1, Math.Max(Items.Count, 1));
        }
    }

    protected override Vector2 Measure()
    {
        _cell = Vector2.Zero;
        for (int i = 0; i < Items.Count; i++) _cell = Vector2.Max(_cell, SizeOf(Items[i]));
        if (Items.Count == 0) return Vector2.Zero;
        int lines = (Items.Count + Across - 1) / Across;
        return new(Across * (_cell.X + Gap) - Gap, lines * (_cell.Y + Between) - Between);
    }

    protected override void SetOut(Vector2 start, Vector2 content)
    {
        int across = Across;
        for (int i = 0; i < Items.Count; i++)
        {
            int line = i / across, emptyCells = Math.Max((line + 1) * across - Items.Count, 0);
            float column = i % across + (CentresLastLine ? emptyCells / 2f : 0);
            Vector2 corner = start + new Vector2(column * (_cell.X + Gap), line * (_cell.Y + Between));
            Put(Items[i], corner + (_cell - SizeOf(Items[i])) / 2);
        }
    }
}
