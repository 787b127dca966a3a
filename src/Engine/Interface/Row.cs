/*
 * Lays the items out along the x axis with Gap between neighbours. Measure adds up the widths and
 * takes the greatest height, SetOut walks a running x and places each item vertically by Place,
 * and Squeeze takes excess width out of shrinkable labels.
 */
namespace FernWick.Engine;

/// <summary>Children side by side, from left to right.</summary>
public sealed class Row : Layout
{
    protected override void Squeeze(float excess)
    {
        for (int i = 0; i < Items.Count && excess > 0; i++)
        {
            if (Items[i].Get<Label>() is not { Shrink: true }) continue;
            // An earlier label gives up all it can before the next is touched: excess 50 turns
            // widths 30 and 80 into 1 and 59.
            float width = MathF.Max(Items[i].Size.X - excess, 1);
            excess -= Items[i].Size.X - width;
            Items[i].Size = Items[i].Size with { X = width };
        }
    }

    protected override Vector2 Measure()
    {
        Vector2 all = new(Gap * Math.Max(Items.Count - 1, 0), 0);
        for (int i = 0; i < Items.Count; i++)
        {
            Vector2 size = SizeOf(Items[i]);
            all = new(all.X + size.X, MathF.Max(all.Y, size.Y));
        }
        return all;
    }

    protected override void SetOut(Vector2 start, Vector2 content)
    {
        float x = start.X;
        for (int i = 0; i < Items.Count; i++)
        {
            Vector2 size = SizeOf(Items[i]);
            float spare = content.Y - size.Y;
            Put(Items[i], new(x, start.Y + Place switch { TextPlace.Top => 0, TextPlace.Bottom => spare, _ => spare / 2 }));
            x += size.X + Gap;
        }
    }
}
