namespace FernWick.Game;

/// <summary>What happens when two pieces are swapped: a row for the group of the moved piece, a column for that of its partner.</summary>
[Table("m3_swap")]
public sealed partial class QTableM3Swap
{
    public sealed partial class Entry
    {
        public readonly string Id;
        public readonly string Empty, Normal, LineH, LineV, Bomb, ColorErase, SquareErase, Coin, Tire, Hanoi, Collection, EnergyBomb;
    }
}
