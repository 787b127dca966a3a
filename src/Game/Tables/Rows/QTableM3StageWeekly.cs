namespace FernWick.Game;

/// <summary>The stages of the weekly challenge. Each week plays one of the ten pages.</summary>
[Table("m3_stage_weekly")]
public sealed partial class QTableM3StageWeekly
{
    public sealed partial class Entry
    {
        public readonly int Id;
        public readonly string Name;
        [Slots(10)] public readonly string?[] _M3File;
        public readonly int RewardTicket, NeedM3MainLevel, RecommendMoves;
    }
}
