namespace QMatch3;

/// <summary>The steps of a piece's fall that the rules have decided and the screen has not shown yet.</summary>
public sealed class QDropInfo
{
    public struct Move
    {
        public QEraseDropType dropType;
        public QCoordinate from;
        public QCoordinate to;

        /// <summary>GENERATE: 1 when a special creator made the piece. AIR: 1 leaves the source, 2 enters the target.</summary>
        public int state;

        /// <summary>The animator has begun to show the step.</summary>
        public bool triggered;
    }

    public float fallingSpeed;

    Move[] _moves = [];
    int _count;

    public ReadOnlySpan<Move> moves => _moves.AsSpan(0, _count);
    public bool hasMove => _count > 0;
    public bool isGen => _count > 0 && _moves[0].dropType == QEraseDropType.GENERATE;

    /// <summary>The step to show now. Ask <see cref="hasMove"/> first.</summary>
    public ref Move currentMove
    {
        get
        {
            if (_count == 0) throw new InvalidOperationException("The piece has no fall left to show.");
            return ref _moves[0];
        }
    }

    public void finishCurrentMove()
    {
        if (_count == 0) return;
        _count--;
        Array.Copy(_moves, 1, _moves, 0, _count);
    }

    public void AddDrop(QCoordinate from, QCoordinate to, int state, QEraseDropType dropType)
    {
        if (_count == _moves.Length) Array.Resize(ref _moves, Math.Max(2, _count * 2));
        _moves[_count++] = new Move { dropType = dropType, from = from, to = to, state = state };
    }

    public void Clear() => _count = 0;
}
