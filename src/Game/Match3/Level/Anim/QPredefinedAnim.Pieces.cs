/*
 * Animates single pieces that are erased, changed or created. Most erasures end in one of three
 * ways: a flight to the target counter, Vanish with its effect, or Remove, which just releases the
 * view. Methods that return an array let its animations run side by side, and entries may be null.
 * Where isBot is tested, a bot gets no animation. Views are released or swapped inside the
 * sequences, so a piece stays on show until its moment comes.
 */
namespace QMatch3;

// One piece goes, comes, or becomes another.
public sealed partial class QPredefinedAnim
{
    // ---- going

    public IEraseAnim? NormalErase(QEraseElement e, float delay, bool isPatternMatch, int combo)
    {
        if (isBot) return null;
        // Combo 0 or 1 plays m_combo_1, and 7 or more plays m_combo_7. The sound starts at once;
        // delay only holds back Vanish below.
        if (e.group == QElementGroup.NORMAL && isPatternMatch) PlayAudio(Combos[Math.Clamp(combo, 1, 7) - 1]);
        return NeedFlyTarget(e) ? FlyToTarget(e, true) : Vanish(e, delay);
    }

    static readonly string[] Combos = [.. Enumerable.Range(1, 7).Select(n => $"m_combo_{n}")];

    QTweenAnim Vanish(QEraseElement e, float delay)
    {
        // The cell is read when the call runs, after the delay, and not when the sequence is
        // built.
        Sequence sequence = NewSequence().Interval(delay).Call(() => FxWithDuration("fx_erase_A", e.coordinate, 1));
        AppendCommonErase(e, sequence);
        return Anim(sequence);
    }

    /// <summary>
    /// Releases one or two views after the delay, without any effect. Passing both pieces of a pair
    /// makes them disappear in the same step.
    /// </summary>
    QTweenAnim Remove(QEraseElement e, float delay, QEraseElement? another = null) => Anim(NewSequence().Interval(delay).Call(() =>
    {
        ReleaseElementView(e);
        if (another is not null) ReleaseElementView(another);
    }));

    /// <summary>
    /// In bonus mode a coin vanishes on the spot even if it would otherwise fly to its counter.
    /// </summary>
    public IEraseAnim? CoinErase(QEraseElement e, bool bonusMode) =>
        isBot ? null : NeedFlyTarget(e) && !bonusMode ? FlyToTarget(e, true) : Vanish(e, 0);

    public IEraseAnim?[]? BomnErase(QEraseElement e) => isBot ? null : [Vanish(e, 0)];
    public IEraseAnim? SmallCrossErase(QEraseElement e) => null;
    public IEraseAnim? Square3x3Erase(QEraseElement e) => null;
    /// <summary>
    /// Even the immediate form waits 0.05 seconds before it releases the view, but it skips the
    /// burst effect.
    /// </summary>
    public IEraseAnim? NoEffectErase(QEraseElement e, bool immediate) => isBot ? null : immediate ? Remove(e, 0.05f) : Vanish(e, 0);

    /// <summary>
    /// Flight and removal are two animations: the view goes after 0.2 seconds whether or not the
    /// piece has a counter to fly to.
    /// </summary>
    public IEraseAnim?[]? StatueErase(QEraseElement e) =>
        isBot ? null : [NeedFlyTarget(e) ? FlyToTarget(e, false) : null, Remove(e, 0.2f)];

    public IEraseAnim?[]? DishErase(QEraseElement e, float delay)
    {
        if (isBot || e.view is not QEraseDishView view) return null;
        int level = e.GetCommonValue(QEraseElement.CommonIntKey.LEVEL);
        // LEVEL still counts the plant being taken: at level 3 child 2 is switched off and the
        // tray stays; at level 1 child 0 goes and the tray vanishes after half a second.
        view.ActiveChild(level - 1, false);
        return [Collected(QElementName.PLANT, e.coordinate), level <= 1 ? Vanish(e, 0.5f) : null];
    }

    public IEraseAnim?[]? RainBowErase(QEraseElement e, int eraseColor, bool erase)
    {
        if (isBot || e.view is not QEraseRainbowCakeView view) return null;
        view.UpdateColor(false);
        // The erased colour travels with the stand-alone towel, so that the counter test sees it;
        // the cake itself vanishes only when erase is set.
        return [Collected(QElementName.TOWEL, e.coordinate, eraseColor), erase ? Vanish(e, 0.5f) : null];
    }

    public IEraseAnim? BreadCollect(QEraseElement e) => isBot ? null : Collected(QElementName.BREAD, e.coordinate);

    /// <summary>Something that never was a piece of its own flies to its counter.</summary>
    IEraseAnim? Collected(QElementName name, QCoordinate co, int color = 0)
    {
        // A temporary piece that is never put on the map here. Cell and colour are set before
        // NeedFlyTarget sees it; null comes back if no counter wants it.
        var e = new QEraseElement(name, QCellShape.CENTER);
        e.SetCoordinate(co);
        e.SetCommonValue(QEraseElement.CommonIntKey.COLOR, color);
        return NeedFlyTarget(e) ? FlyToTarget(e, false) : null;
    }

    public IEraseAnim?[]? SandErase(QEraseElement e) => isBot ? null : [Uncover(e, QLvTarget.SAND)];
    public IEraseAnim?[]? SpreadSandErase(QEraseElement e) => isBot ? null : [Uncover(e, QLvTarget.SPREAD_SAND)];
    /// <summary>
    /// A bubble either flies to its counter or is uncovered, never both, so its view is handled by
    /// one animation only.
    /// </summary>
    public IEraseAnim? BubbleErase(QEraseElement e) => isBot ? null : NeedFlyTarget(e) ? FlyToTarget(e, true) : Uncover(e, QLvTarget.BUBBLE);

    /// <summary>
    /// Raises the shown count in the same step in which the view goes, so the two can't drift
    /// apart.
    /// </summary>
    QTweenAnim Uncover(QEraseElement e, QLvTarget target) => Anim(NewSequence().Call(() =>
    {
        IncreaseTargetDisplay(target);
        ReleaseElementView(e);
    }));

    /// <summary>
    /// Does nothing if the view is null or of another type, which is why isBot needs no test here.
    /// </summary>
    public void IncreaseEnergy(QEraseElement e, float delay) => (e.view as QEraseEnergyBombView)?.EnergyChanged();

    // ---- becoming another

    public IEraseAnim?[]? ModifyHanoi(QEraseElement oldElement, QEraseElement newElement, float delay) => SimpleModify(oldElement, newElement, delay);
    public IEraseAnim?[]? ModifyCirrus(QEraseElement oldElement, QEraseElement newElement, float delay) => SimpleModify(oldElement, newElement, delay);
    public IEraseAnim?[]? ModifyBulb(QEraseElement oldElement, QEraseElement newElement, float delay) => SimpleModify(oldElement, newElement, delay);
    public IEraseAnim?[]? ModifyJelly(QEraseElement oldElement, QEraseElement newElement, float delay) => SimpleModify(oldElement, newElement, delay);
    public IEraseAnim?[]? ModifyIce(QEraseElement oldElement, QEraseElement newElement, float delay) => SimpleModify(oldElement, newElement, delay);
    public IEraseAnim?[]? ModifyStone(QEraseElement oldElement, QEraseElement newElement, float delay) => SimpleModify(oldElement, newElement, delay);
    public IEraseAnim?[]? ModifyStatue(QEraseElement oldElement, QEraseElement newElement, float delay) => SimpleModify(oldElement, newElement, delay);
    public IEraseAnim?[]? ModifyBooster(QEraseElement oldElement, QEraseElement newElement, float delay) => SimpleModify(oldElement, newElement, delay);
    /// <summary>
    /// Sand changes without waiting: 0 is handed on in place of delay.
    /// </summary>
    public IEraseAnim?[]? SandLevelDown(QEraseElement oldElement, QEraseElement newElement, float delay) => SimpleModify(oldElement, newElement, 0);
    public IEraseAnim?[]? CollectionGenModify(QEraseElement oldElement, QEraseElement newElement, float delay) => SimpleModify(oldElement, newElement, delay);
    public IEraseAnim?[]? JamBagModify(QEraseElement oldElement, QEraseElement newElement, float delay) => SimpleModify(oldElement, newElement, delay);
    public IEraseAnim?[]? GiftBoxModify(QEraseElement oldElement, QEraseElement newElement, float delay) => SimpleModify(oldElement, newElement, delay);
    public IEraseAnim?[]? JewelryBoxModify(QEraseElement oldElement, QEraseElement newElement, float delay) => SimpleModify(oldElement, newElement, delay);

    public IEraseAnim?[]? MagicTurnElement(QEraseElement oldElement, QEraseElement newElement, float delay)
    {
        // The views are swapped during the call itself, so there is nothing to queue.
        if (!isBot) SwapViews(oldElement, newElement);
        return null;
    }

    // ---- coming

    public IEraseAnim?[]? SimpleGen(QEraseElement e, float delay)
    {
        // Without a view, or with practically no delay, there is nothing to reveal later; a view
        // just created then stays visible.
        if (CreateElementView(e) is not { } view || delay <= 0.000001f) return null;
        view.SetVisiable(false);
        return [Anim(NewSequence().Interval(delay).Call(() =>
        {
            // While it waited the piece may have left its cell or received another view, and the
            // old one must then not be shown.
            if (e.isInCell && e.view == view) view.SetVisiable(true);
        }))];
    }

    public void DropGen(QEraseElement e, bool specialDrop)
    {
        // Requires a piece in its cell that has no view yet, so a repeated call doesn't create a
        // second one. A null piece also ends here.
        if (isBot || e is not { view: null, isInCell: true }) return;
        mapBoard.CreateElement(e);
        if (specialDrop) mapBoard.GetSpecialCreator(e.coordinate.x, e.coordinate.y)?.Get<QEraseSpecialCreatorView>()?.PlayAnimation("SpecialCreator_anima");
    }

    public IEraseAnim?[]? GenJam(QEraseElement e, float delay)
    {
        if (isBot) return null;
        float seconds = Seconds(Config.JAM_GEN_SEG);
        // The counter goes up first; the jam's view follows after three quarters of the time, for
        // example 0.3 of 0.4 seconds.
        return [Anim(NewSequence().Call(() => IncreaseTargetDisplay(QLvTarget.JAM)).Interval(0.75f * seconds).Call(() => CreateElementView(e)))];
    }

    public void Iceberg(QEraseElement e, QCoordinate co) { }
}
