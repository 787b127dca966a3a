namespace FernWick.Game;

/// <summary>Names to draw from for players who have none, in each language.</summary>
[Table("player_name")]
public sealed partial class QTablePlayerName
{
    public sealed partial class Entry
    {
        public readonly int Id;
        public readonly string EnName, ChName, ChsName, FrName, KrName, DeName, JpName, EsName;
        public readonly string RuName, ThName, PtName, DuName, InName, ItName, TrName;
    }
}
