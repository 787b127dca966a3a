namespace FernWick.Game;

/// <summary>A smooth curve through points. It joins without a corner where the last point repeats the first.</summary>
public sealed class SimpleSpline
{
    const float SamePoint = 1e-10f; // squared distance

    readonly List<Vector3> mPoints = [];
    readonly List<Vector3> mTangents = [];
    bool mAutoCalc = true;

    public void AddPoint(Vector3 p)
    {
        mPoints.Add(p);
        if (mAutoCalc) RecalcTangents();
    }

    public void UpdatePoint(int index, Vector3 value)
    {
        mPoints[index] = value;
        if (mAutoCalc) RecalcTangents();
    }

    public Vector3 getPoint(int index) => mPoints[index];
    public int GetNumPoints() => mPoints.Count;

    public void Clear()
    {
        mPoints.Clear();
        mTangents.Clear();
    }

    /// <summary>Without it, call <see cref="RecalcTangents"/> after changes.</summary>
    public void SetAutoCalculate(bool autoCalc) => mAutoCalc = autoCalc;

    public void RecalcTangents()
    {
        int last = mPoints.Count - 1;
        if (last < 1) return;

        while (mTangents.Count <= last) mTangents.Add(default);
        bool isClosed = Vector3.DistanceSquared(mPoints[0], mPoints[last]) < SamePoint;
        for (int i = 1; i < last; i++) mTangents[i] = 0.5f * (mPoints[i + 1] - mPoints[i - 1]);
        mTangents[0] = 0.5f * (mPoints[1] - mPoints[isClosed ? last - 1 : 0]);
        mTangents[last] = isClosed ? mTangents[0] : 0.5f * (mPoints[last] - mPoints[last - 1]);
    }

    /// <summary>The point at t of the whole curve, from 0 to 1.</summary>
    public Vector3 Interpolate(float t)
    {
        float along = (mPoints.Count - 1) * t;
        int from = (int)along;
        return Interpolate(from, along - from);
    }

    /// <summary>The point at t between one point and the next.</summary>
    public Vector3 Interpolate(int fromIndex, float t)
    {
        if (t == 0 || fromIndex + 1 == mPoints.Count) return mPoints[fromIndex];
        if (t == 1) return mPoints[fromIndex + 1];

        float t2 = t * t, t3 = t2 * t;
        return (2 * t3 - 3 * t2 + 1) * mPoints[fromIndex] + (3 * t2 - 2 * t3) * mPoints[fromIndex + 1]
            + (t3 - 2 * t2 + t) * mTangents[fromIndex] + (t3 - t2) * mTangents[fromIndex + 1];
    }
}
