namespace FernWick.Game;

/// <summary>What the shop sells for money.</summary>
[Table("iap_store")]
public sealed partial class QTableIapStore
{
    public sealed partial class Entry
    {
        public readonly int Id;
        public readonly string Name;
        public readonly string Type;                        // "gem", "package", "beginner" or "limited"
        public readonly int Order, DefaultShow, IsShow;
        public readonly int Restore;                        // 1: stays owned, 0: is used up
        public readonly string Title, Description, IconRes;
        public readonly int MarkType;                       // 1 hot, 2 best
        public readonly int FirstDouble;                    // 1: the first purchase brings twice the gems
        public readonly int ExtraPercent;
        public readonly int BuyLimitType;                   // above 0: sold once
        public readonly int LimitdTime;                     // seconds on offer; below 1: for ever
        public readonly float PurchaseDollar;

        // Contents
        public readonly int GemNum;
        public readonly int UnlimitedEnergy;                // seconds
        public readonly int PreDoubleBomb, PreLineErase, PreColorErase, InOneErase, InLineErase, InBombSet, InShuffle, FillEnergy;

        // Place among the offers without ads, 0 for none: as a pack, as gems
        [Slots(2)] public readonly int[] _RemoveAdsOrder;

        public readonly string ProductIdentifierIos, ProductIdentifierAndroid, ProductIdentifierFacebook;
    }
}
