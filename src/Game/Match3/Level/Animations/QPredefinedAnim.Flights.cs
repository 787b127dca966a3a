/*
 * Stages planes, throws, the bonus stars and movements of the whole board. Most methods build a
 * sequence that starts effects through FxWithDuration, whose callback then moves the new effect
 * node. Times come from Config in ticks and pass through Seconds. Map positions are local to the
 * board, while plane and star paths need world points, so they are converted before a flight. With
 * isBot set no animation is made and the durations and delays handed out are 0.
 */
namespace QMatch3;

// What flies over the board, and what moves all of it.
public sealed partial class QPredefinedAnim
{
    const float EnergyFlySeconds = 2, EnergyPrepareSeconds = 0.4f;
    /// <summary>
    /// Degrees as in PlanePath, where 0 is right and 90 is up: 52 leaves up to the right, 115 up
    /// and slightly to the left.
    /// </summary>
    const float TakeOffAngle = 52, EnergyTakeOffAngle = 115;
    const int ShortestThrow = 40, LongestThrow = 80;    // ticks
    const float HopHeight = 256;

    // ---- planes

    public IEraseAnim? FlyPlane(QEraseElement e, string flyFxName, QCoordinate target, QEraseFlow flow)
    {
        if (isBot || target == QCoordinate.invalid) return null;
        // Resolved once, when the animation is made, so the marker, the flight and the landing
        // share one cell even if the tray changes meanwhile.
        target = Aim(target);
        float seconds = Seconds(Config.Square_Plane_Seg);
        return Anim(NewSequence().Call(() =>
        {
            FxWithDuration("FX_tishi", target, 2);
            FxWithDuration(flyFxName, e.coordinate, seconds, 0, effect =>
            {
                Vector2 from = e.coordinate.ToMapPosition(), to = target.ToMapPosition();
                // The start always points up to the right. A target on the left is reached by
                // turning right (-1), any other by turning left (1), so the plane swings round in
                // an arc.
                Span<Vector2> path = PlanePath.Find(from, to, TakeOffAngle, to.X < from.X ? -1 : 1);
                Node root = mapBoard.currentMapGrid.effectRoot;
                // The path was found in map positions; Fly needs world points, so each is
                // converted in place.
                foreach (ref Vector2 point in path) point = root.ToWorldPoint(point);
                effect.Get<QErasePlaneElement>()?.Fly(path, TakeOffAngle, seconds);
            }, _ => Land(target));
        }));
    }

    public IEraseAnim? EnergySpade(QEraseFlow flow, QCoordinate co, out float duration)
    {
        duration = 0;
        if (isBot) return null;
        // 2 + 0.4 = 2.4 seconds. The rocket effect is given the 0.4 as its delay and flies for the
        // other 2, so both parts must stay in this sum.
        duration = EnergyFlySeconds + EnergyPrepareSeconds;
        co = Aim(co);
        return Anim(NewSequence().Call(() =>
        {
            FxWithDuration("FX_tishi", co, 2);
            PlayAudio("m_airplane_start");
            gameUI.EnergyPrepare();
            FxWithDuration("fx_energy_rocket", co, EnergyFlySeconds, EnergyPrepareSeconds, effect =>
            {
                PlayAudio("m_airplane_fly");
                effect.WorldPosition = gameUI.energyRoot.WorldPosition;
                // Start and target are already world positions, so this path needs no conversion.
                Span<Vector2> path = PlanePath.Find(effect.WorldPosition, mapBoard.Coordinate2WordPos(co.x, co.y), EnergyTakeOffAngle, -1);
                effect.Get<QErasePlaneElement>()?.Fly(path, EnergyTakeOffAngle, EnergyFlySeconds);
            }, _ =>
            {
                gameUI.EnergyEnd();
                Land(co);
            });
        }));
    }

    /// <summary>A plane that is aimed at a tray lands on the tray's next plant.</summary>
    QCoordinate Aim(QCoordinate target) =>
        eraseMap.GetElement(target, QElementLayer.OBJECT, QCellShape.CENTER) is { name: QElementName.DISH } dish ? PlantCell(dish) : target;

    void Land(QCoordinate co)
    {
        PlayAudio("m_cross_2");
        FxWithDuration("fx_shizi_baozha", co, 2);
    }

    // ---- throws

    public IEraseAnim? CollectionGen(QEraseElement e, QCoordinate co, QElementName gen, out int delay)
    {
        delay = 0;
        if (isBot) return null;
        delay = ThrowTicks(e.coordinate, co);
        float seconds = Seconds(delay);
        return Anim(NewSequence().Call(() =>
        {
            ReleaseElementView(e);
            PlayAudio("m_drop_basket");
            FxWithDuration("FX_collection_gen", e.coordinate, 1);
            // The picture lands 0.1 seconds before the delay is over and stays 0.1 after it. With
            // a delay of 1 second it flies for 0.9 and is gone at 1.1.
            Throw(Given(gen, e.coordinate), co, seconds + 0.1f, seconds - 0.1f);
        }).Interval(seconds).Call(() => PlayAudio("m_drop_landing")));
    }

    public IEraseAnim? GiftBox(QEraseElement e, QCoordinate co, QElementName gen, out int delay)
    {
        delay = 0;
        if (isBot) return null;
        delay = ThrowTicks(e.coordinate, co);
        // The burst and sound below wait for this same flight time, so they meet the landing: with
        // 1 second, at 0.84.
        float seconds = Seconds(delay), flight = seconds - 0.16f;
        return Anim(NewSequence().Call(() =>
        {
            ReleaseElementView(e);
            PlayAudio("m_gift_box");
            FxWithDuration("FX_gift_A", e.coordinate, 1);
            Throw(Given(gen, e.coordinate), co, seconds + 0.1f, flight);
        }).Interval(flight).Call(() =>
        {
            FxWithDuration("fx_shizi_baozha", co, 2);
            PlayAudio("m_combine");
        }));
    }

    public void BubbleMachineErase(QEraseElement e, QCoordinate[]? targets, out float duration)
    {
        duration = 0;
        if (isBot) return;
        (e.view as QEraseBubbleMachineView)?.ShowLevel(e.GetCommonValue(QEraseElement.CommonIntKey.LEVEL));
        if (targets is not { Length: > 0 }) return;
        QCoordinate[] mouths = e.GetCoordinates();
        // The first pair sets the time for all bubbles, so they land together however far each has
        // to go.
        duration = Seconds(ThrowTicks(mouths[0], targets[0]));
        // Stops at the shorter array: 4 mouths and 3 targets throw 3 bubbles.
        for (int i = 0; i < mouths.Length && i < targets.Length; i++)
            Throw(Given(QElementName.BUBBLE, mouths[i]), targets[i], duration + 0.1f, duration - 0.1f);
    }

    static int ThrowTicks(QCoordinate from, QCoordinate to)
    {
        float cells = Vector2.Distance(from.ToMapPosition(), to.ToMapPosition()) / QEraseDefine.CELL_SIZE;
        // Part ticks are rounded up, then the limits apply: a zero distance gives 40 ticks, a very
        // long one 80.
        return Math.Clamp((int)MathF.Ceiling(cells * Config.Collection_Fly_Seg), ShortestThrow, LongestThrow);
    }

    /// <summary>The picture of a piece hops from its cell to another one.</summary>
    void Throw(QEraseElement piece, QCoordinate to, float lifetime, float flight) =>
        FxWithDuration("fx_fly_target", piece.coordinate, lifetime, 0, effect =>
    {
        if (effect.Get<QEraseFlyElement>() is { } picture)
        {
            picture.SetElement(piece);
            picture.FlyUpWithDuration(flight, HopHeight);
        }
        // The level movement takes the same time as the hop above, so both end on the target cell
        // together.
        effect.LocalMoveFlat(to.ToMapPosition(), flight);
        PlayAudio("m_drop_jump");
    });

    // ---- the bonus after a won level

    public IEraseAnim?[]? BonusModeTurnSpecial(QEraseElement oldElement, QEraseElement newElement, float delay)
    {
        const float Speed = 1200, FadeSeconds = 1;
        if (isBot) return null;
        Label counter = runtimeData.mode == QMapMode.TIME ? gameUI.limitLabelTime : gameUI.limitLabelMove;
        Vector2 from = mapBoard.World2Local(counter.Node.WorldPosition), to = newElement.coordinate.ToMapPosition();
        // Halfway across but already 70% of the way in height: from (0, 0) to (200, -1000) the
        // bend is at (100, -700).
        var bend = new Vector2((from.X + to.X) / 2, from.Y + (to.Y - from.Y) * 0.7f);
        // 600 units take half a second; from 1200 on the flight stays at 1 second.
        float seconds = MathF.Min(1, Vector2.Distance(from, to) / Speed);
        return [Anim(NewSequence().Interval(delay).Call(() =>
        {
            PlayAudio("m_steps_return");
            // The effect outlives the flight by FadeSeconds, which leaves time for the firework at
            // the target.
            FxWithDuration("FX_jiesuan_tuowei", newElement.coordinate, seconds + FadeSeconds, 0, star =>
            {
                Node root = mapBoard.currentMapGrid.effectRoot;
                Burst(false);
                star.LocalPosition = from;
                // from is a local position, but this move takes world points, hence the conversion
                // of the other two.
                star.MoveWorldAlong([root.ToWorldPoint(bend), root.ToWorldPoint(to)], seconds).Then(() => Burst(true));

                void Burst(bool isThere)
                {
                    star.Find("head")?.SetActive(!isThere);
                    star.Find("firework")?.SetActive(isThere);
                }
            });
        }).Interval(seconds).Call(() =>
        {
            PlayAudio("m_booster_put");
            FxWithDuration("fx_shizi_baozha", newElement.coordinate, 2);
            // The old piece keeps its view until the star has arrived; only then does the special
            // one take its place.
            SwapViews(oldElement, newElement);
        }))];
    }

    // ---- boosters and the whole board

    public IEraseAnim? Hammer(QCoordinate co, float duration) => isBot ? null : Anim(NewSequence()
        .Call(() => FxWithDuration("fx_chuizi", co, duration + 0.5f))
        .Interval(0.8f * duration).Call(() => PlayAudio("m_one_erase")));

    /// <summary>Each piece waits its own time, swings out, passes the middle of the board, and lands together with all others.</summary>
    public IEraseAnim? Shuffle(QEraseElement e)
    {
        if (isBot || e?.view is not QEraseElementView { Node: { } node } view) return null;
        view.IsFlying = true;                       // the rules may let it fall on from there before it has arrived
        // The offset of 2 keeps way from being zero for a piece that lies exactly in the centre.
        Vector2 center = mapBoard.GetMapBoardCenter() + new Vector2(2), way = node.LocalPosition - center;
        // From 5 to 19 ticks. The wait grows by late and the flight shrinks by it, so their sum is
        // the same for each piece; Shuff_Animation_Seg has to be larger than 19.
        int late = Random.Shared.Next(5, 20);
        // The first bend lies outward and to the side: with way (100, 0) it is (50, 50) from the
        // centre. The path then passes the centre and ends at the piece's new cell.
        Tween flight = node.DoBezier(center + way / 2 + new Vector2(-way.Y, way.X) / 2, center, e.coordinate.ToMapPosition(),
            Seconds(Config.Shuff_Animation_Seg - late), inWorld: false);
        flight.Ease = Ease.OutBack with { Overshoot = 0.8f };
        return Anim(NewSequence().Interval(Seconds(late + Config.Shuff_Animation_Waite_Seg)).Append(flight).Call(() =>
        {
            // Clears the flag only if the piece still has this view; it may have been erased or
            // changed in flight.
            if (e.view == view) view.IsFlying = false;
        }));
    }

    public void ShuffleFx()
    {
        if (isBot) return;
        PlayAudio("m_shuffle");
        // Lasts for the wait and the flight of the pieces together. The default cell is only a
        // placeholder, since the callback moves the effect to the board's centre.
        FxWithDuration("fx_ui_dj_A", default, Seconds(Config.Shuff_Animation_Seg + Config.Shuff_Animation_Waite_Seg), 0,
            wind => wind.LocalPosition = mapBoard.GetMapBoardCenter());
    }

    /// <summary>The piece grows out of nothing when a level opens.</summary>
    public IEraseAnim? Appearance(QEraseElement e, float delay)
    {
        if (isBot || e.view is not QEraseElementView { Node: { } node }) return null;
        // Hidden before the delay starts, so the piece can't flash up at full size; growing and
        // fading in then run together for 1 second.
        node.Scale = Vector2.Zero;
        node.Alpha = 0;
        return Anim(NewSequence().Interval(delay).Append(node.ScaleTo(1, 1, Ease.OutBack with { Overshoot = 2.6f }))
            .Join(node.FadeTo(1, 1)));
    }
}
