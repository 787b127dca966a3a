namespace FernWick.Game;

/// <summary>Words that a name must not contain.</summary>
[Table("bad_words")]
public sealed partial class QTableBadWords
{
    public sealed partial class Entry
    {
        public readonly int Id;
        public readonly string Value;
        public readonly int Strict;                         // 1: only as a whole word
    }
}
