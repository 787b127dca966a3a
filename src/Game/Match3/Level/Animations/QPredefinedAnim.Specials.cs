/*
 * Shows special pieces being formed from others and going off as lines, crosses, bombs or colour
 * rays. The Combie methods move, shrink or grow the pieces that merge; the line methods join
 * rockets, sent by SendRocket, with pushes along the same cells, made through PushRow and
 * PushColumn. What a method returns is a set of animations that run side by side, so their delays
 * have to agree with one another. Arrays handed in by the rules are copied before a later step
 * reads them.
 */
namespace QMatch3;

// Special pieces: how they come about, and what happens when they go off.
public sealed partial class QPredefinedAnim
{
    // ---- pieces gather

    public IEraseAnim?[]? CombieToSpecial(QEraseElement e, QCoordinate to)
    {
        // Together these take 0.16 seconds, which has to be less than the time of the move,
        // because the last squash gets what is left.
        const float SquashSeconds = 0.06f, HoldSeconds = 0.1f;
        if (isBot || e is null) return null;
        // The old view is kept by the flight, since the move below still needs it and releases it
        // at its end.
        IEraseAnim? flight = NeedFlyTarget(e) ? FlyToTarget(e, false) : null;
        // Without a view there is nothing to move, but the piece still counts for its goal.
        if (e.view is not QEraseElementView { Node: { } node }) return [flight];
        // The move starts 0.06 seconds late. For a configured time of 0.4 seconds it runs for 0.35
        // and ends at 0.41, while the squash takes 0.06 + 0.1 + 0.19 = 0.35 and is over just
        // before the view is released.
        float seconds = Seconds(Config.Combie_Special_Seg) - 0.05f;
        IEraseAnim move = Anim(NewSequence().Interval(0.06f).Call(() => PlayAudio("m_combine"))
            .Append(node.LocalMoveFlat(to.ToMapPosition(), seconds, Ease.InSine)).Call(() => ReleaseElementView(e)));

        // The piece is squashed: first across its direction of flight, then along it.
        IEraseAnim? squash = null;
        // A piece in the same column flies upright: it goes to (0.8, 1.1), then to (0.8, 0.5). In
        // the same row the two axes change places. A piece that shares neither row nor column is
        // moved without a squash.
        bool isUpright = e.coordinate.x == to.x;
        if (isUpright || e.coordinate.y == to.y)
            squash = Anim(NewSequence()
                .Append(node.ScaleTo(isUpright ? new Vector2(0.8f, 1.1f) : new(1.1f, 0.8f), SquashSeconds)).Interval(HoldSeconds)
                .Append(node.ScaleTo(isUpright ? new Vector2(0.8f, 0.5f) : new(0.5f, 0.8f), seconds - SquashSeconds - HoldSeconds)));
        return [move, squash, flight];
    }

    /// <summary>
    /// The piece vanishes where it stands: it waits 0.15 seconds, shrinks for 0.15 seconds and then
    /// loses its view.
    /// </summary>
    public IEraseAnim?[]? CombieErase(QEraseElement e)
    {
        if (isBot || e is null) return null;
        IEraseAnim? flight = NeedFlyTarget(e) ? FlyToTarget(e, false) : null;
        if (e.view is not QEraseElementView view) return [flight];
        return [Anim(NewSequence().Interval(0.15f).Append(view.Node.ScaleTo(0, 0.15f)).Call(() => ReleaseElementView(e))), flight];
    }

    public IEraseAnim?[]? CombieTurn(QEraseElement e, float delay)
    {
        if (CreateElementView(e) is not { Node: { } node }) return null;
        // The view exists from the call on, but at size zero it stays unseen until the effect has
        // run for 0.15 seconds.
        node.Scale = Vector2.Zero;
        return [Anim(NewSequence().Call(() => FxWithDuration("fx_ronghe_A", e.coordinate, 2)).Interval(0.15f)
            .Append(node.ScaleTo(1, Seconds(Config.Combie_Special_Seg) - 0.05f, Ease.OutBack with { Overshoot = 3.5f })))];
    }

    // ---- lines

    /// <summary>Two rockets that leave a cell along its row. A burst shows where one is stopped on the board.</summary>
    public IEraseAnim? RocketLineH(QCoordinate center, QCoordinate leftEnd, QCoordinate rightEnd, float delay, int color) =>
        isBot ? null : Anim(NewSequence().Call(() =>
        {
            // The unturned rocket points right, so the left one is turned by 180 degrees. The cell
            // counts are distances from the centre and set the flying time.
            SendRocket(center, new(-1, 0), leftEnd, center.x - leftEnd.x, 180, delay, color);
            SendRocket(center, new(1, 0), rightEnd, rightEnd.x - center.x, 0, delay, color);
        }).Interval(delay).Call(() => PlayAudio("m_line_erase")));

    /// <summary>Two rockets that leave a cell along its column.</summary>
    public IEraseAnim? RocketLineV(QCoordinate center, QCoordinate upEnd, QCoordinate downEnd, float delay, int color) =>
        isBot ? null : Anim(NewSequence().Call(() =>
        {
            // Up is the direction of growing y here, so the upper end has the larger y and the
            // rocket is turned by 90 degrees.
            SendRocket(center, new(0, 1), upEnd, upEnd.y - center.y, 90, delay, color);
            SendRocket(center, new(0, -1), downEnd, center.y - downEnd.y, -90, delay, color);
        }).Interval(delay).Call(() => PlayAudio("m_line_erase")));

    void SendRocket(QCoordinate center, QCoordinate step, QCoordinate end, int cells, float angle, float delay, int color)
    {
        // Time grows with the number of cells, so rockets keep one pace whatever the length of the
        // line. An end that lies behind the start counts as 0 cells, which keeps the time from
        // becoming negative.
        float seconds = Seconds(Config.LINE_ERASE_GAP_SEG * Math.Max(cells, 0));
        // The rocket appears at once, one cell out from the centre, and waits there for the delay.
        // Its life therefore covers the delay, the flight and the extra time before removal.
        FxWithDuration(QEraseDefine.GetRocketFxByColor(color), center + step,
            delay + seconds + Config.LINE_ERASE_EFFECT_REMOVE_DELAY, 0, rocket =>
        {
            rocket.Rotation = angle;
            rocket.Get<PieceBurst>()?.Show(PieceLook.OfColor(color));
            rocket.LocalMoveFlat(end.ToMapPosition(), seconds, Ease.Linear).After(delay);
        });
        if (end.IsInBox(mapBoard.currentMapGrid.width, mapBoard.currentMapGrid.height))
            FxWithDuration(QEraseDefine.fx_dj_daodan_b, end, 1, seconds);
    }

    /// <summary>
    /// The push and the effect of the bomb begin at once, the rockets after the configured wait.
    /// The two animations are separate, so both must be played.
    /// </summary>
    public IEraseAnim?[]? LineHErase(
        QEraseElement e, QCoordinate leftEnd, QCoordinate rightEnd, int color, bool removeView, bool hasBomb, string fxName) =>
        isBot ? null : [Anim(NewSequence().Call(() =>
        {
            BeginLine(e, removeView, hasBomb, fxName, 0);
            PushRow(e.coordinate, leftEnd, rightEnd);
        })), RocketLineH(e.coordinate, leftEnd, rightEnd, Seconds(Config.LINE_ERASE_WAIT_SEG), color)];

    public IEraseAnim?[]? LineVErase(
        QEraseElement e, QCoordinate upEnd, QCoordinate downEnd, int color, bool removeView, bool hasBomb, string fxName) =>
        isBot ? null : [Anim(NewSequence().Call(() =>
        {
            BeginLine(e, removeView, hasBomb, fxName, -90);
            PushColumn(e.coordinate, upEnd, downEnd);
        })), RocketLineV(e.coordinate, upEnd, downEnd, Seconds(Config.LINE_ERASE_WAIT_SEG), color)];

    void BeginLine(QEraseElement e, bool removeView, bool hasBomb, string fxName, float angle)
    {
        // The caller decides about the view, which is kept when something else is going to release
        // it.
        if (removeView) ReleaseElementView(e);
        if (hasBomb) FxWithDuration(fxName, e.coordinate, 4, 0, effect => effect.Rotation = angle);
    }

    void PushRow(QCoordinate from, QCoordinate leftEnd, QCoordinate rightEnd)
    {
        // The starting cell belongs to the left half alone, or it would be pushed twice. From x =
        // 4 with ends 1 and 6, the left half covers 4 to 1 and the right half 5 and 6.
        PushLine(from, QDirection.LEFT, from.x - leftEnd.x, true);
        PushLine(from, QDirection.RIGHT, rightEnd.x - from.x, false);
    }

    void PushColumn(QCoordinate from, QCoordinate upEnd, QCoordinate downEnd)
    {
        PushLine(from, QDirection.TOP, upEnd.y - from.y, true);
        PushLine(from, QDirection.BOTTOM, from.y - downEnd.y, false);
    }

    void PushLine(QCoordinate from, QDirection direction, int cells, bool includeStart) =>
        LinePush(from, direction, cells, Config.PUSH_LINE_SPEED, Config.PUSH_LINE_AREA, Config.PUSH_LINE_FORCE,
            Config.PUSH_LINE_DELAY, includeStart);

    /// <summary>
    /// The cross is centred on the first piece; the second one merely loses its view.
    /// </summary>
    public IEraseAnim?[]? LineCross(
        QEraseElement ef, QEraseElement et, QCoordinate leftEnd, QCoordinate rightEnd, QCoordinate upEnd, QCoordinate downEnd)
    {
        if (isBot) return null;
        float wait = Seconds(Config.LINE_ERASE_WAIT_SEG);
        return [Anim(NewSequence().Call(() =>
        {
            ReleaseElementView(ef);
            ReleaseElementView(et);
            FxWithDuration(QEraseDefine.fx_dj_daodan_b, ef.coordinate, 4);
            PushRow(ef.coordinate, leftEnd, rightEnd);
            PushColumn(ef.coordinate, upEnd, downEnd);
            Shake(6);
        })), RocketLineH(ef.coordinate, leftEnd, rightEnd, wait, -1), RocketLineV(ef.coordinate, upEnd, downEnd, wait, -1)];
    }

    /// <param name="edges">The ends of the three rows to the left, then to the right; then of the three columns below, then above.</param>
    public IEraseAnim?[]? ThreeLineErase(QEraseElement center, QEraseElement other, int[,] edges)
    {
        if (isBot) return null;
        edges = (int[,])edges.Clone();              // the rules reuse their array before the last rocket starts
        QCoordinate c = center.coordinate;
        float wait = Seconds(Config.LINE_ERASE_THREE_WAIT_SEG);
        // The rows charge first, and their rockets take off after the wait, at the moment the two
        // views go. After the interval the columns charge and wait in the same way.
        return [Anim(NewSequence().Call(() =>
        {
            Charge();
            for (int k = 0; k < 3; k++)
            {
                // The three rows are centred on the piece: for y = 4 they are 3, 4 and 5.
                int row = c.y - 1 + k;
                // Built inside a running step, so the rockets are started here; they are not part
                // of the returned array.
                RocketLineH(new(c.x, row), new(edges[0, k], row), new(edges[1, k], row), wait, -1)?.Play();
            }
        }).Interval(wait).Call(() =>
        {
            ReleaseElementView(center);
            ReleaseElementView(other);
        }).Interval(Seconds(Config.LINE_ERASE_THERR_INTERVAL)).Call(() =>
        {
            Charge();
            for (int k = 0; k < 3; k++)
            {
                int column = c.x - 1 + k;
                // The upper end comes from index 3 and the lower from index 2, the reverse of the
                // order in which RocketLineV takes them from the array.
                RocketLineV(new(column, c.y), new(column, edges[3, k]), new(column, edges[2, k]), wait, -1)?.Play();
            }
        }))];

        void Charge()
        {
            FxWithDuration("FX_QY_heng_bao", c, 2);
            Shake(10);
        }
    }

    // ---- bombs and colours

    public IEraseAnim?[]? SuperBombErase(QEraseElement center, QEraseElement another) => isBot ? null : [Anim(NewSequence().Call(() =>
    {
        ReleaseElementView(center);
        ReleaseElementView(another);
        FxWithDuration("FX_baozha_C", center.coordinate, 4);
        // The push and the shake are given the same wait, so the board shakes as the innermost
        // pieces are hit.
        BombAreaPush(center.coordinate, Config.PUSH_DOUBLE_BOMB_AREA, Config.PUSH_BOMB_FORCE,
            Config.PUSH_BOMB_SPEED, Config.PUSH_DOUBLE_BOMB_WAIT);
        TweenDelay(() => Shake(18), Config.PUSH_DOUBLE_BOMB_WAIT);
    }).Interval(0.4f).Call(() => PlayAudio("m_double_bomb")))];

    public IEraseAnim?[]? FullScreenErase(QEraseElement from, QEraseElement to) => isBot ? null : [Anim(NewSequence().Call(() =>
    {
        PlayAudio("m_color_color");
        FxWithDuration("FX_ts_C", from.coordinate, 2);
        Shake(14);
    }).Interval(Seconds(Config.FULLSCREEN_DELAY)).Call(() =>
    {
        // Both pieces stay visible during the announcing effect and go when the delay is over.
        ReleaseElementView(from);
        ReleaseElementView(to);
    }))];

    public IEraseAnim?[]? MagicErase(
        QEraseElement center, QEraseElement magic, QCoordinate[]? targets, uint[]? delayTimes, uint[]? rayTimes, uint duration)
    {
        if (isBot) return null;
        // With no targets there is no wheel and no ray, yet the magic piece must still lose its
        // view, so that is done at once.
        if (targets is not { Length: > 0 } || delayTimes is null || rayTimes is null)
        {
            ReleaseElementView(magic);
            return null;
        }

        // The rules reuse these lists before the last ray is shown.
        QCoordinate[] struck = [.. targets];
        uint[] delays = [.. delayTimes], flights = [.. rayTimes];
        float seconds = Seconds(duration);
        return [Anim(NewSequence().Call(() =>
        {
            FxWithDuration("fx_ts_B", center.coordinate, seconds, 0, wheel =>
            {
                // The ball at the hub of the wheel takes the picture of the centre piece.
                if (wheel.Find("ball")?.Get<Image>() is { } ball) ball.Picture = QEraseElementPool.Instance.PictureOf(center);
            });
            PlayAudio("m_color_erase");
            // The three arrays run in parallel: entry i of the delays and flights belongs to
            // target i, so both need at least as many entries as there are targets.
            for (int i = 0; i < struck.Length; i++) Strike(center.coordinate, struck[i], Seconds(delays[i]), Seconds(flights[i]), seconds);
        }).Interval(seconds).Call(() => ReleaseElementView(magic)))];
    }

    /// <summary>A ray flies to a cell, whose piece glows until all targets vanish together.</summary>
    void Strike(QCoordinate from, QCoordinate to, float delay, float flight, float end)
    {
        // Read before the ray leaves, because the piece may be gone by the time the later effects
        // begin.
        PieceLook look = PieceLook.Of(eraseMap.GetElement(to, QElementLayer.OBJECT, QCellShape.CENTER));
        Action<Node> paint = effect => effect.Get<PieceBurst>()?.Show(look);
        // The ray stays for a second after it arrives.
        FxWithDuration("FX_ts_tuowei", from, flight + 1, delay, ray =>
        {
            paint(ray);
            ray.LocalMoveFlat(to.ToMapPosition(), flight);
        });
        // The glow fills the time from arrival to the common end. With an end of 2, a delay of 0.5
        // and a flight of 0.3 it starts at 0.8 and lasts 1.2. A ray that arrives after the end
        // gets a glow of length 0.
        FxWithDuration("FX_ts_A", to, MathF.Max(end - delay - flight, 0), delay + flight, paint);
        FxWithDuration("FX_ts_D", to, 1, end, paint);
    }
}
