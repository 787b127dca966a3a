namespace FernWick.Game;

/// <summary>The quests of a day.</summary>
[Table("daily_quest")]
public sealed partial class QTableDailyQuest
{
    public sealed partial class Entry
    {
        public readonly int Id;
        public readonly string Name, Desc, Icon;
        public readonly int Type;                           // see QDailyTaskType
        public readonly int Param;                          // how often
        public readonly string RelevantDialog;              // opened by the quest's button
        public readonly int Order, RewardActivity;
        [Column("reward_item_1")] public readonly int RewardItem1;
        [Column("reward_item_num_1")] public readonly int RewardItemNum1;
    }
}
