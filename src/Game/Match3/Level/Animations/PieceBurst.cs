namespace QMatch3;

/// <summary>An effect that takes its colour, and the kind of its bits, from the piece that it belongs to.</summary>
public sealed class PieceBurst : Component
{
    const int LongChain = 3, LongestChain = 7;
    const float GrowsInChain = 0.06f;

    /// <summary>The parts that are tinted in the piece's colour; the rest keep their own.</summary>
    public Graphic[] tinted = [];

    /// <summary>The debris of the piece.</summary>
    public Particles? bits;

    /// <summary>Shows only in a long chain of matches.</summary>
    public Node? more;

    /// <param name="combo">How many matches have followed each other: with each the burst gets larger.</param>
    public void Show(PieceLook look, int combo = 1)
    {
        foreach (Graphic graphic in tinted) graphic.Color = look.Glow;
        if (bits is not null) (bits.Color, bits.Picture) = (look.Color, World.Get<Pictures>().Get(look.BitsPath));
        more?.SetActive(combo >= LongChain);
        Node.Scale = new(1 + GrowsInChain * (Math.Clamp(combo, 1, LongestChain) - 1));
    }
}
