namespace BoardArt.IconSets;

/// <summary>The chests of three ranks: closed, ready to be opened, open and empty.</summary>
public sealed class Chests : IIconSet
{
    public const float Wide = 100;

    public static readonly Chest Wooden =
        new(Tint.Of("#E59A50", "#B05E28", "#985050"), Tint.Of("#DCE4F4", "#8C9AC0", "#6870A8"), Tint.Walnut);
    public static readonly Chest Fine = new(Tint.Of("#3CC4E8", "#1868C8", "#4050B0"), Tint.Gold, Tint.Blue.Darker(), Tint.Green);
    public static readonly Chest Royal = new(Tint.Of("#D055E8", "#7A22B8", "#7040A0"), Tint.Gold, Tint.Red, Tint.Red, IsRoyal: true);

    private static readonly SKColor Light = SKColor.Parse("#FFE680");

    public IEnumerable<Icon> All() => new[] { Wooden, Fine, Royal }.SelectMany((chest, i) => States(chest, i + 1));

    /// <summary>Rays of light from the middle, which fade before the picture's edge.</summary>
    public static void Rays(SKCanvas c)
    {
        c.Glow(new(128, 122), 122, Light.At(0.9f), 0.4f);
        using var fade = SKShader.CreateRadialGradient(new(128, 128), 128, [Light, Light, Light.At(0)], [0, 0.6f, 1],
            SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = fade, IsAntialias = true };
        for (var turn = 0; turn < 360; turn += 30)
            c.Put(ray => ray.DrawPath(Polygon(0, 128, 128, 114, 0, 142, 0), paint), 128, 128, 1, turn);
    }

    public static void Sparkles(SKCanvas c)
    {
        c.Sparkle(40, 64, 17);
        c.Sparkle(216, 44, 12);
        c.Sparkle(226, 178, 14);
        c.Sparkle(24, 150, 9);
    }

    /// <summary>Fills a chest's opening with a mound; the function gives the drawing for each place in it.</summary>
    public static void Mound(SKCanvas c, Func<int, Action<SKCanvas>> thing, float scale)
    {
        var chance = new Random(5);
        var count = 0;
        for (var back = 0.85f; back > 0.1f; back -= 0.17f)
        {
            for (var across = 0.12f; across < 0.95f; across += 0.152f)
            {
                var at = Chest.Opening(across, back);
                var rise = 44 * MathF.Sin(across * MathF.PI) * (back - 0.1f) + chance.Next(6);
                c.Put(thing(count++), at.X + chance.Next(-4, 5), at.Y - rise, scale, chance.Next(-35, 36));
            }
        }
    }

    private static IEnumerable<Icon> States(Chest chest, int rank) =>
    [
        new($"chest_{rank}_closed", c => chest.Draw(c), Icon.Large) { Fill = 0.9f },
        new($"chest_{rank}_ready", c => chest.Draw(c, 15, LightWithin), Icon.Large) { Fill = 0.86f, HasHalo = true, Front = Sparkles },
        new($"chest_{rank}_open", c =>
            chest.Draw(c, Wide, inside => Treasure(inside, rank)), Icon.Large) { Behind = Rays, Front = Sparkles },
        new($"chest_{rank}_empty", c => chest.Draw(c, Wide), Icon.Large),
    ];

    private static void LightWithin(SKCanvas c)
    {
        SKPoint left = Chest.Opening(0.01f, 0), right = Chest.Opening(1, 0), hinge = Chest.Opening(1, 0.95f), up = new(0, -29);
        c.Fill(Shapes.Polygon(0, left, right, hinge, right + up, left + up), SKColors.White, SKColor.Parse("#FFF3A0"));
        for (var across = 0.12f; across < 1; across += 0.16f)
        {
            var at = Chest.Opening(across, 0.12f);
            c.Put(Heaps.TiltedCoin, at.X, at.Y, 0.13f, across * 190 % 50 - 25);
        }
    }

    private static void Treasure(SKCanvas c, int rank)
    {
        using var onLid = new SKPaint { BlendMode = SKBlendMode.SrcATop };
        c.SaveLayer(onLid);
        c.Glow(Chest.Opening(0.5f, 1), 92, Light, 0.3f);
        c.Restore();
        Mound(c, i => (rank, i % 7) switch
        {
            ( > 1, 2) => Currencies.Gem,
            (3, 4) => gem => Currencies.Gem(gem, Currencies.Ruby),
            (_, 0) => Currencies.Coin,
            _ => Heaps.TiltedCoin,
        }, 0.16f);
    }
}
