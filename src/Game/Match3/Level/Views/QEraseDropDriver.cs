namespace QMatch3;

/// <summary>
/// Shows the falls that the rules have decided. The rules move pieces from cell to cell at once and leave their steps in each piece;
/// here they become one smooth fall.
/// </summary>
public sealed class QEraseDropDriver
{
    const int StepsPerSecond = 50;
    const float Behind = 0.97f;                     // a little slower than the rules, so that a piece never stops to wait for its next step
    const float BounceRatio = 80;

    float initSpeed, maxSpeed, accelerate;
    QEraseMap map = null!;
    bool isDropping;

    /// <summary>A piece was moved in the last frame.</summary>
    public bool isDroping => isDropping;

    public void Init(QEraseMap map)
    {
        this.map = map;
        QSegmentConfig config = QEraseConfig.segConfig;
        float rate = (float)StepsPerSecond / config.FALL_INTERVAL * Behind;
        initSpeed = rate * config.FALL_INIT_SPEED;
        maxSpeed = rate * config.FALL_MAX_SPEED;
        accelerate = rate * config.FALL_ACCELERATION;
    }

    public void Advance(float dt)
    {
        isDropping = false;
        for (int x = 0; x < map.width; x++)
            for (int y = 0; y < map.height; y++)
                if (map.GetCell(x, y) is { } cell && cell.FirstToFall() is { view: QEraseElementView { IsFlying: false } view } lead)
                    Fall(cell, lead, view, dt);
    }

    /// <summary>The seconds that a fall over that distance takes, from that starting speed.</summary>
    public float CalculateTime(float speed, float distance) => speed >= maxSpeed
        ? QEraseDefine.CELL_SIZE / speed
        : (MathF.Sqrt(2 * accelerate * distance + speed * speed) - speed) / accelerate;

    /// <summary>Fades all pieces of a cell.</summary>
    public void DoAlpha(QEraseCell cell, float from, float to, float duration)
    {
        for (QElementLayer layer = QElementLayer.CIRRUS; layer <= QElementLayer.OBJECT; layer++)
            if (ViewIn(cell, layer) is { } view) view.DoAlpha(from, to, duration);
    }

    void Fall(QEraseCell cell, QEraseElement lead, QEraseElementView view, float dt)
    {
        isDropping = true;
        QDropInfo drop = lead.dropInfo;
        float before = MathF.Max(initSpeed, drop.fallingSpeed), speed = MathF.Min(maxSpeed, before + accelerate * dt);
        drop.fallingSpeed = speed;
        float way = (int)(before + speed) / 2 * dt;
        while (way > 0 && drop.hasMove)
        {
            if (!drop.currentMove.triggered) Begin(cell, ref drop.currentMove, view, speed);
            Vector2 target = drop.currentMove.to.ToMapPosition(), place = view.Node.LocalPosition;
            float distance = Vector2.Distance(place, target);
            if (distance >= way)
            {
                MoveAll(cell, lead, view, Vector2.Lerp(place, target, way / distance));
                return;
            }
            Arrive(cell, target, speed);
            way -= distance;
        }
    }

    void Begin(QEraseCell cell, ref QDropInfo.Move move, QEraseElementView view, float speed)
    {
        move.triggered = true;
        if (move.dropType == QEraseDropType.NORMAL) return;
        float seconds = CalculateTime(speed, QEraseDefine.CELL_SIZE);
        if (move is { dropType: QEraseDropType.AIR, state: 1 })
        {
            DoAlpha(cell, 1, 0, seconds);
            return;
        }
        QCoordinate start = move.dropType == QEraseDropType.AIR ? move.from : move.to + QDirection.TOP;
        view.EndBounce();
        view.SetPosition(start.ToMapPosition());
        DoAlpha(cell, 0, 1, seconds);
    }

    static void MoveAll(QEraseCell cell, QEraseElement lead, QEraseElementView view, Vector2 place)
    {
        view.EndBounce();
        view.SetPosition(place);
        if (lead.layer == QElementLayer.OBJECT) return;
        for (QElementLayer layer = lead.layer + 1; layer <= QElementLayer.OBJECT; layer++)
        {
            if (ViewIn(cell, layer) is not { } covered) continue;
            covered.EndBounce();
            covered.SetPosition(place);
        }
    }

    static void Arrive(QEraseCell cell, Vector2 target, float speed)
    {
        for (QElementLayer layer = QElementLayer.CIRRUS; layer <= QElementLayer.OBJECT; layer++)
        {
            if (cell.Get(layer, QCellShape.CENTER) is not { view: QEraseElementView view, dropInfo: { hasMove: true } drop }) continue;
            drop.finishCurrentMove();
            view.EndBounce();
            view.SetPosition(target);
            if (drop.hasMove) continue;
            drop.fallingSpeed = 0;
            view.DoBounce(target.Y, speed / BounceRatio);
        }
    }

    static QEraseElementView? ViewIn(QEraseCell cell, QElementLayer layer) => cell.Get(layer, QCellShape.CENTER)?.view as QEraseElementView;
}
