namespace FernWick.Game;

/// <summary>The stories: what starts them, their steps, and what follows.</summary>
[Table("story")]
public sealed partial class QTableStory
{
    public sealed partial class Entry
    {
        public readonly string Id;
        public readonly string Name;
        public readonly int HouseId;
        public readonly int Order;                          // the highest wins where several could start
        public readonly int Trigger;                        // see QStoryTriggerType
        public readonly string TriggerPara;
        [Column("trigger_2para")] public readonly string Trigger2para;
        public readonly string PreStoryId;                  // must have been told before
        public readonly int PreStoryOption;                 // and this option chosen in it, when above 0
        public readonly int SkipType;                       // 1: the player may skip it; what follows comes all the same
        [Slots(26)] public readonly int[] _Dialog;          // steps, rows of story_content

        // What follows: 1 story, 2 tutorial, 3 dialog, 4 item
        [Slots(2)] public readonly int[] _NextEventType;
        [Slots(2)] public readonly string?[] _NextEventParam;
    }
}
