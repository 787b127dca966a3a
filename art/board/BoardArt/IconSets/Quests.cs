namespace BoardArt.IconSets;

/// <summary>What daily quests pay in.</summary>
public sealed class Quests : IIconSet
{
    public IEnumerable<Icon> All() => [new("quest_points", Clover)];

    private static void Clover(SKCanvas c)
    {
        c.Part(Shapes.Thick(Shape("M128 128Q130 196 152 226"), 15), Tint.Green.Darker(), 8);
        for (var turn = 45; turn < 360; turn += 90)
            c.Put(Leaf, 128, 118, 1, turn);
        c.Part(Disc(128, 118, 13), Tint.Gold, 12, 1);
    }

    private static void Leaf(SKCanvas c) => c.Part(HeartShape(128, 70, 50), Tint.Green, 34, 1);
}
