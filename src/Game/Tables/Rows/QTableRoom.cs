namespace FernWick.Game;

/// <summary>The rooms, and what opens the next one.</summary>
[Table("room")]
public sealed partial class QTableRoom
{
    public sealed partial class Entry
    {
        public readonly int Id;
        public readonly string Name;
        public readonly int Order;
        public readonly string Type;                        // "main" or "event"
        public readonly string Title, Desc;

        // The room that this one opens (0 for none), and what that takes: beauty here, a level, beauty of another room.
        public readonly int NextRoom, BeautyNextRoom, LevelNextRoom;
        public readonly int HideLocked;
        public readonly int NextPreRoomId, NextPreRoomMinBeauty;

        public readonly string IconLocked;
        public readonly int IconFurnitureGroup;             // its chosen option selects the icon; 0 for none

        [Column("icon", "icon_1", "icon_2", "icon_3", "icon_4")]
        public readonly string?[] _Icon;

        public readonly string BackgroundUnlock, BackgroundLocked;
        public readonly string BgRes;                       // folder of the room
        public readonly int InDesignFurGroup;               // groups that are on offer at one time
    }
}
