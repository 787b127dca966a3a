namespace FernWick.Game;

/// <summary>Vectors, tolerant comparisons, distances and curves. Angles are radians unless the name says degrees.</summary>
public static partial class GameUtils
{
    public const float kFloatEpsilon = 1e-6f;
    public const float kFloatApproximateEpsilon = 0.01f;
    public const double kDoubleEpsilon = 1e-8f;

    public static Vector3 ConvertToV3(Vector4 v) => new(v.X, v.Y, v.Z);
    public static Vector2 ConvertToV2(Vector3 v) => new(v.X, v.Y);
    public static Vector2 ConvertToXZ(Vector3 v) => new(v.X, v.Z);

    /// <summary>A direction near this one: the wider the range, the further off.</summary>
    public static Vector2 JitterDir(Vector2 dir, float range)
    {
        float angle = QRandom.Source.NextSingle() * MathF.Tau;
        float distance = MathF.Sqrt(QRandom.Source.NextSingle()); // evenly over the circle's area
        var moved = dir + new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * distance * range;
        float length = moved.Length();
        return length > 1e-5f ? moved / length : Vector2.Zero;
    }

    /// <summary>Squared distance, ignoring Z.</summary>
    public static float DistSqVector2(Vector3 a, Vector3 b) => Vector2.DistanceSquared(ConvertToV2(a), ConvertToV2(b));

    public static Quaternion DirToQuat(float x, float y) => DirToQuat(x, y, 0);

    /// <summary>The rotation that turns to a direction and some degrees further.</summary>
    public static Quaternion DirToQuat(float x, float y, float addAngle) =>
        Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(y, x) + float.DegreesToRadians(addAngle));

    public static Vector3 RotationVecZ(float angle) => new(MathF.Cos(angle), MathF.Sin(angle), 0);

    public static Vector2 Rotate(Vector2 v, float angle)
    {
        var (sin, cos) = MathF.SinCos(angle);
        return new Vector2(cos * v.X - sin * v.Y, cos * v.Y + sin * v.X);
    }

    /// <summary>A point of the quadratic Bézier curve from start to end, with one control point.</summary>
    public static Vector3 CalculateCubicBezierPoint(float t, Vector3 startPos, Vector3 controlPos, Vector3 endPos)
    {
        float rest = 1 - t;
        return 2 * rest * t * controlPos + rest * rest * startPos + t * t * endPos;
    }

    public static bool FloatEqual(float left, float right) => left - right is >= -kFloatEpsilon and <= kFloatEpsilon;

    public static bool FloatApproximateEqual(float left, float right) =>
        left - right is >= -kFloatApproximateEpsilon and <= kFloatApproximateEpsilon;

    public static bool DoubleEqual(double left, double right) => left - right is >= -kDoubleEpsilon and <= kDoubleEpsilon;

    public static bool VectorEqual(Vector3 left, Vector3 right) =>
        FloatEqual(left.X, right.X) && FloatEqual(left.Y, right.Y) && FloatEqual(left.Z, right.Z);

    public static bool VectorApproximateEqual(Vector3 left, Vector3 right) =>
        FloatApproximateEqual(left.X, right.X) && FloatApproximateEqual(left.Y, right.Y) && FloatApproximateEqual(left.Z, right.Z);

    /// <summary>Whether no component is noticeably above 0. Those below 0 count as small, however large they are.</summary>
    public static bool NearlyVectorZero(Vector3 vec) =>
        vec.X < kFloatApproximateEpsilon && vec.Y < kFloatApproximateEpsilon && vec.Z < kFloatApproximateEpsilon;

    /// <summary>Roughly the distance, in whole numbers.</summary>
    public static int FastDistance(float xDiff, float zDiff)
    {
        int x = Math.Abs((int)xDiff), z = Math.Abs((int)zDiff), smaller = Math.Min(x, z);
        return x + z - (smaller >> 1) - (smaller >> 2) + (smaller >> 4);
    }

    public static int FastDistance(Vector3 src, Vector3 dst) => FastDistance(dst.X - src.X, dst.Z - src.Z);

    /// <summary>Eases from a to b at both ends. A factor of 0.5 follows a circle, larger ones are softer.</summary>
    public static float CircBoth(float a, float b, float t, float factor = 0.9f)
    {
        t = Math.Clamp(t, 0, 1);
        float back = 2 * t - 2;
        float eased = t < 0.5f ? 1 - MathF.Pow(1 - 4 * t * t, factor) : MathF.Pow(1 - back * back, factor) + 1;
        return a + (b - a) * 0.5f * eased;
    }
}
