using QMatch3;

namespace FernWick.Support;

/// <summary>
/// Doesn't wait for the board to settle: swaps half of the pieces in the frame in which they land, others up to three frames later, and
/// those of boosters even before they are shown.
/// </summary>
sealed class EagerPlayer(Random random)
{
    const int Latest = 3;                           // frames
    const int Slip = 8;                             // one swap in so many matches nothing and is taken back

    readonly HashSet<QEraseElement> _falling = [];
    readonly List<(QEraseElement Piece, int Frames)> _landed = [];
    bool _hasSwapped;

    /// <summary>Called after each frame.</summary>
    /// <returns>Whether a piece was swapped.</returns>
    public bool Act(QEraseMapController controller)
    {
        QEraseMap map = controller.eraseMap;
        for (int x = 0; x < map.width; x++)
            for (int y = 0; y < map.height; y++)
                if (map.GetElement(new QCoordinate(x, y), QElementLayer.OBJECT, QCellShape.CENTER) is { } piece)
                {
                    if (piece.dropInfo.hasMove) _falling.Add(piece);
                    else if (piece.view is not QEraseElementView view || view.element != piece) _landed.Add((piece, 0));
                    else if (_falling.Remove(piece)) _landed.Add((piece, random.Next(2) * random.Next(1, Latest + 1)));
                }

        bool hasSwapped = false;
        for (int i = _landed.Count - 1; i >= 0; i--)
        {
            (QEraseElement piece, int frames) = _landed[i];
            if (frames > 0) _landed[i] = (piece, frames - 1);
            else
            {
                _landed.RemoveAt(i);
                hasSwapped |= !hasSwapped && piece.isInCell && Swap(controller, piece);
            }
        }
        return hasSwapped;
    }

    bool Swap(QEraseMapController controller, QEraseElement piece)
    {
        QCoordinate cell = piece.coordinate;
        bool slips = random.Next(Slip) == 0;
        foreach (QDirection direction in QEraseDefine.ALL_DIRS)
            if ((slips || controller.eraseMap.IsMove(cell, cell + direction)) && controller.DragElement(cell, direction))
            {
                // Only boosters have made pieces before the first swap. What a crate throws later has no picture until it lands.
                WatchedGame.Require(_hasSwapped || piece.view is not null, $"the booster's {piece} has no picture that could be swapped");
                return _hasSwapped = true;
            }
        return false;
    }
}
