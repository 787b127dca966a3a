namespace FernWick.Game;

/// <summary>Prices of going on when the moves are used up: the first time, the second time and so on.</summary>
[Table("m3_times_price")]
public sealed partial class QTableM3TimesPrice
{
    public sealed partial class Entry
    {
        public readonly int Id;
        public readonly string Name;
        public readonly int CostGem;
        [Slots(2)] public readonly string?[] _ExtraBooster;
        [Slots(2)] public readonly int[] _ExtraBoosterNum;
        public readonly string ExtraBoosterIcon;
    }
}
