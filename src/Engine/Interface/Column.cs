namespace FernWick.Engine;

/// <summary>Children one below the other, from the top.</summary>
public sealed class Column : Layout
{
    protected override Vector2 Measure()
    {
        Vector2 all = new(0, Gap * Math.Max(Items.Count - 1, 0));
        for (int i = 0; i < Items.Count; i++)
        {
            Vector2 size = SizeOf(Items[i]);
            all = new(MathF.Max(all.X, size.X), all.Y + size.Y);
        }
        return all;
    }

    protected override void SetOut(Vector2 start, Vector2 content)
    {
        float y = start.Y;
        for (int i = 0; i < Items.Count; i++)
        {
            Vector2 size = SizeOf(Items[i]);
            float spare = content.X - size.X;
            Put(Items[i], new(start.X + Align switch { TextAlign.Left => 0, TextAlign.Right => spare, _ => spare / 2 }, y));
            y += size.Y + Gap;
        }
    }
}
