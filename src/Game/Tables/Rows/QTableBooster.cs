namespace FernWick.Game;

/// <summary>Helpers that are placed before a level ("pre_…") or used in it ("in_…").</summary>
[Table("booster")]
public sealed partial class QTableBooster
{
    public sealed partial class Entry
    {
        public readonly string Id;
        public readonly string Name;
        public readonly int Order, UnlockLevel;
        public readonly int UnlockNum;                      // given when it unlocks
        public readonly string Title, Desc, UseDesc;
        public readonly string Resource, ResourcePck, UnlockResource;
        [Slots(2)] public readonly string?[] _ResourceSub;  // pictures of the choices, for a booster that has some
        public readonly int BuyAble;
        public readonly int BuyNum, BuyPrice;               // a pack and its price in gems
        public readonly int BuyPriceS;                      // price of one
    }
}
