namespace FernWick.Game;

/// <summary>Kinds of furniture, each with the picture of its button in the room.</summary>
[Table("furniture_type")]
public sealed partial class QTableFurnitureType
{
    public sealed partial class Entry
    {
        public readonly int Id;
        public readonly string Name, Title, UnshowedIcon;
        public readonly int SpecialShowTicketId;
    }
}
