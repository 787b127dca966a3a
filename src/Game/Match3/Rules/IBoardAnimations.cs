namespace QMatch3;

/// <summary>
/// Everything that the rules want shown, heard or announced. The level's view implements it, and <see cref="NoAnimations"/> does for a
/// headless board. Times that a member returns tell the rules how long a flight takes; headless they are 0.
/// </summary>
public interface IBoardAnimations
{
    // Swaps
    IEraseAnim? Swap(QEraseElement e, bool isFrom, bool checkEnd);
    void SwapEffect(QEraseElement e, bool horizontal);
    IEraseAnim? SpecialSwapEffect(QCoordinate from, QCoordinate to);

    // One piece vanishes
    IEraseAnim? NormalErase(QEraseElement e, float delay, bool isPatternMatch, int combo);
    IEraseAnim?[]? EraseWithFx(QEraseElement e, string fxName, float eraseDelay, string soundName);
    IEraseAnim? CoinErase(QEraseElement e, bool bonusMode);
    IEraseAnim?[]? BomnErase(QEraseElement e);
    IEraseAnim? SmallCrossErase(QEraseElement e);
    IEraseAnim? Square3x3Erase(QEraseElement e);
    IEraseAnim? NoEffectErase(QEraseElement e, bool immediate);
    IEraseAnim?[]? StatueErase(QEraseElement e);
    IEraseAnim?[]? DishErase(QEraseElement e, float delay);
    IEraseAnim?[]? RainBowErase(QEraseElement e, int eraseColor, bool erase);
    IEraseAnim? BreadCollect(QEraseElement e);
    IEraseAnim?[]? SandErase(QEraseElement e);
    IEraseAnim?[]? SpreadSandErase(QEraseElement e);
    IEraseAnim? BubbleErase(QEraseElement e);
    IEraseAnim?[]? CombieToSpecial(QEraseElement e, QCoordinate to);
    IEraseAnim?[]? CombieErase(QEraseElement e);
    void IncreaseEnergy(QEraseElement e, float delay);

    // One piece becomes another
    IEraseAnim?[]? SimpleModify(QEraseElement oldElement, QEraseElement newElement, float delay);
    IEraseAnim?[]? ModifyHanoi(QEraseElement oldElement, QEraseElement newElement, float delay);
    IEraseAnim?[]? ModifyCirrus(QEraseElement oldElement, QEraseElement newElement, float delay);
    IEraseAnim?[]? ModifyBulb(QEraseElement oldElement, QEraseElement newElement, float delay);
    IEraseAnim?[]? ModifyJelly(QEraseElement oldElement, QEraseElement newElement, float delay);
    IEraseAnim?[]? ModifyIce(QEraseElement oldElement, QEraseElement newElement, float delay);
    IEraseAnim?[]? ModifyStone(QEraseElement oldElement, QEraseElement newElement, float delay);
    IEraseAnim?[]? ModifyStatue(QEraseElement oldElement, QEraseElement newElement, float delay);
    IEraseAnim?[]? ModifyBooster(QEraseElement oldElement, QEraseElement newElement, float delay);
    IEraseAnim?[]? SandLevelDown(QEraseElement oldElement, QEraseElement newElement, float delay);
    IEraseAnim?[]? CollectionGenModify(QEraseElement oldElement, QEraseElement newElement, float delay);
    IEraseAnim?[]? JamBagModify(QEraseElement oldElement, QEraseElement newElement, float delay);
    IEraseAnim?[]? GiftBoxModify(QEraseElement oldElement, QEraseElement newElement, float delay);
    IEraseAnim?[]? JewelryBoxModify(QEraseElement oldElement, QEraseElement newElement, float delay);
    IEraseAnim?[]? MagicTurnElement(QEraseElement oldElement, QEraseElement newElement, float delay);
    IEraseAnim?[]? BonusModeTurnSpecial(QEraseElement oldElement, QEraseElement newElement, float delay);

    // One piece appears
    IEraseAnim?[]? SimpleGen(QEraseElement e, float delay);
    IEraseAnim?[]? GenJam(QEraseElement e, float delay);
    IEraseAnim?[]? CombieTurn(QEraseElement e, float delay);
    void DropGen(QEraseElement e, bool specialDrop);

    // Special pieces and their combinations
    IEraseAnim?[]? LineHErase(
        QEraseElement e, QCoordinate leftEnd, QCoordinate rightEnd, int color, bool removeView, bool hasBomb, string fxName);
    IEraseAnim?[]? LineVErase(
        QEraseElement e, QCoordinate upEnd, QCoordinate downEnd, int color, bool removeView, bool hasBomb, string fxName);
    IEraseAnim?[]? LineCross(
        QEraseElement ef, QEraseElement et, QCoordinate leftEnd, QCoordinate rightEnd, QCoordinate upEnd, QCoordinate downEnd);
    IEraseAnim?[]? ThreeLineErase(QEraseElement center, QEraseElement other, int[,] edges);
    IEraseAnim?[]? SuperBombErase(QEraseElement center, QEraseElement another);
    IEraseAnim?[]? FullScreenErase(QEraseElement from, QEraseElement to);

    /// <param name="delayTimes">Ticks until each ray starts.</param>
    /// <param name="rayTimes">Ticks that each ray flies.</param>
    /// <param name="duration">Ticks until all targets go.</param>
    IEraseAnim?[]? MagicErase(
        QEraseElement center, QEraseElement magic, QCoordinate[]? targets, uint[]? delayTimes, uint[]? rayTimes, uint duration);

    // Flights
    IEraseAnim? FlyPlane(QEraseElement e, string flyFxName, QCoordinate target, QEraseFlow flow);

    /// <param name="duration">Seconds until it hits.</param>
    IEraseAnim? EnergySpade(QEraseFlow flow, QCoordinate co, out float duration);

    /// <param name="delay">Ticks until it lands.</param>
    IEraseAnim? CollectionGen(QEraseElement e, QCoordinate co, QElementName gen, out int delay);

    /// <param name="delay">Ticks until it lands.</param>
    IEraseAnim? GiftBox(QEraseElement e, QCoordinate co, QElementName gen, out int delay);

    /// <param name="duration">Seconds until the bubbles land.</param>
    void BubbleMachineErase(QEraseElement e, QCoordinate[]? targets, out float duration);

    // Boosters and the whole board
    IEraseAnim? Hammer(QCoordinate co, float duration);
    IEraseAnim? Shuffle(QEraseElement e);
    void ShuffleFx();
    void Iceberg(QEraseElement e, QCoordinate co);

    // Announcements to the rest of the game
    void SwapFinished();
    void DoubleTapFinished();
    void MatchAnimDone();
    void WaitsForInput();

    /// <summary>A special piece went off in the bonus after a won level.</summary>
    void MagicExplored(QEraseElement e);

    /// <summary>A goal needs one more.</summary>
    void TargetNeedIncreased(QLvTarget target);
}
