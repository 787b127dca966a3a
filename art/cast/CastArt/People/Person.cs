namespace CastArt.People;

/// <summary>What all people share: skull, neck, shoulders and the places of the features. Hair, clothes and hats tell them apart.</summary>
public abstract class Person(string name, params Mood[] moods) : Figure(name, moods)
{
    /// <summary>The face's middle lies right of the skull's, and the chest's likewise.</summary>
    protected const float Middle = 13, Chest = 4;

    protected const string SoftJaw = "C 130 104 72 147 16 149 C -44 149 -114 112 -125 48";
    protected const string RoundJaw = "C 138 116 80 150 12 150 C -56 150 -124 118 -125 48";
    protected const string SquareJaw = "C 134 122 92 158 14 158 C -66 158 -120 124 -125 48";

    /// <summary>The upper arm of a waving person belongs to the torso, so that the sleeve is of one piece with the shoulder.</summary>
    bool _isWaving;

    /// <summary>The arm of somebody who holds nothing: it goes with the mood.</summary>
    protected virtual Arm? FreeArm => null;

    protected abstract SKColor Skin { get; }
    protected abstract Eyes Eyes { get; }
    protected virtual string Jaw => SoftJaw;
    protected virtual SKColor? Lipstick => null;
    protected virtual float NoseSize => 1;
    protected virtual float NeckWidth => 36;
    protected virtual float ShoulderWidth => 1;

    protected SKPath Head => Svg($"M -128 -40 C -130 -120 -75 -165 2 -165 C 80 -165 133 -120 131 -40 C 130 -10 137 20 134 48 {Jaw} Z");

    protected SKPath Torso
    {
        get
        {
            SKPath torso = Svg(_isWaving
                ? "M -44 172 C -70 194 -120 196 -142 228 C -164 260 -172 340 -176 420 L 124 420 L 116 240 C 114 200 70 194 44 172 Z"
                : "M -44 172 C -70 194 -120 196 -142 228 C -164 260 -172 340 -176 420 L 176 420 "
                    + "C 172 340 164 260 142 228 C 120 196 70 194 44 172 Z");
            torso.Transform(SKMatrix.CreateScaleTranslation(ShoulderWidth, 1, Chest, 0));
            return _isWaving ? Union(torso, Arm.RaisedTo(Shoulder)) : torso;
        }
    }

    SKPoint Shoulder => new(Chest + 100 * ShoulderWidth, 246);

    public sealed override void Draw(SKCanvas canvas, Mood mood)
    {
        _isWaving = FreeArm is not null && mood.Name == Mood.Happy.Name;
        Tilted(canvas, mood, () => DrawBackHair(canvas));
        DrawClothes(canvas);
        Tilted(canvas, mood, () =>
        {
            DrawEars(canvas);
            DrawFace(canvas, mood);
            DrawHair(canvas);
            Eyes.DrawBrows(canvas, new(Middle, 14), mood);
            DrawHeadwear(canvas);
        });
    }

    public override void DrawGesture(SKCanvas canvas, Mood mood)
    {
        if (FreeArm is not { } arm) return;
        if (mood.Name == Mood.Happy.Name) arm.Wave(canvas);
        if (mood.Name == Mood.Proud.Name) arm.ThumbUp(canvas);
        if (mood.Name == Mood.Unsure.Name) arm.Point(canvas, 70, 272, -18);
        if (mood.Name == Mood.Worried.Name) arm.Fret(canvas);
    }

    protected virtual void DrawBackHair(SKCanvas canvas)
    {
    }

    protected abstract void DrawClothes(SKCanvas canvas);

    /// <summary>Freckles, wrinkles or a beard, below the features.</summary>
    protected virtual void DrawComplexion(SKCanvas canvas)
    {
    }

    protected virtual void DrawMoustache(SKCanvas canvas, Mood mood)
    {
    }

    protected abstract void DrawHair(SKCanvas canvas);

    /// <summary>Hats, glasses and earrings, in front of everything.</summary>
    protected virtual void DrawHeadwear(SKCanvas canvas)
    {
    }

    /// <summary>A top with the creases of its sleeves, and the neck, bare down to <paramref name="neckline"/>.</summary>
    protected void DrawTop(SKCanvas canvas, SKColor color, float neckline = 222, Action<SKCanvas>? pattern = null)
    {
        canvas.Form(Torso, color, Painting.Cloth, coat =>
        {
            pattern?.Invoke(coat);
            coat.Mirrored(Chest, () => coat.At(116 * ShoulderWidth, 0, () =>
            {
                coat.Blurred(Stroke("M -2 280 Q 6 340 2 440", 18, 0.7f), color.Dark(0.6f).At(0.4f), 5);
                coat.Fill(Stroke("M -4 286 Q 4 340 0 440", 4.5f, 0.7f), color.Dark(0.65f));
            }));
        });
        float half = NeckWidth, wide = half + 14, low = neckline + 10;
        SKPath neck = Svg(FormattableString.Invariant(
            $"M {-half} 100 V 150 Q {-half} 174 {-wide} 180 C {-half} {low} {half} {low} {wide} 180 Q {half} 174 {half} 150 V 100 Z"));
        canvas.Form(neck.Moved(Chest, 0), Skin.Dark(0.06f), Painting.Skin with { Round = 30, Height = 0.4f }, lift: 0);
    }

    /// <summary>Round curls along a line, each overlapping the one before.</summary>
    protected static void DrawCurls(SKCanvas canvas, string line, int count, float radius, SKColor color)
    {
        SKPoint[] places = [.. Along(line, count)];
        float Radius(int i) => radius * (1 + 0.13f * MathF.Sin(i * 2.4f));
        SKPath curls = Union(places.Select((at, i) => Disc(at.X, at.Y, Radius(i))));
        canvas.Form(curls, color, Painting.Hair with { Round = radius }, coat =>
        {
            foreach (var (i, at) in places.Index())
                coat.At(at.X, at.Y, () =>
                {
                    coat.Blurred(Stroke("M -18 0 C -18 -18 4 -24 14 -12", 8), color.Shine().At(0.7f), 2);
                    coat.Fill(Stroke("M -14 14 C 2 26 24 12 17 -4", 4), color.Dark(0.55f).At(0.7f));
                }, degrees: 24 * MathF.Sin(i * 1.7f), scale: Radius(i) / 32);
        }, lift: 5);
    }

    /// <summary>The two fronts of a cardigan or a waistcoat, which meet in a V.</summary>
    protected void DrawOpenFronts(SKCanvas canvas, SKColor color, float outer)
    {
        const string Hem = "M 56 160 C 54 240 30 290 -2 330 V 440";
        SKPath front = Svg(FormattableString.Invariant($"{Hem} H {outer + 10} Q {outer - 14} 300 {outer} 160 Z"))
            .Op(Torso.Moved(-Chest, 0), SKPathOp.Intersect);
        canvas.Mirrored(Chest, () =>
            canvas.Form(front, color, Painting.Cloth with { Round = 40 }, coat => coat.Fill(Rope(Hem, 26), color.Dark(0.14f)), lift: 4));
    }

    protected static void DrawNeckerchief(SKCanvas canvas, SKColor color)
    {
        Clay silk = Painting.Cloth with { Round = 16 };
        canvas.Form(Svg("M -42 164 Q 4 196 50 164 L 60 186 Q 4 240 -52 186 Z"), color, silk, lift: 4);
        canvas.Mirrored(10, () => canvas.Form(Svg("M 0 212 C 30 216 48 246 44 280 C 14 272 -4 246 0 212 Z"), color, silk, lift: 4));
        canvas.Form(Oval(10, 212, 16, 14), color, silk, lift: 3);
    }

    protected static void DrawCollar(SKCanvas canvas, SKColor color) => canvas.Mirrored(Chest, () =>
        canvas.Form(Svg("M 0 218 C 22 206 38 188 43 162 C 60 170 74 186 78 198 C 72 222 60 240 46 252 C 28 246 10 232 0 218 Z"), color,
            Painting.Cloth with { Round = 16 }, lift: 5));

    protected static void DrawButton(SKCanvas canvas, float x, float y, SKColor color, float radius = 10) =>
        canvas.Form(Disc(x, y, radius), color, Clay.Enamel, lift: 3);

    protected static void DrawGlasses(SKCanvas canvas, SKColor color, float radius = 49)
    {
        canvas.Mirrored(Middle, () =>
        {
            SKPath lens = Oval(60, 16, radius, radius - 3);
            canvas.CastShadow(Shapes.Thick(lens, 6), 5, 0.22f);
            canvas.Fill(lens, SKColors.White.At(0.14f), SKColors.White.At(0.02f));
            canvas.Body(Union(Shapes.Thick(lens, 6.5f), Rope("M 0 4 Q 7 4 12 9", 6), Rope("M 108 4 L 119 0", 6)), color, Clay.Enamel);
        });
    }

    protected void DrawWrinkles(SKCanvas canvas) => canvas.Mirrored(Middle, () =>
    {
        foreach (string line in (string[])["M 97 22 Q 106 22 113 17", "M 96 30 Q 105 34 111 34", "M 36 68 Q 56 80 56 104"])
            canvas.Blurred(Stroke(line, 3.2f), Skin.Dark(0.6f).At(0.5f), 0.6f);
    });

    void DrawEars(SKCanvas canvas) => canvas.Mirrored(-1, () =>
        canvas.Form(Oval(134, 36, 23, 31, 14), Skin.Mix(Hex("#F0786A"), 0.12f), Painting.Skin with { Round = 14 }, coat =>
            coat.Blurred(Stroke("M 130 24 C 146 10 152 36 136 52", 7), Skin.Dark(0.55f).At(0.6f), 1.5f)));

    void DrawFace(SKCanvas canvas, Mood mood)
    {
        canvas.CastShadow(Oval(4, 120, 70, 40), 16, 0.3f);
        canvas.Form(Head, Skin, Painting.Skin, coat =>
        {
            coat.Blurred(Oval(-10, -50, 70, 46), Skin.Pale(0.25f).At(0.6f), 24);
            coat.Mirrored(Middle, () =>
            {
                coat.Blurred(Oval(80, 68, 32, 21), Hex("#F4505A").At(0.26f + 0.25f * mood.Squint), 11);
                coat.Blurred(Oval(76, 59, 11, 5), Skin.Pale(0.7f).At(0.4f), 4);
            });
        }, lift: 6);
        DrawComplexion(canvas);
        Eyes.Draw(canvas, new(Middle, 14), mood, Skin);
        canvas.At(Middle + 2, 90, () => Mouth.Draw(canvas, mood.Lips, Skin, Lipstick));
        DrawMoustache(canvas, mood);
        canvas.At(Middle + 4, 56, () => DrawNose(canvas), scale: NoseSize);
    }

    void DrawNose(SKCanvas canvas)
    {
        SKColor tip = Skin.Mix(Hex("#F0605A"), 0.2f);
        canvas.Blurred(Stroke("M 7 -36 Q 9 -16 17 0", 8, 0.8f), Skin.Dark(0.5f).At(0.25f), 3.5f);
        canvas.Blurred(Oval(2, 10, 16, 7), Skin.Dark(0.7f).At(0.5f), 3);
        canvas.Blurred(Oval(0, 0, 17, 12), tip, 2);
        canvas.Blurred(Stroke("M -15 5 C -8 15 11 15 18 2", 3.6f, 0.6f), Skin.Dark(0.75f).At(0.85f), 0.5f);
        canvas.Blurred(Oval(-3, -4, 6.5f, 4.2f), Skin.Pale(0.75f).At(0.8f), 2);
    }
}
