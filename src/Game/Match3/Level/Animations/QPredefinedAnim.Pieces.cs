/*
 * Turns what happens to one piece into sounds, effects and changes of its view. An erased piece
 * travels to its goal's counter through FlyToTarget or ends in place, for instance through
 * ShrinkAway or Uncover, while a piece that becomes another goes through ModifyWithFx, Become or
 * SwapViews. Code directly in a method runs as soon as the rules call it; steps inside Call run
 * when the returned animation reaches them, so moving a line across that border changes its
 * timing. A null result, or a null entry in an array, means there is nothing to play there.
 */
using GameEvents;

namespace QMatch3;

// The animations of a single piece that vanishes, appears or turns into another.
public sealed partial class QPredefinedAnim
{
    /// <summary>
    /// Index 0 holds "m_combo_1" and index 6 "m_combo_7", so a combo number needs 1 taken off
    /// before it is used here.
    /// </summary>
    static readonly string[] Combos = [.. Enumerable.Range(1, 7).Select(n => $"m_combo_{n}")];

    /// <summary>Where the plants of a tray stand, seen from its own cell. The last one to go comes first.</summary>
    static readonly QCoordinate[] PlantPlaces = [new(1, 0), new(0, 0), new(1, 1), new(0, 1)];

    // ---- going

    public IEraseAnim? NormalErase(QEraseElement e, float delay, bool isPatternMatch, int combo)
    {
        if (isBot) return null;
        // The sound starts at the call, without waiting for the delay. The combo is clamped to the
        // names there are: 0 gives "m_combo_1" and 12 gives "m_combo_7". Other groups yield an
        // empty name, which PlayAudio drops.
        PlayAudio(e.group switch
        {
            QElementGroup.NORMAL when isPatternMatch => Combos[Math.Clamp(combo, 1, Combos.Length) - 1],
            QElementGroup.BULB => "m_bulb_disappear",
            QElementGroup.COLLECTION => "m_drop_collect",
            _ => "",
        });
        // A flight releases the view itself and shows its own effect, so the burst and the delay
        // belong to the shrinking branch alone.
        return NeedFlyTarget(e)
            ? FlyToTarget(e, true)
            : ShrinkAway(e, NewSequence().Interval(delay).Call(() => FxOfPiece("fx_erase_A", e, 1, combo)));
    }

    QTweenAnim ShrinkAway(QEraseElement e, Sequence sequence)
    {
        // The shrinking and the release are added behind the steps already in the sequence. A
        // piece without a view gets neither, but the earlier steps still play.
        AppendCommonErase(e, sequence);
        return Anim(sequence);
    }

    public IEraseAnim? CoinErase(QEraseElement e, bool bonusMode)
    {
        if (isBot) return null;
        // In bonus mode a coin stays where it is even if its goal is open, and is reported by an
        // event instead.
        if (!bonusMode && NeedFlyTarget(e)) return FlyToTarget(e, true);
        return ShrinkAway(e, NewSequence().Call(() =>
        {
            FxOfPiece("fx_erase_A", e, 1);
            if (bonusMode) mapBoard.GetEventComp().Send(EraseCoinExplore.Create(e));
        }));
    }

    public IEraseAnim?[]? BomnErase(QEraseElement e) => isBot ? null : [ShrinkAway(e, NewSequence().Call(() =>
    {
        PlayAudio("m_double_bomb");
        FxWithDuration("Fx_baozha", e.coordinate, 2);
        BombAreaPush(e.coordinate, Config.PUSH_BOMB_AREA, Config.PUSH_BOMB_FORCE, Config.PUSH_BOMB_SPEED, 0);
        Shake(9);
    }))];

    /// <summary>
    /// The sequence holds a sound and an effect but no release, so it leaves the view of the piece
    /// as it is.
    /// </summary>
    public IEraseAnim? SmallCrossErase(QEraseElement e) => isBot ? null : Anim(NewSequence().Call(() =>
    {
        PlayAudio("m_cross_1");
        FxWithDuration("fx_shizi_A", e.coordinate, 4);
    }));

    /// <summary>Erases the piece without its sound.</summary>
    public IEraseAnim? SquareErase(QEraseElement e) =>
        isBot ? null : Anim(NewSequence().Call(() => FxWithDuration("fx_shizi_A", e.coordinate, 4)));

    public IEraseAnim? Square3x3Erase(QEraseElement e) => isBot ? null : Anim(NewSequence().Call(() =>
    {
        FxWithDuration("fx_shizi_C", e.coordinate, 4);
        BombAreaPush(e.coordinate, Config.PUSH_3x3SQUARE_AREA, Config.PUSH_3x3SQUARE_FORCE, Config.PUSH_BOMB_SPEED, 0);
        Shake(8);
    }));

    /// <summary>
    /// The immediate form takes the view away after 0.05 seconds in one go; the other shrinks it
    /// over 0.25 seconds first.
    /// </summary>
    public IEraseAnim? NoEffectErase(QEraseElement e, bool immediate) =>
        isBot ? null : immediate ? Remove(e, 0.05f) : ShrinkAway(e, NewSequence());

    QTweenAnim Remove(QEraseElement e, float delay) => Anim(NewSequence().Interval(delay).Call(() => ReleaseElementView(e)));

    /// <summary>
    /// The flight must not release the view, because the second animation does so 0.2 seconds after
    /// the stone starts to break.
    /// </summary>
    public IEraseAnim?[]? StatueErase(QEraseElement e) =>
        isBot ? null : [NeedFlyTarget(e) ? FlyToTarget(e, false) : null, Anim(NewSequence().Call(() =>
    {
        PlayAudio("m_gem_stone_break");
        FxWithDuration("fx_obj_stone1", e.coordinate, 2);
    }).Interval(0.2f).Call(() => ReleaseElementView(e)))];

    /// <summary>The cell of the plant that a tray gives away next.</summary>
    static QCoordinate PlantCell(QEraseElement dish) =>
        dish.coordinate + PlantPlaces[Math.Clamp(dish.GetCommonValue(QEraseElement.CommonIntKey.LEVEL), 1, PlantPlaces.Length) - 1];

    public IEraseAnim?[]? DishErase(QEraseElement e, float delay)
    {
        // A tray needs its own kind of view, since the plants are children of that view and are
        // hidden one by one.
        if (isBot || e.view is not QEraseDishView view) return null;
        int level = Math.Max(e.GetCommonValue(QEraseElement.CommonIntKey.LEVEL), 1);
        // The level counts the plants that are left, and level 1 is the last. A tray at (3, 5)
        // with level 4 gives the plant at place (0, 1), so the cell is (3, 6).
        QCoordinate cell = PlantCell(e);
        QEraseElement plant = Given(QElementName.PLANT, cell);
        // The plant is hidden at the call, before the sequence plays. Level 4 hides child 3, level
        // 1 child 0.
        view.ActiveChild(level - 1, false);
        bool isLast = level == 1;
        Sequence sequence = NewSequence().Call(() =>
        {
            FxWithDuration("fx_dish", cell, 2);
            PlayAudio(isLast ? "m_plant_2" : "m_plant_1");
            view.PlayDish(isLast);
        });
        // The tray outlives its last plant by 1.5 seconds, counted from the call to
        // PlayDish(true). With plants left, the view stays.
        if (isLast) sequence.Interval(1.5f).Call(() => ReleaseElementView(e));
        return [NeedFlyTarget(plant) ? FlyToTarget(plant, false) : null, Anim(sequence)];
    }

    public IEraseAnim?[]? RainBowErase(QEraseElement e, int eraseColor, bool erase)
    {
        if (isBot || e.view is not QEraseRainbowCakeView view) return null;
        view.PlayAniamtion(erase ? "RainbowCake_anima_A" : "RainbowCake_anima");
        PlayAudio(erase ? "m_towel_box_collect" : "m_towel_collect");
        // The goal is the towel's and not the cake's, so a stand-alone towel with the erased
        // colour is what NeedFlyTarget and FlyToTarget get to see.
        QEraseElement towel = Given(QElementName.TOWEL, e.coordinate);
        towel.SetCommonValue(QEraseElement.CommonIntKey.COLOR, eraseColor);

        Sequence sequence = NewSequence().Interval(0.04f).Call(() =>
        {
            view.PlayFx(eraseColor);
            view.UpdateColor(false);
        });
        // The view goes when the cake itself is erased; otherwise it stays on the board with its
        // new colour.
        if (erase) sequence.Interval(1.5f).Call(() => ReleaseElementView(e));
        return [NeedFlyTarget(towel) ? FlyToTarget(towel, false, view.GetTowelPostion(eraseColor)) : null, Anim(sequence)];
    }

    public IEraseAnim? BreadCollect(QEraseElement e)
    {
        const float RiseSeconds = 0.833f;
        if (isBot) return null;
        QEraseElement bread = Given(QElementName.BREAD, e.coordinate);
        // Filled when the effect begins and read when the bread has risen. It stays null if no
        // effect was shown or the node is not found, and the flight then begins at the cell.
        Node? slice = null;
        return Anim(NewSequence().Call(() =>
        {
            PlayAudio("m_bread");
            // The effect lasts 0.016 seconds longer than the rise, so that it still stands when
            // the position of its slice is read in the next step.
            if (NeedFlyTarget(bread))
                FxWithDuration("fx_bread", e.coordinate, RiseSeconds + 0.016f, 0, effect => slice = effect.Find("fx_bread"));
        }).Interval(RiseSeconds).Call(() =>
        {
            // The goal is asked again, because other pieces may have completed it during the rise.
            // This flight is built while the sequence runs, so it has to be started here and
            // cannot be returned.
            if (NeedFlyTarget(bread)) FlyToTarget(bread, false, slice?.WorldPosition ?? default)?.Play();
        }));
    }

    /// <summary>A temporary piece for the animation of what another piece gives away. It never lies on the board.</summary>
    static QEraseElement Given(QElementName name, QCoordinate co)
    {
        var e = new QEraseElement(name, QCellShape.CENTER);
        e.SetCoordinate(co);
        return e;
    }

    public IEraseAnim?[]? SandErase(QEraseElement e) =>
        isBot ? null : [Uncover(e, QLvTarget.SAND, "m_ceramic", SandFx(e), 4)];

    public IEraseAnim?[]? SpreadSandErase(QEraseElement e) =>
        isBot ? null : [Uncover(e, QLvTarget.SPREAD_SAND, "m_ceramic", "fx_sand1", 4)];

    /// <summary>
    /// With its goal open the bubble is counted when its flight ends; otherwise Uncover counts it
    /// at once. Both paths release the view, so they exclude each other.
    /// </summary>
    public IEraseAnim? BubbleErase(QEraseElement e) =>
        isBot ? null : NeedFlyTarget(e) ? FlyToTarget(e, true) : Uncover(e, QLvTarget.BUBBLE, "m_bubble", "FX_BUBBLE", 4);

    static string SandFx(QEraseElement sand) => sand.name switch
    {
        QElementName.SAND_L3 => "fx_sand3",
        QElementName.SAND_L2 => "fx_sand2",
        _ => "fx_sand1",
    };

    /// <summary>The uncovered piece is counted in place.</summary>
    QTweenAnim Uncover(QEraseElement e, QLvTarget target, string soundName, string fxName, float duration) => Anim(NewSequence().Call(() =>
    {
        // The counter is told here because no flight follows that would do it on arrival.
        IncreaseTargetDisplay(target);
        PlayAudio(soundName);
        ReleaseElementView(e);
        FxWithDuration(fxName, e.coordinate, duration);
    }));

    public void IncreaseEnergy(QEraseElement e, float delay)
    {
        if (isBot) return;
        FxOfPiece("fx_dj_dingshi_A", e, 1);
        PlayAudio("m_energy_num");
        (e.view as QEraseEnergyBombView)?.EnergyChanged();
    }

    // ---- becoming another

    public IEraseAnim?[]? ModifyHanoi(QEraseElement oldElement, QEraseElement newElement, float delay) =>
        ModifyWithFx(oldElement, newElement, "FX_HANOI1", delay, "m_hanno");

    public IEraseAnim?[]? ModifyCirrus(QEraseElement oldElement, QEraseElement newElement, float delay) =>
        ModifyWithFx(oldElement, newElement, "FX_CIRRUS2_3", delay, "m_window");

    public IEraseAnim?[]? ModifyBulb(QEraseElement oldElement, QEraseElement newElement, float delay) =>
        ModifyWithFx(oldElement, newElement, "FX_BULB1", delay, "m_bulb_light");

    public IEraseAnim?[]? ModifyJelly(QEraseElement oldElement, QEraseElement newElement, float delay) =>
        ModifyWithFx(oldElement, newElement, "Fx_ice_A", delay, "m_ice");

    public IEraseAnim?[]? ModifyIce(QEraseElement oldElement, QEraseElement newElement, float delay) =>
        ModifyWithFx(oldElement, newElement, "FX_fengmi_A", delay, "m_honey");

    public IEraseAnim?[]? ModifyStone(QEraseElement oldElement, QEraseElement newElement, float delay) =>
        ModifyWithFx(oldElement, newElement, "fx_obj_stone1", delay, "m_stone");

    public IEraseAnim?[]? ModifyStatue(QEraseElement oldElement, QEraseElement newElement, float delay) =>
        ModifyWithFx(oldElement, newElement, "fx_obj_stone1", delay, "m_gem_stone_break");

    /// <summary>
    /// The effect follows the level that is lost: SAND_L3 shows "fx_sand3" although the piece that
    /// remains is a lower one.
    /// </summary>
    public IEraseAnim?[]? SandLevelDown(QEraseElement oldElement, QEraseElement newElement, float delay) =>
        Become(oldElement, newElement, 0, SandFx(oldElement), 4, "m_ceramic");

    public IEraseAnim?[]? CollectionGenModify(QEraseElement oldElement, QEraseElement newElement, float delay) =>
        Become(oldElement, newElement, delay, "FX_collection_gen", 1, "m_drop_basket");

    /// <summary>
    /// The old level picks the effect: 3 gives "FX_jam_bag3", and the remaining levels share
    /// "FX_jam_bag2".
    /// </summary>
    public IEraseAnim?[]? JamBagModify(QEraseElement oldElement, QEraseElement newElement, float delay) =>
        Become(oldElement, newElement, delay, oldElement.level == 3 ? "FX_jam_bag3" : "FX_jam_bag2", 1, "m_carpet_break");

    public IEraseAnim?[]? GiftBoxModify(QEraseElement oldElement, QEraseElement newElement, float delay) =>
        Become(oldElement, newElement, delay, oldElement.level == 3 ? "FX_gift_C" : "FX_gift_B", 1, "m_gift_box");

    public IEraseAnim?[]? JewelryBoxModify(QEraseElement oldElement, QEraseElement newElement, float delay) =>
        Become(oldElement, newElement, delay, "FX_BULB1", 1, "m_bulb_light");

    /// <summary>
    /// Here the sound waits for the delay together with the effect and the swap, whereas
    /// ModifyWithFx plays its sound at the start.
    /// </summary>
    IEraseAnim?[]? Become(QEraseElement oldElement, QEraseElement newElement, float delay, string fxName,
        float duration, string soundName) =>
        isBot ? null : [Anim(NewSequence().Interval(delay).Call(() =>
        {
            FxWithDuration(fxName, newElement.coordinate, duration);
            PlayAudio(soundName);
            SwapViews(oldElement, newElement);
        }))];

    /// <summary>Until the new piece appears, it is seen as the old one, which the player may swap or erase meanwhile.</summary>
    public IEraseAnim?[]? ModifyBooster(QEraseElement oldElement, QEraseElement newElement, float delay)
    {
        if (isBot) return null;
        (newElement.view, oldElement.view) = (oldElement.view, null);
        // A hidden view is made now, so that there is one to compare with when the delay is over.
        if (newElement.view is null) mapBoard.CreateElement(newElement)?.SetVisiable(false);    // the cell was empty
        // Remembered to find out later whether the new piece still wears this view.
        IEraseElementView? lent = newElement.view;
        return [Anim(NewSequence().Interval(delay).Call(() =>
        {
            if (!newElement.isInCell || newElement.view != lent) return;    // it has gone off already
            PlayAudio("m_booster_put");
            // The same piece on both sides: its borrowed view is released, then one that fits its
            // own name is created.
            SwapViews(newElement, newElement);
            FxWithDuration("fx_shizi_baozha", newElement.coordinate, 2);
            if (newElement.view is not QEraseElementView { Node: { } node }) return;
            // It pops up from nothing, growing past full size before it settles at 1.
            node.Scale = Vector2.Zero;
            node.ScaleTo(1, 0.4f, Ease.OutBack with { Overshoot = 3 });
        }))];
    }

    public IEraseAnim?[]? MagicTurnElement(QEraseElement oldElement, QEraseElement newElement, float delay)
    {
        // The swap is done before this returns, so the null result leaves nothing for the caller
        // to play.
        if (isBot) return null;
        PlayAudio("m_booster_put");
        SwapViews(oldElement, newElement);
        return null;
    }

    // ---- coming

    public IEraseAnim?[]? SimpleGen(QEraseElement e, float delay)
    {
        // The view is created at the call even with a delay, and without one it is visible
        // straight away. On a bot's board CreateElementView gives null, which ends the method
        // here.
        if (CreateElementView(e) is not { } view || delay <= 0.000001f) return null;
        view.SetVisiable(false);
        return [Anim(NewSequence().Interval(delay).Call(() =>
        {
            // During the delay the piece may have left its cell or got another view; showing the
            // old view then would put a picture where no such piece lies.
            if (e.isInCell && e.view == view) view.SetVisiable(true);
        }))];
    }

    public void DropGen(QEraseElement e, bool specialDrop)
    {
        // A piece that has a view already keeps it, so a repeated call makes no second one.
        if (isBot || e is not { view: null, isInCell: true }) return;
        mapBoard.CreateElement(e);
        if (specialDrop) mapBoard.GetSpecialCreator(e.coordinate.x, e.coordinate.y)?.Get<QEraseSpecialCreatorView>()
            ?.PlayAnimation("SpecialCreator_anima");
    }

    public IEraseAnim?[]? GenJam(QEraseElement e, float delay)
    {
        if (isBot) return null;
        float seconds = Seconds(Config.JAM_GEN_SEG);
        // The jam's view appears after three quarters of the effect, which covers its arrival:
        // with an effect of 0.8 seconds, at 0.6 seconds. If the jam has left its cell by then,
        // CreateElementView makes nothing.
        return [Anim(NewSequence().Call(() =>
        {
            IncreaseTargetDisplay(QLvTarget.JAM);
            PlayAudio("m_carpet");
            FxWithDuration("fx_jam", e.coordinate, seconds);
        }).Interval(0.75f * seconds).Call(() => CreateElementView(e)))];
    }

    public void Iceberg(QEraseElement e, QCoordinate co)
    {
        if (isBot) return;
        (e.view as QEraseElementView)?.PlayAnimation("fx_ice_berg");
        PlayAudio("m_ice_make");
        FxWithDuration("FX_ice_berg", co, 2);
    }
}
