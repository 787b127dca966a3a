/*
 * Stages throws, the energy strike and the shuffle with few visuals, yet hands out the times that
 * go with them. With isBot set those times are 0 and no animation is made. A null result means
 * that there is nothing to queue, even where a duration is given.
 */
namespace QMatch3;

// What flies over the board, and what moves all of it.
public sealed partial class QPredefinedAnim
{
    const float EnergyFlySeconds = 2, EnergyPrepareSeconds = 0.4f;
    const int ShortestThrow = 40, LongestThrow = 80;    // ticks

    public IEraseAnim? FlyPlane(QEraseElement e, string flyFxName, QCoordinate target, QEraseFlow flow) => null;

    public IEraseAnim? EnergySpade(QEraseFlow flow, QCoordinate co, out float duration)
    {
        // 2 + 0.4 = 2.4 seconds, given out although no animation is returned.
        duration = isBot ? 0 : EnergyFlySeconds + EnergyPrepareSeconds;
        return null;
    }

    public IEraseAnim? CollectionGen(QEraseElement e, QCoordinate co, QElementName gen, out int delay) => Throw(e, co, out delay);
    public IEraseAnim? GiftBox(QEraseElement e, QCoordinate co, QElementName gen, out int delay) => Throw(e, co, out delay);

    QTweenAnim? Throw(QEraseElement e, QCoordinate co, out int delay)
    {
        delay = isBot ? 0 : ThrowTicks(e.coordinate, co);
        return isBot ? null : Remove(e, 0);
    }

    static int ThrowTicks(QCoordinate from, QCoordinate to)
    {
        float cells = Vector2.Distance(from.ToMapPosition(), to.ToMapPosition()) / QEraseDefine.CELL_SIZE;
        // Rounded up to whole ticks, then held within 40 to 80: a throw onto its own cell still
        // takes 40.
        return Math.Clamp((int)MathF.Ceiling(cells * Config.Collection_Fly_Seg), ShortestThrow, LongestThrow);
    }

    public void BubbleMachineErase(QEraseElement e, QCoordinate[]? targets, out float duration)
    {
        duration = 0;
        if (isBot) return;
        (e.view as QEraseBubbleMachineView)?.ShowLevel(e.GetCommonValue(QEraseElement.CommonIntKey.LEVEL));
        // Only the first cell and first target set the time; without targets it stays 0.
        if (targets is { Length: > 0 }) duration = Seconds(ThrowTicks(e.GetCoordinates()[0], targets[0]));
    }

    public IEraseAnim?[]? BonusModeTurnSpecial(QEraseElement oldElement, QEraseElement newElement, float delay) => SimpleModify(oldElement, newElement, delay);
    public IEraseAnim? Hammer(QCoordinate co, float duration) => null;

    public IEraseAnim? Shuffle(QEraseElement e)
    {
        if (isBot || e?.view is not QEraseElementView view) return null;
        view.IsFlying = true;                       // the rules may let it fall on from there before it has arrived
        return Anim(NewSequence().Interval(Seconds(Config.Shuff_Animation_Waite_Seg))
            .Append(view.Node.MoveLocalTo(e.coordinate.ToMapPosition(), Seconds(Config.Shuff_Animation_Seg), Ease.InOutSine))
            .Call(() =>
            {
                // By now the piece may have been given another view, or none; the flag is cleared
                // only if this view is still its own.
                if (e.view == view) view.IsFlying = false;
            }));
    }

    public void ShuffleFx() => PlayAudio("m_shuffle");
}
