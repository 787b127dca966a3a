namespace FernWick.Game;

/// <summary>The boxes on the way of the weekly challenge. Each gives one of three rewards, or all for gems.</summary>
[Table("weekly_challenge_chest")]
public sealed partial class QTableWeeklyChallengeChest
{
    public sealed partial class Entry
    {
        public readonly int Id;
        public readonly string Name;
        [Slots(3)] public readonly int[] _RewardItemId, _RewardNum, _RewardWeight;
        public readonly int ClaimAllGem;
        public readonly string ChestIcon;
        public readonly int StepNumber;                     // moves it adds
    }
}
