/*
 * Implements the board's animations for play without a view: requests for an animation return
 * null, notifications do nothing, and out times are set to 0. The rules can therefore call it just
 * as they would call a real view, without asking which one they have. The swap rules, for one,
 * pass such results straight on to the response. It keeps no state between calls, so the order of
 * calls doesn't matter.
 */
namespace QMatch3;

/// <summary>The animations of a headless board: shows nothing, and every flight lands at once.</summary>
public sealed class NoAnimations : IBoardAnimations
{
    /// <summary>
    /// One instance can serve any number of boards, on several threads too, because there are no
    /// fields that a call could change.
    /// </summary>
    public static readonly NoAnimations Instance = new();

    public IEraseAnim? Swap(QEraseElement e, bool isFrom, bool checkEnd) => null;
    public void SwapEffect(QEraseElement e, bool horizontal) { }
    public IEraseAnim? SpecialSwapEffect(QCoordinate from, QCoordinate to) => null;
    public IEraseAnim? NormalErase(QEraseElement e, float delay, bool isPatternMatch, int combo) => null;
    /// <summary>
    /// Methods of this shape return null and not an empty array, so a caller has to check before it
    /// loops over the result. The same goes for single animations, as the nullable types say.
    /// </summary>
    public IEraseAnim?[]? EraseWithFx(QEraseElement e, string fxName, float eraseDelay, string soundName) => null;
    public IEraseAnim? CoinErase(QEraseElement e, bool bonusMode) => null;
    public IEraseAnim?[]? BomnErase(QEraseElement e) => null;
    public IEraseAnim? SmallCrossErase(QEraseElement e) => null;
    public IEraseAnim? Square3x3Erase(QEraseElement e) => null;
    public IEraseAnim? NoEffectErase(QEraseElement e, bool immediate) => null;
    public IEraseAnim?[]? StatueErase(QEraseElement e) => null;
    public IEraseAnim?[]? DishErase(QEraseElement e, float delay) => null;
    public IEraseAnim?[]? RainBowErase(QEraseElement e, int eraseColor, bool erase) => null;
    public IEraseAnim? BreadCollect(QEraseElement e) => null;
    public IEraseAnim?[]? SandErase(QEraseElement e) => null;
    public IEraseAnim?[]? SpreadSandErase(QEraseElement e) => null;
    public IEraseAnim? BubbleErase(QEraseElement e) => null;
    public IEraseAnim?[]? CombieToSpecial(QEraseElement e, QCoordinate to) => null;
    public IEraseAnim?[]? CombieErase(QEraseElement e) => null;
    /// <summary>
    /// Returns nothing and has no out time, so the caller learns nothing from it; the delay is
    /// dropped.
    /// </summary>
    public void IncreaseEnergy(QEraseElement e, float delay) { }
    public IEraseAnim?[]? SimpleModify(QEraseElement oldElement, QEraseElement newElement, float delay) => null;
    public IEraseAnim?[]? ModifyHanoi(QEraseElement oldElement, QEraseElement newElement, float delay) => null;
    public IEraseAnim?[]? ModifyCirrus(QEraseElement oldElement, QEraseElement newElement, float delay) => null;
    public IEraseAnim?[]? ModifyBulb(QEraseElement oldElement, QEraseElement newElement, float delay) => null;
    public IEraseAnim?[]? ModifyJelly(QEraseElement oldElement, QEraseElement newElement, float delay) => null;
    public IEraseAnim?[]? ModifyIce(QEraseElement oldElement, QEraseElement newElement, float delay) => null;
    public IEraseAnim?[]? ModifyStone(QEraseElement oldElement, QEraseElement newElement, float delay) => null;
    public IEraseAnim?[]? ModifyStatue(QEraseElement oldElement, QEraseElement newElement, float delay) => null;
    public IEraseAnim?[]? ModifyBooster(QEraseElement oldElement, QEraseElement newElement, float delay) => null;
    public IEraseAnim?[]? SandLevelDown(QEraseElement oldElement, QEraseElement newElement, float delay) => null;
    public IEraseAnim?[]? CollectionGenModify(QEraseElement oldElement, QEraseElement newElement, float delay) => null;
    public IEraseAnim?[]? JamBagModify(QEraseElement oldElement, QEraseElement newElement, float delay) => null;
    public IEraseAnim?[]? GiftBoxModify(QEraseElement oldElement, QEraseElement newElement, float delay) => null;
    public IEraseAnim?[]? JewelryBoxModify(QEraseElement oldElement, QEraseElement newElement, float delay) => null;
    public IEraseAnim?[]? MagicTurnElement(QEraseElement oldElement, QEraseElement newElement, float delay) => null;
    public IEraseAnim?[]? BonusModeTurnSpecial(QEraseElement oldElement, QEraseElement newElement, float delay) => null;
    public IEraseAnim?[]? SimpleGen(QEraseElement e, float delay) => null;
    public IEraseAnim?[]? GenJam(QEraseElement e, float delay) => null;
    public IEraseAnim?[]? CombieTurn(QEraseElement e, float delay) => null;
    public void DropGen(QEraseElement e, bool specialDrop) { }
    public IEraseAnim?[]? LineHErase(
        QEraseElement e, QCoordinate leftEnd, QCoordinate rightEnd, int color, bool removeView, bool hasBomb, string fxName) => null;
    public IEraseAnim?[]? LineVErase(
        QEraseElement e, QCoordinate upEnd, QCoordinate downEnd, int color, bool removeView, bool hasBomb, string fxName) => null;
    public IEraseAnim?[]? LineCross(
        QEraseElement ef, QEraseElement et, QCoordinate leftEnd, QCoordinate rightEnd, QCoordinate upEnd, QCoordinate downEnd) => null;
    public IEraseAnim?[]? ThreeLineErase(QEraseElement center, QEraseElement other, int[,] edges) => null;
    public IEraseAnim?[]? SuperBombErase(QEraseElement center, QEraseElement another) => null;
    public IEraseAnim?[]? FullScreenErase(QEraseElement from, QEraseElement to) => null;
    /// <summary>
    /// The duration is ignored here, but the swap rules block cells by times of their own. Those
    /// blocks last just as long without a view.
    /// </summary>
    public IEraseAnim?[]? MagicErase(
        QEraseElement center, QEraseElement magic, QCoordinate[]? targets, uint[]? delayTimes, uint[]? rayTimes, uint duration) => null;
    /// <summary>
    /// When the target of a plane is erased doesn't hang on this result: the swap rules give the
    /// erase pattern its own delay.
    /// </summary>
    public IEraseAnim? FlyPlane(QEraseElement e, string flyFxName, QCoordinate target, QEraseFlow flow) => null;
    /// <summary>
    /// The out time must be set even though there is no animation, since callers may add it to
    /// their own timing. Zero means that the flight takes no time.
    /// </summary>
    public IEraseAnim? EnergySpade(QEraseFlow flow, QCoordinate co, out float duration)
    {
        duration = 0;
        return null;
    }
    /// <summary>
    /// Here the time is a whole number called delay, unlike the float duration of EnergySpade; it
    /// is 0 all the same, so nothing waits for a flight.
    /// </summary>
    public IEraseAnim? CollectionGen(QEraseElement e, QCoordinate co, QElementName gen, out int delay)
    {
        delay = 0;
        return null;
    }
    public IEraseAnim? GiftBox(QEraseElement e, QCoordinate co, QElementName gen, out int delay)
    {
        delay = 0;
        return null;
    }
    /// <summary>
    /// The only method here that returns no animation but still reports a time. The targets are not
    /// read, so null is fine.
    /// </summary>
    public void BubbleMachineErase(QEraseElement e, QCoordinate[]? targets, out float duration) => duration = 0;
    public IEraseAnim? Hammer(QCoordinate co, float duration) => null;
    public IEraseAnim? Shuffle(QEraseElement e) => null;
    public void ShuffleFx() { }
    public void Iceberg(QEraseElement e, QCoordinate co) { }
    /// <summary>
    /// This and the notifications below only tell a view that something has happened. Nothing is
    /// called back, so the rules must not rely on an answer.
    /// </summary>
    public void SwapFinished() { }
    public void DoubleTapFinished() { }
    public void MatchAnimDone() { }
    public void WaitsForInput() { }
    public void MagicExplored(QEraseElement e) { }
    public void TargetNeedIncreased(QLvTarget target) { }
}
