/*
 * Animates pieces merging into a special one and the removal of specials that go off. In a merge,
 * CombieToSpecial or CombieErase takes the old pieces away while CombieTurn grows the new one. The
 * erase methods mostly reduce to Vanish or Remove, with waits taken from Config.
 */
namespace QMatch3;

// Special pieces: how they come about, and what happens when they go off.
public sealed partial class QPredefinedAnim
{
    // ---- pieces gather

    public IEraseAnim?[]? CombieToSpecial(QEraseElement e, QCoordinate to)
    {
        if (isBot || e?.view is not QEraseElementView view) return null;
        // With the 0.06 second wait, gathering ends 0.01 seconds after Combie_Special_Seg.
        float seconds = Seconds(Config.Combie_Special_Seg) - 0.05f;
        return [Anim(NewSequence().Interval(0.06f).Append(view.Node.MoveLocalTo(to.ToMapPosition(), seconds, Ease.InSine)).Call(() => ReleaseElementView(e))),
            NeedFlyTarget(e) ? FlyToTarget(e, false) : null];
    }

    public IEraseAnim?[]? CombieErase(QEraseElement e)
    {
        if (isBot || e?.view is not QEraseElementView view) return null;
        // Waits 0.15 seconds and shrinks for 0.15, so the view is released after 0.3; a flight to
        // the counter runs beside it.
        return [Anim(NewSequence().Interval(0.15f).Append(view.Node.ScaleTo(0, 0.15f)).Call(() => ReleaseElementView(e))),
            NeedFlyTarget(e) ? FlyToTarget(e, false) : null];
    }

    public IEraseAnim?[]? CombieTurn(QEraseElement e, float delay)
    {
        if (CreateElementView(e) is not { Node: { } node }) return null;
        // Set to nothing right away, or the new piece would show at full size during the wait.
        // Growth ends 0.1 seconds after Combie_Special_Seg, so just after the old pieces have
        // arrived.
        node.Scale = Vector2.Zero;
        return [Anim(NewSequence().Interval(0.15f).Append(node.ScaleTo(1, Seconds(Config.Combie_Special_Seg) - 0.05f, Ease.OutBack with { Overshoot = 3.5f })))];
    }

    // ---- going off

    public IEraseAnim?[]? LineHErase(
        QEraseElement e, QCoordinate leftEnd, QCoordinate rightEnd, int color, bool removeView, bool hasBomb, string fxName) =>
        isBot || !removeView ? null : [Vanish(e, 0)];

    /// <summary>
    /// When removeView is false nothing is returned and the view is left as it is.
    /// </summary>
    public IEraseAnim?[]? LineVErase(
        QEraseElement e, QCoordinate upEnd, QCoordinate downEnd, int color, bool removeView, bool hasBomb, string fxName) =>
        isBot || !removeView ? null : [Vanish(e, 0)];

    /// <summary>
    /// One animation releases both views, so neither piece outlasts the other.
    /// </summary>
    public IEraseAnim?[]? LineCross(
        QEraseElement ef, QEraseElement et, QCoordinate leftEnd, QCoordinate rightEnd, QCoordinate upEnd, QCoordinate downEnd) =>
        isBot ? null : [Remove(ef, 0, et)];

    public IEraseAnim?[]? ThreeLineErase(QEraseElement center, QEraseElement other, int[,] edges) =>
        isBot ? null : [Remove(center, Seconds(Config.LINE_ERASE_THREE_WAIT_SEG), other)];

    public IEraseAnim?[]? SuperBombErase(QEraseElement center, QEraseElement another) => isBot ? null : [Remove(center, 0, another)];
    public IEraseAnim?[]? FullScreenErase(QEraseElement from, QEraseElement to) => isBot ? null : [Remove(from, Seconds(Config.FULLSCREEN_DELAY), to)];

    public IEraseAnim?[]? MagicErase(
        QEraseElement center, QEraseElement magic, QCoordinate[]? targets, uint[]? delayTimes, uint[]? rayTimes, uint duration)
    {
        if (isBot) return null;
        // With targets the magic piece stays visible for duration ticks; without them its view is
        // released at once and there is nothing to wait for.
        if (targets is { Length: > 0 }) return [Remove(magic, Seconds(duration))];
        ReleaseElementView(magic);
        return null;
    }
}
