namespace CastArt.Faces;

public enum Lips { Smile, Smirk, Flat, Talk, Laugh, Grin, Skew, Gasp, Pout, Hush }

/// <param name="Lift">Upwards, in pixels.</param>
/// <param name="Slant">Degrees; above 0 the inner end rises, as in worry.</param>
public readonly record struct Brow(float Lift, float Slant);

/// <summary>An expression, the same on every face.</summary>
/// <param name="Tilt">Of the head, in degrees clockwise.</param>
public sealed record Mood(string Name, Lips Lips, Brow Left, Brow Right, float Tilt)
{
    public static readonly Mood Talk = new("talk", Lips.Talk, new(3, 3), new(6, 3), -3) { Squint = 0.12f };
    public static readonly Mood Happy = new("happy", Lips.Laugh, new(11, 5), new(11, 5), -7) { Squint = 0.36f, Reach = 40 };
    public static readonly Mood Proud = new("proud", Lips.Grin, new(0, -7), new(10, 0), 5) { Lid = 0.2f, Squint = 0.3f, Reach = 14 };
    public static readonly Mood Unsure = new("unsure", Lips.Skew, new(-7, -5), new(13, 9), 6) { Lid = 0.12f, Gaze = new(8, -4) };
    public static readonly Mood Worried = new("worried", Lips.Gasp, new(7, 20), new(7, 20), -2) { Slant = 8, Pupil = 0.88f, Droop = 24 };

    public static readonly Mood Dry =
        new("dry", Lips.Flat, new(-8, -2), new(7, 2), 2) { Lid = 0.42f, Squint = 0.1f, Droop = 12, Reach = -24 };
    public static readonly Mood Sly =
        new("sly", Lips.Smirk, new(-5, -8), new(12, 3), 6) { Lid = 0.26f, Squint = 0.36f, Gaze = new(10, 1), Droop = -7 };
    public static readonly Mood Moved =
        new("moved", Lips.Smile, new(6, 20), new(6, 20), -6) { Slant = 9, Pupil = 1.14f, Squint = 0.24f, Droop = 12 };
    public static readonly Mood Stern = new("stern", Lips.Pout, new(-12, -12), new(-4, -8), -3) { Lid = 0.24f, Slant = -8 };
    public static readonly Mood Guilty =
        new("guilty", Lips.Skew, new(5, 18), new(9, 18), 7) { Slant = 8, Gaze = new(-12, -3), Droop = 18, Reach = -20 };
    public static readonly Mood Hush = new("hush", Lips.Hush, new(-3, -4), new(12, 0), 4) { Lid = 0.1f };

    public static readonly Mood Smile = new("smile", Lips.Smile, new(3, 3), new(3, 3), -5) { Lid = 0.06f, Squint = 0.14f };
    public static readonly Mood Love =
        new("love", Lips.Laugh, new(10, 12), new(10, 12), -8) { Pupil = 1.14f, Squint = 0.2f, Droop = -8, Reach = 40 };
    public static readonly Mood Grumpy =
        new("grumpy", Lips.Pout, new(-16, -20), new(-16, -20), 3) { Lid = 0.5f, Slant = -17, Gaze = new(-6, 3), Droop = 20 };
    public static readonly Mood Sad =
        new("sad", Lips.Pout, new(4, 24), new(4, 24), 6) { Lid = 0.1f, Slant = 14, Pupil = 1.16f, Droop = 20 };

    /// <summary>How far the upper lids are down; 1 is a blink.</summary>
    public float Lid { get; init; }

    /// <summary>How far the cheeks push the lower lids up, from 0 to 1.</summary>
    public float Squint { get; init; }

    /// <summary>Above 0 the lids' inner ends rise, in pixels.</summary>
    public float Slant { get; init; }

    public float Pupil { get; init; } = 1;
    public SKPoint Gaze { get; init; } = new(2, 0);

    /// <summary>The eye on the right is closed.</summary>
    public bool IsWinking { get; init; }

    /// <summary>How far ears, leaves and the ends of a moustache hang, in degrees.</summary>
    public float Droop { get; init; }

    /// <summary>How far a hand that holds something rises, in pixels.</summary>
    public float Reach { get; init; }
}
