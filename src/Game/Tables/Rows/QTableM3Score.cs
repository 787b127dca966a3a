namespace FernWick.Game;

/// <summary>Points for what happens on the board.</summary>
[Table("m3_score")]
public sealed partial class QTableM3Score
{
    public sealed partial class Entry
    {
        public readonly string Id;
        public readonly string Description;
        public readonly int Score, LevelScore;
    }
}
