namespace FernWick.Game;

/// <summary>Every text that players see, by its id. The names of the language columns are the codes of the languages.</summary>
[Table("string")]
public sealed partial class QTableString
{
    public sealed partial class Entry
    {
        public readonly string Id;
        public readonly string Name, Status;
        public readonly string En, Chs, Ch, Fr, Kr, De, Jp, Es, Ru, Th, Pt, Du, In, It, Tr;
    }
}
