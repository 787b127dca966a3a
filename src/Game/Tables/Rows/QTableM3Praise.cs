namespace FernWick.Game;

/// <summary>Praise for long chains.</summary>
[Table("m3_praise")]
public sealed partial class QTableM3Praise
{
    public sealed partial class Entry
    {
        public readonly int Id;
        public readonly string Name;
        public readonly int MatchRound;                     // length of the chain
        public readonly string AniRes;
    }
}
