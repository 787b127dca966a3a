namespace QMatch3;

// What the player can still do here, and how the board is rearranged when that is nothing.
public sealed partial class QEraseMap
{
    const int MaxShuffles = 50;
    const int MaxRedraws = 30;

    public bool HasPossibleMove()
    {
        for (int x = 0; x < width; x++)
            for (int y = 0; y < height; y++)
            {
                var co = new QCoordinate(x, y);
                if (GetCell(co) is not { } cell) continue;
                if (cell.MsgTarget(QEraseDefine.MSG_DOUBLE_TAP, QCellShape.CENTER) != null) return true;
                foreach (QDirection direction in QEraseDefine.ALL_DIRS)
                    if (IsMove(co, co + direction)) return true;
            }
        return false;
    }

    /// <summary>These two can be swapped, and it would do something.</summary>
    internal bool IsMove(QCoordinate co, QCoordinate n) =>
        CanSwap(co, n) && (IsCombination(co, n) || QPatternUtil.WouldMatch(this, co, n));

    bool IsCombination(QCoordinate co, QCoordinate n) => QSwapOverUtil.GetActionName(
        ObjectOrEmpty(co).GetGroupString(), ObjectOrEmpty(n).GetGroupString()) != QSwapOverUtil.DEFAULT_ACTION;

    QEraseElement ObjectOrEmpty(QCoordinate co) => GetCell(co)!.GetOrEmpty(QElementLayer.OBJECT, QCellShape.CENTER);

    /// <summary>
    /// A move to show: two cells to swap, or the pieces that a swap would match, where they stand now. Null when there is
    /// none; a piece that waits for a double tap is no hint.
    /// </summary>
    public QCoordinate[]? GetHintMove()
    {
        for (int x = 0; x < width; x++)
            for (int y = 0; y < height; y++)
                foreach (QDirection direction in QEraseDefine.ALL_DIRS)
                {
                    var co = new QCoordinate(x, y);
                    QCoordinate n = co + direction;
                    if (!CanSwap(co, n)) continue;
                    if (IsCombination(co, n)) return [co, n];
                    if (MatchAfterSwap(co, n) is { } pieces) return pieces;
                }
        return null;
    }

    QCoordinate[]? MatchAfterSwap(QCoordinate co, QCoordinate n)
    {
        QEraseElement[] swapped = [ObjectOrEmpty(co), ObjectOrEmpty(n)];
        QEraseElement[]? pieces = null;
        SwapElement(co, n);
        try
        {
            if (QPatternUtil.FindOneErasePattern(this, swapped) is { } pattern)
                pieces = Array.ConvertAll(pattern.elements, ObjectOrEmpty);
        }
        finally
        {
            SwapElement(co, n);
        }
        return pieces == null ? null : Array.ConvertAll(pieces, piece => piece.coordinate);
    }

    /// <summary>Rearranges the board until it offers a move and no match. False when nothing was changed.</summary>
    /// <param name="force">Also when there is a move already.</param>
    public bool CheckAndShuffle(bool force)
    {
        if (!force && HasPossibleMove()) return false;

        var collected = new List<QEraseElement>();
        var places = new List<QCoordinate>();
        for (int x = 0; x < width; x++)
            for (int y = 0; y < height; y++)
            {
                if (GetCell(x, y) is not { canShuffle: true } cell) continue;
                if (cell.Get(QElementLayer.OBJECT, QCellShape.CENTER) is not { } piece) continue;
                collected.Add(piece);
                places.Add(piece.coordinate);
                cell.Remove(QElementLayer.OBJECT, QCellShape.CENTER);
            }

        QEraseElement[] pieces = [.. collected];
        for (int attempt = 1; ; attempt++)
        {
            QEraseRandom.ArrayShuffle(pieces);
            if (TryPlace(pieces, places) && HasPossibleMove()) return true;
            foreach (QCoordinate place in places) GetCell(place)!.Remove(QElementLayer.OBJECT, QCellShape.CENTER);
            if (attempt <= MaxShuffles) continue;

            RuleLog.Info("shuffleRound = " + attempt); // no fault of the rules: some boards have no move in any order
            for (int i = 0; i < places.Count; i++) SetElement(places[i], collected[i], true);
            return false;
        }
    }

    // Later places are still empty, so a match can only be made with what already stands.
    bool TryPlace(QEraseElement[] pieces, List<QCoordinate> places)
    {
        for (int j = 0; j < pieces.Length; j++)
        {
            SetElement(places[j], pieces[j], true);
            for (int redraws = 0; QPatternUtil.HasEasyPattern(this, places[j]); redraws++)
            {
                if (redraws == MaxRedraws || j == pieces.Length - 1) return false;
                int k = QEraseRandom.Range(j + 1, pieces.Length - 1);
                (pieces[j], pieces[k]) = (pieces[k], pieces[j]);
                GetCell(places[j])!.Remove(QElementLayer.OBJECT, QCellShape.CENTER);
                SetElement(places[j], pieces[j], true);
            }
        }
        return true;
    }

    /// <summary>Cells for booster pieces: plain pieces by weight, then empty cells from the lowest row up.</summary>
    /// <param name="boosterBeside">Puts the first two side by side if it can.</param>
    public List<QCoordinate>? FindItemReplace(int count, bool boosterBeside)
    {
        var empty = new List<(QCoordinate co, int key)>();
        var candidates = new List<QCoordinate>();
        var weights = new List<int>();
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
            {
                int weight = _itemGenWeight.Get(x, y);
                if (weight <= 0 || GetCell(x, y) is not { isFrozen: false } cell) continue;
                QEraseElement? top = cell.GetTopElement(QElementLayer.OBJECT);
                if (top == null) empty.Add((cell.coordinate, 0));
                else if (top.group == QElementGroup.NORMAL)
                {
                    candidates.Add(cell.coordinate);
                    weights.Add(weight);
                }
            }
        if (empty.Count + candidates.Count == 0) return null;

        var result = new List<QCoordinate>();
        while (count >= 1 && candidates.Count > 0)
        {
            QCoordinate picked = Take(RandomIndexByWeight(weights));
            count--;
            if (!boosterBeside || count < 1) continue;
            int beside = candidates.FindIndex(picked.IsConnect);
            if (beside < 0) continue;
            Take(beside);
            count--;
            boosterBeside = false;
        }
        if (count < 1) return result;

        for (int i = 0; i < empty.Count; i++) empty[i] = (empty[i].co, QEraseRandom.Range(0, short.MaxValue));
        result.AddRange(empty.OrderBy(cell => cell.co.y).ThenBy(cell => cell.key).Take(count).Select(cell => cell.co));
        return result;

        QCoordinate Take(int index)
        {
            QCoordinate co = candidates[index];
            result.Add(co);
            candidates.RemoveAt(index);
            weights.RemoveAt(index);
            return co;
        }
    }

    static int RandomIndexByWeight(List<int> weights)
    {
        int x = QEraseRandom.Other.Next(weights.Sum());
        for (int i = 0; ; i++)
        {
            if (x < weights[i]) return i;
            x -= weights[i];
        }
    }
}
