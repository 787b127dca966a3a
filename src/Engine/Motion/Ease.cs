using System.Globalization;

namespace FernWick.Engine;

public enum EaseCurve { Quad, Linear, Sine, Cubic, Back, Bounce, Elastic }
public enum EaseSide { Out, In, InOut }

/// <summary>
/// How a change spreads over its time. Without a choice it is fast at first and then slows down (<see cref="OutQuad"/>).
/// <paramref name="Overshoot"/> is how far the back curves swing beyond their ends.
/// </summary>
public readonly record struct Ease(EaseCurve Curve, EaseSide Side = EaseSide.Out, float Overshoot = Ease.UsualOvershoot)
{
    /// <summary>Swings a tenth of the way beyond the end.</summary>
    public const float UsualOvershoot = 1.70158f;

    public static Ease Linear => new(EaseCurve.Linear);
    public static Ease InSine => new(EaseCurve.Sine, EaseSide.In);
    public static Ease OutSine => new(EaseCurve.Sine);
    public static Ease InOutSine => new(EaseCurve.Sine, EaseSide.InOut);
    public static Ease InQuad => new(EaseCurve.Quad, EaseSide.In);
    public static Ease OutQuad => new(EaseCurve.Quad);
    public static Ease InOutQuad => new(EaseCurve.Quad, EaseSide.InOut);
    public static Ease InCubic => new(EaseCurve.Cubic, EaseSide.In);
    public static Ease OutCubic => new(EaseCurve.Cubic);
    public static Ease InOutCubic => new(EaseCurve.Cubic, EaseSide.InOut);
    public static Ease InBack => new(EaseCurve.Back, EaseSide.In);
    public static Ease OutBack => new(EaseCurve.Back);
    public static Ease InOutBack => new(EaseCurve.Back, EaseSide.InOut);
    public static Ease InBounce => new(EaseCurve.Bounce, EaseSide.In);
    public static Ease OutBounce => new(EaseCurve.Bounce);
    public static Ease InOutBounce => new(EaseCurve.Bounce, EaseSide.InOut);
    public static Ease InElastic => new(EaseCurve.Elastic, EaseSide.In);
    public static Ease OutElastic => new(EaseCurve.Elastic);
    public static Ease InOutElastic => new(EaseCurve.Elastic, EaseSide.InOut);

    /// <summary>How much of the change has happened when <paramref name="time"/> (0 to 1) of its time has passed.</summary>
    public float At(float time)
    {
        if (time <= 0) return 0;
        if (time >= 1) return 1;
        return Side switch
        {
            EaseSide.In => Rise(time),
            EaseSide.Out => 1 - Rise(1 - time),
            _ => time < 0.5f ? Rise(time * 2) / 2 : 1 - Rise(2 - time * 2) / 2,
        };
    }

    /// <summary>The "in" form of each curve; the others are its mirror images.</summary>
    float Rise(float t)
    {
        switch (Curve)
        {
            case EaseCurve.Quad: return t * t;
            case EaseCurve.Sine: return 1 - MathF.Cos(t * MathF.PI / 2);
            case EaseCurve.Cubic: return t * t * t;
            case EaseCurve.Back:
                // Each half of InOut covers half the distance, so its overshoot is enlarged to stay visible.
                float overshoot = Side == EaseSide.InOut ? Overshoot * 1.525f : Overshoot;
                return t * t * ((overshoot + 1) * t - overshoot);
            case EaseCurve.Bounce: return 1 - Bounce(1 - t);
            case EaseCurve.Elastic: return -MathF.Pow(2, 10 * (t - 1)) * MathF.Sin((t - 1.075f) * MathF.Tau / 0.3f);
            default: return t;
        }
    }

    /// <summary>A ball that drops and bounces three times, each time lower.</summary>
    static float Bounce(float t)
    {
        const float width = 2.75f, steepness = 7.5625f;
        if (t < 1 / width) return steepness * t * t;
        if (t < 2 / width) return steepness * (t -= 1.5f / width) * t + 0.75f;
        if (t < 2.5f / width) return steepness * (t -= 2.25f / width) * t + 0.9375f;
        return steepness * (t -= 2.625f / width) * t + 0.984375f;
    }

    /// <summary>Reads a name like "OutBack", with an overshoot of its own after a blank where wanted: "OutBack 3".</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Ease ease)
    {
        ease = default;
        text = text.Trim();
        float overshoot = UsualOvershoot;
        int blank = text.IndexOf(' ');
        if (blank > 0)
        {
            if (!float.TryParse(text[blank..], NumberStyles.Float, CultureInfo.InvariantCulture, out overshoot)) return false;
            text = text[..blank];
        }

        foreach (EaseCurve curve in Enum.GetValues<EaseCurve>())
        {
            if (!text.EndsWith(curve.ToString())) continue;
            ReadOnlySpan<char> side = text[..^curve.ToString().Length];
            ease = new Ease(curve, side is "In" ? EaseSide.In : side is "InOut" ? EaseSide.InOut : EaseSide.Out, overshoot);
            return curve == EaseCurve.Linear ? side is "" : side is "In" or "Out" or "InOut";
        }
        return false;
    }
}
