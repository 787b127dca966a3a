namespace FernWick.Game;

/// <summary>The places in a room that take one piece of furniture each, with the options to choose from.</summary>
[Table("furniture_group")]
public sealed partial class QTableFurnitureGroup
{
    public sealed partial class Entry
    {
        public readonly int Id;
        public readonly string Name, Title;
        public readonly int RoomId;
        public readonly int IsBaseBundle;
        public readonly int IsUseDefault;                   // 1: the default stands in while the chosen piece is loading
        public readonly int Order;
        public readonly int Type;                           // a furniture_type
        public readonly int PreFurGroup;                    // must be decorated first; 0 for none
        public readonly int PriceType, PriceNum;            // see PriceType
        public readonly int ShowType;                       // 0 always seen, 1 once something of it is owned
        public readonly string PriceTypeDesc;
        public readonly string PositionParam;               // name of the place in the room
        public readonly int DefaultShow;                    // furniture that stands there before

        // The options, without a gap; 0 ends them.
        [Slots(4)] public readonly int[] _SelectShow, _ShowPriceType, _ShowPriceNum;
        [Slots(4)] public readonly string?[] _ShowPriceDesc;
    }
}
