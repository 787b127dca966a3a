namespace CastArt.People;

/// <summary>Bo the builder, who measures in sandwiches: hard hat, bright vest, and his ruler half eaten.</summary>
public sealed class Bo() : Person("builder",
    Mood.Talk with { Lips = Lips.Laugh, Squint = 0.3f, Left = new(-4, 0), Right = new(0, 2) },
    Mood.Unsure with { IsWinking = true, Reach = 60 }, Mood.Proud, Mood.Guilty)
{
    static readonly SKColor Dark = Hex("#54342A"), Helmet = Hex("#FFCB30"), Shirt = Hex("#4A78B8"), Vest = Hex("#FF8A3C");

    public override SKColor Ground => Hex("#B4E2B0");
    protected override SKColor Skin => Hex("#E2A678");
    protected override Eyes Eyes => new(Hex("#8A5A30"), Dark) { Size = 0.88f, Apart = 56, BrowWidth = 17 };
    protected override string Jaw => "C 150 130 104 170 14 170 C -76 170 -138 132 -125 48";
    protected override float NoseSize => 1.45f;
    protected override float NeckWidth => 52;
    protected override float ShoulderWidth => 1.2f;

    public override void DrawGesture(SKCanvas canvas, Mood mood) =>
        new Arm(Skin, Shirt, Shirt.Pale()).Hold(canvas, mood, 8, () => canvas.At(8, -66, () => DrawSandwich(canvas, mood)));

    static void DrawSandwich(SKCanvas canvas, Mood mood)
    {
        SKPath slice = Svg("M -56 50 V -26 C -80 -50 -56 -80 0 -80 C 56 -80 80 -50 56 -26 V 50 Z");
        SKPath bite = Union(Disc(-58, -70, 22), Disc(-34, -82, 20), Disc(-72, -46, 18));
        if (mood.Name == Mood.Guilty.Name) bite = Union(bite, Disc(-6, -76, 24), Disc(-30, -50, 26), Disc(22, -84, 20), Disc(-58, -18, 20));
        SKColor crust = Hex("#D88E44");
        canvas.Form(slice.Op(bite, SKPathOp.Difference).Moved(20, 8), crust, Painting.Fur);
        canvas.Form(Union(Along("M 30 -74 C 80 -70 76 -40 68 -20 V 40", 7).Select(at => Disc(at.X - 4, at.Y + 4, 14))), Hex("#7CC850"),
            Clay.Soft, lift: 2);
        canvas.Form(Oval(48, 4, 20, 32), Hex("#F0584C"), Clay.Enamel, lift: 2);
        canvas.Form(slice.Op(bite, SKPathOp.Difference), Hex("#FFEDC4"), Painting.Fur with { Round = 12 }, coat =>
            coat.Line(slice, crust, 14), 3);
    }

    protected override void DrawClothes(SKCanvas canvas)
    {
        DrawTop(canvas, Shirt, 236);
        canvas.Form(Rope("M -62 182 C -44 246 52 246 70 182", 13), Shirt.Pale(), Painting.Cloth, lift: 3);
        canvas.Mirrored(Chest, () => canvas.Form(Svg("M 78 184 L 142 202 C 130 270 136 340 150 430 H 22 V 330 "
            + "C 56 290 76 240 78 184 Z"), Vest,
            Painting.Cloth with { Round = 34 }, coat =>
            {
                coat.Fill(Rope("M 110 180 Q 104 270 84 340 M 0 346 H 170", 24), Hex("#FFE96A"));
                coat.Fill(Rope("M 110 180 Q 104 270 84 340 M 0 346 H 170", 12), Hex("#F2F4F8"));
            }));
    }

    protected override void DrawComplexion(SKCanvas canvas) => canvas.Within(Head, () =>
    {
        canvas.Blurred(Svg("M -140 40 Q -100 100 -50 86 Q 14 60 80 86 Q 120 96 146 40 V 200 H -140 Z"), Hex("#6A4A50").At(0.24f), 5);
        canvas.Fill(Stroke("M 16 150 V 164", 3.5f), Skin.Dark(0.6f));
    });

    protected override void DrawHair(SKCanvas canvas) =>
        canvas.Mirrored(2, () => canvas.Lock(Svg("M 100 -90 H 140 C 142 -30 136 10 128 40 L 116 36 C 118 -10 112 -50 100 -90 Z"), Dark));

    protected override void DrawHeadwear(SKCanvas canvas)
    {
        Clay plastic = Clay.Enamel with { Round = 70, Gloss = 0.45f, Sharp = 24, Deep = Hex("#D0683C") };
        canvas.Form(Svg("M -146 -84 C -150 -180 -84 -224 4 -224 C 92 -224 154 -180 150 -84 Z"), Helmet, plastic);
        canvas.Form(Box(-16, -236, 40, -100, 22), Helmet.Pale(0.12f), plastic with { Round = 14 }, lift: 4);
        canvas.Form(Svg("M -164 -70 C -160 -100 -80 -124 10 -124 C 100 -124 168 -100 172 -70 C 166 -56 110 -86 10 -86 "
            + "C -90 -86 -156 -56 -164 -70 Z"),
            Helmet, plastic with { Round = 16 }, lift: 11);
    }
}
