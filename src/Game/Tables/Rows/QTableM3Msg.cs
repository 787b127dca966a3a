namespace FernWick.Game;

/// <summary>
/// How each group of pieces reacts to each message. Two more rows tell which messages go on to other layers and to the neighbours.
/// </summary>
[Table("m3_msg")]
public sealed partial class QTableM3Msg
{
    public sealed partial class Entry
    {
        public readonly string Id;

        // Matches
        public readonly string Three, CrossStyle, LStyle, TStyle, FourOneLineV, FourOneLineH, FiveOneLine, Square;

        // Effects
        public readonly string OtherLevelNotify, ObjectLevelErase, NeighborNotify, Trigger;
        public readonly string LineErase, BombErase, SameColorErase, SquareErase, RocketErase;
        public readonly string SpadeItemNormal, DoubleTap, CreateJam, SpadeTap, BonusTime, BoomsetTap, EnergyBomb;
        public readonly string SquareLineH, SquareLineV, SquareBomb, MagicTurnLine, MagicTurnBomb, MagicTurnSquare;
    }
}
