/*
 * Draws an avatar with a single mood, a smile, by giving Person its colours and painting hair,
 * clothes and hat as short runs of shapes, where later ones cover earlier ones.
 */
namespace CastArt.People;

/// <summary>The third name by the doorbell: a woolly hat, and a face that could be anybody's. Only an avatar.</summary>
public sealed class Player() : Person("player", Mood.Smile)
{
    static readonly SKColor Hair = Hex("#7A4A30"), Wool = Hex("#F2786B"), Jumper = Hex("#FFC850");

    public override bool HasPortraits => false;
    public override SKColor Ground => Hex("#9ADCD0");
    protected override SKColor Skin => Hex("#F2BE94");
    protected override Eyes Eyes => new(Hex("#A06A30"), Hair.Dark(0.2f)) { Size = 1.06f };

    protected override void DrawBackHair(SKCanvas canvas) =>
        canvas.Lock(Svg("M -136 -80 C -170 0 -150 60 -164 110 Q -130 116 -110 104 Q -100 126 -70 132 H 76 Q 106 126 116 104 "
            + "Q 136 116 168 110 C 154 60 174 0 140 -80 Z"), Hair.Dark(0.2f));

    protected override void DrawClothes(SKCanvas canvas)
    {
        DrawTop(canvas, Jumper);
        canvas.Form(Rope("M -46 180 C -30 226 38 226 54 180", 20), Jumper.Pale(0.2f), Painting.Cloth, lift: 3);
    }

    protected override void DrawHair(SKCanvas canvas) =>
        canvas.Lock(Svg("M -126 24 C -170 -150 170 -150 132 24 Q 122 -20 104 -56 Q 70 -56 48 -80 Q 20 -52 -24 -54 L -14 -76 "
            + "Q -56 -50 -102 -50 Q -118 -20 -126 24 Z"), Hair);

    protected override void DrawHeadwear(SKCanvas canvas)
    {
        void Ribs(SKCanvas coat)
        {
            // Thirteen ribs, from x -140 to 148. Each pass builds a fresh line before moving it,
            // so the offsets don't add up.
            for (int x = -140; x < 150; x += 24) coat.Blurred(Rope("M 0 -230 V -40", 5).Moved(x, 0), Wool.Dark(0.3f).At(0.5f), 1.5f);
        }
        canvas.Form(Svg("M -138 -100 C -136 -180 -80 -212 2 -212 C 84 -212 140 -180 142 -100 Z"), Wool, Painting.Cloth);
        // The brim follows the crown to hide its straight lower edge at y -100: mid-curve the band
        // is centred on -116 and 52 wide, covering about -142 to -90. Only this form gets the
        // ribs.
        canvas.Form(Rope("M -124 -82 Q 2 -150 128 -82", 52), Wool.Pale(0.14f), Painting.Cloth with { Round = 24 }, Ribs);
    }
}
