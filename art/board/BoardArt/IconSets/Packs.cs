namespace BoardArt.IconSets;

/// <summary>The packs of the shop: each shows its theme behind some of what it holds.</summary>
public sealed class Packs : IIconSet
{
    public IEnumerable<Icon> All() =>
    [
        Pack("home", c => c.Put(Features.House, 128, 100, 0.88f), Currencies.Heart, Rocket),
        Pack("party", Party, Boosters.ColourWheel, Boosters.Bomb),
        Pack("welcome", c => c.Put(gift => Presents.Gift(gift, Tint.Rose), 128, 102, 0.9f), Currencies.Heart, Boosters.Bomb),
        Pack("limited", c => c.Put(Signs.Stopwatch, 128, 98, 0.84f, -10), Boosters.ColourWheel, Rocket),
    ];

    private static Icon Pack(string name, Action<SKCanvas> theme, Action<SKCanvas> left, Action<SKCanvas> right) =>
        new($"pack_{name}", c =>
        {
            theme(c);
            c.Put(left, 38, 184, 0.38f, -14);
            c.Put(right, 218, 180, 0.44f, 6);
            c.Put(Heaps.Pinch, 128, 200, 0.7f);
        }, 384)
        { Behind = Chests.Rays, Front = Chests.Sparkles };

    private static void Rocket(SKCanvas c) => c.Put(Boosters.Rocket, 128, 128, 1.1f, -62);

    private static void Party(SKCanvas c)
    {
        foreach (var (x, y, turn, tint) in new[] { (54, 66, -20, Tint.Teal), (204, 62, 20, Tint.Red), (128, 36, 0, Tint.Gold) })
            c.Put(balloon => balloon.Part(Oval(128, 128, 38, 45).With(Polygon(3, 128, 164, 138, 182, 118, 182)), tint, 70, 0.9f), x, y, 1,
                turn);
        c.Put(Furnishings.Cake, 128, 122, 0.74f);
    }
}
