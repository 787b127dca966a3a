namespace QMatch3;

/// <summary>The recurring drop step of a board: pieces fall and come in, cascades are found, and the end of a turn is noticed.</summary>
public sealed class QDropSegment() : QTimelineSegmentBase(ETimelineSegmentType.Drop)
{
    const int CellLength = 128;                     // the length of one cell, in the unit of the fall speeds

    QEraseFlow _eraseFlow = null!;
    readonly QEraseMsgResponse _rsp = new();

    public void Init(QEraseFlow flow)
    {
        _eraseFlow = flow;
        _segCount = QEraseConfig.segConfig.FALL_INTERVAL;
    }

    public override void OnSegmentTriggered()
    {
        if (_eraseFlow.isWaitingForInput) return;
        if (!_eraseFlow.SkipDropStep())
        {
            bool isBusy = Step(out bool hasArrivals);
            _eraseFlow.NoteDropStep(foundNothing: !isBusy && !hasArrivals);
            if (isBusy) return;
        }
        // A cell that has only waited in this step may be filled in the next one.
        if (_eraseFlow.timeline.AllSegmentCount() != 1 || _eraseFlow.eraseMap.HasDropDelay) return;
        // The last piece to land may be a collectable on its exit. It counts in this turn, which may be the level's last.
        if (!LetArrivalsLeave()) _eraseFlow.ChainOver();
    }

    public override void OnSegmentEnd() => _eraseFlow.timeline.InsertDropSegment(_eraseFlow);

    // False when nothing moves and nothing matches.
    bool Step(out bool hasArrivals)
    {
        hasArrivals = LetArrivalsLeave();
        bool isMoving = MoveFallingPieces();
        if (StartFalls() || isMoving) return true;

        var cascades = _eraseFlow.AutoMatchPattern();
        _eraseFlow.InsertMsgsToTimeline(cascades);
        return cascades.Count > 0;
    }

    bool LetArrivalsLeave()
    {
        _rsp.Reuse();
        if (!QStableUtil.StablizeDropDone(_rsp, _eraseFlow)) return false;
        _eraseFlow.PlayRsp(_rsp);
        _eraseFlow.InsertMsgsToTimeline(_rsp.patterns);
        return true;
    }

    // All pieces of a cell fall with the uppermost falling one. A cover that was laid over it in mid-fall stays where it is.
    bool MoveFallingPieces()
    {
        var config = QEraseConfig.segConfig;
        var map = _eraseFlow.eraseMap;
        var falling = _eraseFlow.FallingPieces;
        bool isMoving = !_eraseFlow.isAi && HasFallsToShow(map);
        foreach (var e in falling)
        {
            if (!IsFalling(e)) continue;
            var cell = map.GetCell(e.coordinate)!;
            if (FirstFalling(cell) != e) continue;
            e.SetCommonValue(QEraseElement.CommonIntKey.FALL_ENDED, 0);

            int length = e.GetCommonValue(QEraseElement.CommonIntKey.FALLING_LEN);
            if (length < 1) continue;
            int speed = e.GetCommonValue(QEraseElement.CommonIntKey.FALLING_SPEED);
            int newSpeed = Math.Min(config.FALL_MAX_SPEED, speed + config.FALL_ACCELERATION);
            length -= (speed + newSpeed) / 2;
            if (length >= 1)
            {
                e.SetCommonValue(QEraseElement.CommonIntKey.FALLING_LEN, length);
                e.SetCommonValue(QEraseElement.CommonIntKey.FALLING_SPEED, newSpeed);
                isMoving = true;
            }
            else Land(cell, e.layer);
        }
        falling.RemoveAll(static e => !IsFalling(e));
        return isMoving;
    }

    static QEraseElement? FirstFalling(QEraseCell cell)
    {
        for (var layer = QElementLayer.CIRRUS; layer <= QElementLayer.OBJECT; layer++)
            if (cell.Get(layer, QCellShape.CENTER) is { } e && IsFalling(e)) return e;
        return null;
    }

    static bool IsFalling(QEraseElement e) => e.isInCell && e.GetCommonValue(QEraseElement.CommonIntKey.FALLING) != 0;

    // Whether the view still has falls to show that the rules have finished.
    static bool HasFallsToShow(QEraseMap map)
    {
        for (int x = 0; x < map.width; x++)
            for (int y = 0; y < map.height; y++)
                if (map.GetCell(x, y)?.FirstToFall() is not null) return true;
        return false;
    }

    static void Land(QEraseCell cell, QElementLayer topLayer)
    {
        for (var layer = topLayer; layer <= QElementLayer.OBJECT; layer++)
        {
            if (cell.Get(layer, QCellShape.CENTER) is not { } e) continue;
            e.SetCommonValue(QEraseElement.CommonIntKey.FALLING, 0);
            e.SetCommonValue(QEraseElement.CommonIntKey.FALL_ENDED, 1);
            e.SetCommonValue(QEraseElement.CommonIntKey.FALLING_SPEED, QEraseConfig.segConfig.FALL_INIT_SPEED);
        }
    }

    bool StartFalls()
    {
        var moved = _eraseFlow.DropOneSeg();
        if (moved == null) return false;
        _eraseFlow.timeline.TraceFalls(moved);
        foreach (var e in moved)
        {
            if (e.GetCommonValue(QEraseElement.CommonIntKey.FALLING) == 0) _eraseFlow.FallingPieces.Add(e);
            e.SetCommonValue(QEraseElement.CommonIntKey.FALLING, 1);
            e.SetCommonValue(QEraseElement.CommonIntKey.FALLING_LEN, CellLength);
            if (e.GetCommonValue(QEraseElement.CommonIntKey.FALLING_SPEED) < 1)
                e.SetCommonValue(QEraseElement.CommonIntKey.FALLING_SPEED, QEraseConfig.segConfig.FALL_INIT_SPEED);
        }
        return true;
    }
}
