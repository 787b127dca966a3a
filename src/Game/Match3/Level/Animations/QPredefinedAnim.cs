/*
 * Provides the steps from which board animations are put together: timed effects, sounds, views,
 * flights to the counters, swaps, hints and pushes. Init has to come first, since flights and goal
 * checks read the dialog it stores, and SetCurrentMap has to precede pushes, which look up their
 * pieces in that map. FxWithDuration carries the effects and starts by itself, so an animation
 * that shows an effect does not wait for its end. Views come from CreateElementView and go through
 * ReleaseElementView, which keeps the view field of a piece in step with what is on screen.
 * Sounds, counters and announcements leave as events of the board.
 */
using GameEvents;

namespace QMatch3;

/// <summary>
/// Builds the animations for what the rules decide. A builder returns animations that <see cref="QAnimationPlayer"/> starts; what it does
/// itself happens at once. Only here do pieces get and lose their views, so every builder must leave the views matching the rules' board.
/// </summary>
/// <param name="isBot">Nobody looks: nothing is shown or heard.</param>
public sealed partial class QPredefinedAnim(QEraseMapBoard mapBoard, bool isBot) : IBoardAnimations
{
    /// <summary>Effects that are pooled before the first turn, so that no turn waits for them.</summary>
    static readonly string[] CommonEffects =
    [
        "fx_erase_A", "fx_fly_target", "fx_ronghe_A", "fx_cuowu", "Fx_baozha", "fx_dj_daodan", "fx_dj_daodan_b", "fx_dj_daodan_boom",
        "fx_shizi_A", "fx_shizi_baozha", "fx_cross_extra", "FX_tishi",
    ];

    /// <summary>
    /// Distance per second, measured in the world positions between cell and counter; FlyTime
    /// limits the outcome.
    /// </summary>
    const float FlySpeed = 1500;
    const float ShakeSeconds = 0.35f, ShakeTurns = 4.5f;

    QEraseGameDialog gameUI = null!;
    QEraseRuntimeData runtimeData = null!;
    QEraseMap eraseMap = null!;
    /// <summary>
    /// The shake in progress, kept so that the next one can replace it.
    /// </summary>
    Tween? _shaking;

    static QSegmentConfig Config => QEraseConfig.segConfig;
    /// <summary>
    /// Turns the configured segments into seconds: at 0.05 seconds per segment, 4 ticks last 0.2
    /// seconds.
    /// </summary>
    static float Seconds(float ticks) => ticks * Config.SecPerSeg;

    public void Init(QEraseGameDialog ui, QEraseRuntimeData runtime)
    {
        (gameUI, runtimeData) = (ui, runtime);
        QEraseElementPool pool = QEraseElementPool.Instance;
        // Each effect is fetched and put back directly, under the name by which FxWithDuration
        // asks for it later.
        foreach (string name in CommonEffects) pool.PutFx(name, pool.GetFx(name, mapBoard.Node));
    }

    public void SetCurrentMap(QEraseMap map) => eraseMap = map;

    // ---- steps that all share

    Sequence NewSequence() => new(mapBoard.Node);
    static QTweenAnim Anim(Tween tween) => new(tween);

    /// <summary>Shows an effect on a cell for that long, beginning at once or after a delay.</summary>
    public void FxWithDuration(string fxName, QCoordinate co, float duration, float delay = 0,
        Action<Node>? onBegin = null, Action<Node>? onFinish = null)
    {
        if (isBot) return;
        // Shared by the two steps below: the first sets it, the second puts it back.
        Node effect = null!;
        NewSequence().Interval(delay).Call(() =>
        {
            // Fetched when the delay is over, so a waiting effect occupies no node and lands in
            // the grid that is current at that time.
            effect = QEraseElementPool.Instance.GetFx(fxName, mapBoard.currentMapGrid.effectRoot);
            // Set before onBegin, so that the callback can choose another place, as FlyToTarget
            // and SpecialSwapEffect do.
            effect.LocalPosition = co.ToMapPosition();
            Guard(onBegin, effect);                 // its particles and trails begin anew by themselves
        }).Interval(duration).Call(() =>
        {
            Guard(onFinish, effect);
            // The node may have been destroyed while it was showing, and a dead node must not go
            // back to the pool. onFinish has run by then in either case.
            if (effect.IsAlive) QEraseElementPool.Instance.PutFx(fxName, effect);
        });
    }

    /// <summary>An effect in the piece's colour, and richer in a long chain of matches.</summary>
    void FxOfPiece(string fxName, QEraseElement e, float duration, int combo = 1)
    {
        PieceLook look = PieceLook.Of(e);
        FxWithDuration(fxName, e.coordinate, duration, 0, effect => effect.Get<PieceBurst>()?.Show(look, combo));
    }

    static void Guard(Action<Node>? action, Node effect)
    {
        // An exception in a callback is logged and stops here. Otherwise it would skip the rest of
        // the step, and the effect would not return to the pool.
        try { action?.Invoke(effect); }
        catch (Exception e) { Log.Exception(e); }
    }

    /// <summary>Shakes the board, ever more weakly.</summary>
    void Shake(float strength)
    {
        QEraseMapGrid grid = mapBoard.currentMapGrid;
        // Two shakes would both set the position of the grid, so the newer one takes over,
        // whatever its strength.
        _shaking?.Kill();
        _shaking = Tween.Value(1, 0, ShakeSeconds, left =>
        {
            // While the board moves, or once another grid is current, the shake leaves the
            // position alone.
            if (mapBoard.isMoving || grid != mapBoard.currentMapGrid) return;
            (float sin, float cos) = MathF.SinCos(left * ShakeTurns * MathF.Tau);
            // The grid circles its resting place with a shrinking radius. At left = 0.5 the angle
            // is 2.25 turns, which gives an offset of (0, strength / 2). At left = 0 the offset is
            // zero, so the grid ends where it belongs.
            grid.Node.LocalPosition = new Vector2(cos, sin) * (strength * left);
        }, owner: grid.Node);
    }

    public void TweenDelay(Action callback, float duration)
    {
        // For a bot the callback is dropped and not run early, so nothing that the rules depend on
        // may be put in it.
        if (!isBot) NewSequence().Interval(duration).Call(callback);
    }

    public void PlayAudio(string name)
    {
        // An empty name stands for silence, which lets callers such as NormalErase pass one on
        // without a check.
        if (!isBot && name.Length > 0) mapBoard.GetEventComp().Send(PlaySound.Create(name));
    }

    public void IncreaseTargetDisplay(QLvTarget target)
    {
        if (!isBot) mapBoard.GetEventComp().Send(EraseIncreaseTargetDisplay.Create(target));
    }

    /// <summary>Whether the piece flies to its goal's counter, which it does while that goal is still open.</summary>
    public bool NeedFlyTarget(QEraseElement e)
    {
        // Sand, spread sand and jam are counted in place by Uncover and GenJam; a flight as well
        // would count them twice. The dialog is read without a check for a bot, so callers test
        // isBot first.
        QLvTarget target = QTargetHelper.GetTarget(e.name);
        return target is not (QLvTarget.NULL or QLvTarget.SAND or QLvTarget.SPREAD_SAND or QLvTarget.JAM)
            && !gameUI.IsTargetDisplayFinished(target);
    }

    public QEraseElementView? CreateElementView(QEraseElement? e)
    {
        // A piece that has left its cell gets no view. Delayed steps rely on this, because the
        // piece may be gone by the time they run.
        if (isBot || e is not { isInCell: true } || mapBoard.CreateElement(e) is not { } view) return null;
        view.SetVisiable(true);
        view.SetPosition(e.coordinate.x, e.coordinate.y);
        return view;
    }

    public void ReleaseElementView(QEraseElement e)
    {
        if (isBot) return;
        (e.view as QEraseElementView)?.Release();
        // With the field cleared a second release does nothing, so two animations that end the
        // same piece do not disturb each other.
        e.view = null;
    }

    /// <summary>The piece shrinks away.</summary>
    void AppendCommonErase(QEraseElement e, Sequence sequence)
    {
        // The view is looked up while the sequence is being built, not when the shrinking begins.
        if (e.view is not QEraseElementView view) return;
        // The easing lets the piece swell a little before it shrinks to nothing, and the release
        // has to follow the tween that uses the node.
        sequence.Append(view.Node.ScaleTo(0, 0.25f, Ease.InBack with { Overshoot = 3 })).Call(() => ReleaseElementView(e));
    }

    public IEraseAnim?[]? EraseWithFx(QEraseElement e, string fxName, float eraseDelay, string soundName)
    {
        if (isBot || e is null) return null;
        // The flight takes the place of the effect, its sound and the delay, and releases the view
        // itself.
        if (NeedFlyTarget(e)) return [FlyToTarget(e, true)];
        return [Anim(NewSequence().Call(() =>
        {
            PlayAudio(soundName);
            FxWithDuration(fxName, e.coordinate, 2);
        }).Interval(eraseDelay).Call(() => ReleaseElementView(e)))];
    }

    public IEraseAnim?[]? ModifyWithFx(QEraseElement oldElement, QEraseElement newElement, string fxName, float delay, string soundName)
    {
        if (isBot) return null;
        // SimpleModify gives null for a bot alone, which is ruled out above. The sound plays at
        // the start, while the effect waits for the same delay as the swap, so the change happens
        // under its cover.
        return [.. SimpleModify(oldElement, newElement, delay)!, Anim(NewSequence().Call(() =>
        {
            PlayAudio(soundName);
            FxWithDuration(fxName, oldElement.coordinate, 2, delay);
        }))];
    }

    public IEraseAnim?[]? SimpleModify(QEraseElement oldElement, QEraseElement newElement, float delay) =>
        isBot ? null : [Anim(NewSequence().Interval(delay).Call(() => SwapViews(oldElement, newElement)))];

    void SwapViews(QEraseElement oldElement, QEraseElement newElement)
    {
        // Releasing comes first because both arguments can be the same piece, as in ModifyBooster;
        // the other order would throw away the view just made.
        ReleaseElementView(oldElement);
        CreateElementView(newElement);
    }

    // ---- flights to the counters

    /// <param name="birthPos">Where in the world it begins; by default where the piece is.</param>
    public IEraseAnim? FlyToTarget(QEraseElement e, bool removeOldView, Vector2 birthPos = default)
    {
        if (isBot) return null;
        QLvTarget target = QTargetHelper.GetTarget(e.name);
        Vector2 from = mapBoard.Coordinate2WordPos(e.coordinate.x, e.coordinate.y), to = gameUI.GetTargetPosition(target);
        // The way is 0.2 seconds shorter than the life of the effect, which leaves room for the
        // two closing scale steps of 0.1 and 0.05 seconds. A distance of 1800 gives 1.2 seconds of
        // life and 1 second of way.
        float flyTime = FlyTime(Vector2.Distance(from, to)), way = flyTime - 0.2f;
        bool isTowel = e.name == QElementName.TOWEL;
        float natural = e.name == QElementName.PLANT ? 100 : isTowel ? 200 : QEraseDefine.CELL_SIZE;
        // Scales the picture to the height of the counter's icon. An icon 50 high, a natural
        // height of 100 and a board scale of 0.5 give 1.
        float endScale = gameUI.GetTargetSize(target).Y / (natural * mapBoard.contentScale);

        return Anim(NewSequence().Call(() => FxWithDuration("fx_fly_target", e.coordinate, flyTime, 0, effect =>
        {
            // The zero vector means that no place was given, so a flight cannot be told to begin
            // exactly at the world's origin.
            if (birthPos != default) effect.WorldPosition = birthPos;
            if (effect.Get<QEraseFlyElement>() is { } piece)
            {
                piece.SetElement(e);
                piece.FlyUpWithDuration(way, 256);
            }
            // The control point lies at the start's x and the counter's y, so the path first runs
            // up or down and then bends sideways towards the counter.
            var flight = new Sequence(effect).Append(effect.DoBezier(new(effect.WorldPosition.X, to.Y), to, way));
            // Joined steps run alongside the flight, so a towel turns and shrinks on its way.
            if (isTowel) flight.Join(effect.RotateTo(90, way)).Join(effect.ScaleTo(0.6f, way));
            flight.Append(effect.ScaleTo(isTowel ? 0.48f : 0.8f, 0.1f, Ease.OutSine)).Append(effect.ScaleTo(endScale, 0.05f, Ease.OutBack));
            // Released as the flying picture appears, so the piece is neither missing nor seen
            // twice.
            if (removeOldView) ReleaseElementView(e);
        }, _ =>
        {
            // Not at the end of the flight, which slow frames cut short: the counter must be told of every piece.
            PlayAudio(isTowel ? "m_towel_arrive" : "m_target_collect");
            IncreaseTargetDisplay(target);
        })));
    }

    /// <summary>Lets an effect fly to the counter in place of the piece's picture.</summary>
    public IEraseAnim? FlyToTarget(QEraseElement e, bool removeOldView, Vector2 birthPos, string fxName)
    {
        if (isBot) return null;
        QLvTarget target = QTargetHelper.GetTarget(e.name);
        Vector2 to = gameUI.GetTargetPosition(target);
        float distance = Vector2.Distance(mapBoard.Coordinate2WordPos(e.coordinate.x, e.coordinate.y), to);
        float flyTime = FlyTime(distance);
        // The effect lives for 2.2 seconds after it arrives, so the counter is told at the end of
        // the path and not when the effect finishes.
        return Anim(NewSequence().Call(() => FxWithDuration(fxName, e.coordinate, flyTime + 2, 0, effect =>
        {
            if (birthPos != default) effect.WorldPosition = birthPos;
            Vector2 start = effect.WorldPosition;
            // The path is an arc whose control point lies halfway in x and half the distance above
            // the start: from (0, 0) to (600, 800), a distance of 1000, it is (300, 500).
            effect.DoBezier(new((start.X + to.X) / 2, start.Y + distance / 2), to, flyTime - 0.2f).Then(() =>
            {
                PlayAudio("m_target_collect");
                IncreaseTargetDisplay(target);
            });
            if (removeOldView) ReleaseElementView(e);
        })));
    }

    /// <summary>
    /// The time stays between 1 and 1.5 seconds: up to a distance of 1500 it is 1, at 1800 it is
    /// 1.2, and from 2250 on it is 1.5.
    /// </summary>
    static float FlyTime(float distance) => Math.Clamp(distance / FlySpeed, 1, 1.5f);

    // ---- swaps and hints

    public IEraseAnim? Swap(QEraseElement e, bool isFrom, bool checkEnd)
    {
        if (isBot || e?.view is not QEraseElementView view) return null;
        view.EndBounce();                           // its end would put a piece that has just landed back where it landed
        Node node = view.Node;
        // The view moves to the piece's own coordinate, so the rules must have exchanged the
        // coordinates before this call.
        Vector2 place = e.coordinate.ToMapPosition();
        float seconds = Seconds(Config.SWAP_SEG);
        Sequence sequence = NewSequence().Call(() =>
        {
            PlayAudio("m_exchange");
            // The piece that was not moved by the player is drawn above the other while they
            // cross; the last step resets its layer.
            if (!isFrom && e.view == view) node.SortingLayer = SortingLayer.Effect;
        });
        // The two inserted scalings run during the move: one piece dips to 0.8 and the other
        // swells to 1.2 by half time, and both are back at 1 on arrival.
        sequence.Append(node.LocalMoveFlat(place, seconds))
            .Insert(0, node.ScaleTo(isFrom ? 0.8f : 1.2f, seconds / 2))
            .Insert(seconds / 2, node.ScaleTo(1, seconds / 2));
        return Anim(sequence.Call(() =>
        {
            // If the piece was erased or got another view during the swap, this node is no longer
            // its own and is left alone.
            if (e.view != view) return;
            node.SortingLayer = null;
            node.Scale = Vector2.One;
            // Takes the coordinate held at the end, which may differ from the place read at the
            // start.
            if (checkEnd) view.SetPosition(e.coordinate.x, e.coordinate.y);
        }));
    }

    public void SwapEffect(QEraseElement e, bool horizontal)
    {
        if (isBot || e.view is not QEraseElementView view) return;
        Vector2 end = mapBoard.Coordinate2WordPos(e.coordinate.x, e.coordinate.y);
        FxWithDuration("fx_cuowu", e.coordinate, 0.6f, 0, effect =>
        {
            if (!horizontal) effect.Rotation = 90;
            // The effect sits midway between where the view is now and the cell of the piece, so
            // it has to be called while the view is away from that cell.
            effect.WorldPosition = (view.Node.WorldPosition + end) / 2;
        });
    }

    public IEraseAnim? SpecialSwapEffect(QCoordinate from, QCoordinate to) => isBot ? null : Anim(NewSequence().Call(() =>
    {
        PlayAudio("m_combine_special");
        FxWithDuration("fx_ronghe", from, 2, 0, effect =>
        {
            // The effect lies along the row by nature and is turned for two cells in one column.
            // The first cell serves for this choice, as the effect is then moved to the second.
            effect.Rotation = from.x == to.x ? 90 : 0;
            effect.LocalPosition = to.ToMapPosition();
        });
    }));

    /// <summary>Plays a piece's hint animation, or a shake when a cover holds it.</summary>
    public void Hint(QEraseElement e, bool canSwap)
    {
        if (isBot || e.view is not QEraseElementView { Node: { } node }) return;
        // Owned by the piece's node and not returned, so it runs by itself. Both variants end at
        // the resting value, scale 1 or rotation 0, and leave the piece as it was.
        var sequence = new Sequence(node);
        if (canSwap)
            sequence.Append(node.ScaleTo(1.2f, 0.2f)).Append(node.ScaleTo(0.8f, 0.2f, Ease.InBack)).Append(node.ScaleTo(1.1f, 0.2f))
                .Append(node.ScaleTo(0.9f, 0.2f, Ease.InBack)).Append(node.ScaleTo(1, 0.4f, Ease.OutBounce));
        else
            sequence.Append(node.RotateTo(-10, 0.15f, Ease.InSine)).Append(node.RotateTo(10, 0.3f, Ease.InSine))
                .Append(node.RotateTo(-10, 0.3f, Ease.InSine)).Append(node.RotateTo(0, 0.15f, Ease.InSine));
    }

    // ---- blasts push the pieces around them

    public void BombAreaPush(QCoordinate co, int range, int force, float speed, float delay)
    {
        // Walks the square around the centre and skips what lies outside the circle or the map.
        // The range has to be 1 or more, because the delay is divided by it.
        for (int dx = -range; dx <= range; dx++)
            for (int dy = -range; dy <= range; dy++)
            {
                var way = new Vector2(dx, dy);
                float distance = way.Length();
                QCoordinate cell = co + new QCoordinate(dx, dy);
                if (distance > range || !cell.IsInBox(eraseMap.width, eraseMap.height)) continue;
                // The centre has no direction; zero avoids a division by zero and leaves that
                // piece without a push.
                Vector2 direction = distance <= 0.00001f ? Vector2.Zero : way / distance;
                // Force fades towards the rim while the delay grows. With range 2 and force 10,
                // the cell (1, 0) gets 10 after half the speed value, and (2, 0) gets 0 after the
                // whole of it. The speed is thus the time the blast takes to reach the rim.
                PushCell(cell, (range - distance) * force * direction, delay + distance / range * speed);
            }
    }

    public void LinePush(QCoordinate co, QDirection dir, int len, float speed, int range, int force, float delay, bool includeStart)
    {
        Vector2 ahead = QEraseDefine.DirectionToVec(dir);
        var step = new QCoordinate((int)ahead.X, (int)ahead.Y);
        // A unit step across the line: for (1, 0) or (-1, 0) it is (0, 1).
        var aside = new QCoordinate(Math.Abs(step.y), Math.Abs(step.x));
        // Starting at 1 leaves out the first cell, for callers that push the same cell in another
        // direction. With a length of 0 the first cell alone is pushed, if it is included.
        for (int i = includeStart ? 0 : 1; i <= len; i++)
        {
            QCoordinate cell = co + step * i;
            if (!cell.IsInBox(eraseMap.width, eraseMap.height)) return;
            PushCell(cell, ahead * force, delay + i * speed);
            // The neighbours on both sides are pushed away from the line with half the force, up
            // to 0.2 seconds ahead of the line itself. The maximum keeps a short delay from
            // becoming negative.
            for (int j = -range; j <= range; j++)
                if (j != 0) PushCell(cell + aside * j, new Vector2(aside.x, aside.y) * (Math.Sign(j) * force * 0.5f),
                    MathF.Max(0, delay - 0.2f) + i * speed);
        }
    }

    public void PushCell(QCoordinate co, Vector2 f, float delay)
    {
        // The topmost piece counts, so one under a cover does not move. Of the object layer,
        // normal pieces, coins, tires and jam bags give way, provided their view has a body;
        // others stand still.
        QEraseElement? top = eraseMap.GetCell(co)?.GetTopElement(QElementLayer.OBJECT);
        if (top is { layer: QElementLayer.OBJECT, view: QEraseElementView { body: { } body } }
            && top.group is QElementGroup.NORMAL or QElementGroup.COIN or QElementGroup.TIRE or QElementGroup.JAM_BAG)
            body.AddForce(f, delay);
    }

    // ---- announcements

    public void SwapFinished() => mapBoard.GetEventComp().Send(SwapFinish.Create());
    /// <summary>
    /// Unlike sounds and counter updates, these announcements are sent for a bot too, so whoever
    /// waits for them goes on in both cases.
    /// </summary>
    public void DoubleTapFinished() => mapBoard.GetEventComp().Send(DoubleTapFinish.Create());
    public void MatchAnimDone() => mapBoard.GetEventComp().Send(GameMatchAnimDone.Create());
    public void WaitsForInput() => mapBoard.GetEventComp().Send(GameMatchWaitForInput.Create());
    public void MagicExplored(QEraseElement e) => mapBoard.GetEventComp().Send(EraseMagicExplore.Create(e));
    public void TargetNeedIncreased(QLvTarget target) => mapBoard.GetEventComp().Send(EraseIncreaseTargetNeedDisplay.Create(target));
}
