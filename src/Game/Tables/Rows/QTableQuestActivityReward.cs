namespace FernWick.Game;

/// <summary>Chests for the points that quests bring.</summary>
[Table("quest_activity_reward")]
public sealed partial class QTableQuestActivityReward
{
    public sealed partial class Entry
    {
        public readonly int Id;
        public readonly string Name;
        public readonly string Type;                        // "daily" or "weekly"
        public readonly int RequestActivityNum;
        public readonly string RewardChestClaimedRes, RewardChestOpenRes, RewardChestCloseRes;
        [Slots(3)] public readonly int[] _RewardItem, _RewardItemNum;
    }
}
