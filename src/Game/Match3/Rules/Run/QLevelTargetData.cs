namespace QMatch3;

/// <summary>One goal of a page: what, how many, how far.</summary>
public sealed class QLevelTargetData
{
    public QLvTarget target;
    public int need;
    public int current;

    /// <summary>A goal of coins is never finished.</summary>
    public bool isFinished => target != QLvTarget.COIN && current >= need;
}
