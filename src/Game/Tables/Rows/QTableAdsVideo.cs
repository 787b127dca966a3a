namespace FernWick.Game;

/// <summary>What players get for watching a video.</summary>
[Table("ads_video")]
public sealed partial class QTableAdsVideo
{
    public sealed partial class Entry
    {
        public readonly string Id;
        public readonly string Name;
        public readonly int UnlockLevel;
        public readonly int MaxTimes;                       // a day; 0 for any number
        [Slots(2)] public readonly string?[] _UiIcon;
        [Slots(5)] public readonly int[] _RewardParam;
        public readonly int PayPlayerOpen;                  // 1: offered to those who have paid as well
    }
}
