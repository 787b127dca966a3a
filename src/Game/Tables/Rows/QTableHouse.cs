namespace FernWick.Game;

/// <summary>The houses and their rooms.</summary>
[Table("house")]
public sealed partial class QTableHouse
{
    public sealed partial class Entry
    {
        public readonly int Id;
        public readonly string Name;
        public readonly int Order;
        public readonly string Background, Icon, Title, Desc, LockedDesc;
        public readonly string Avatar;                      // the chosen house shows the picture of this name + "_h"
        [Slots(10)] public readonly int[] _Room;            // without a gap; 0 ends them
    }
}
