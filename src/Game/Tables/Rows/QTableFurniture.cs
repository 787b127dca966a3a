namespace FernWick.Game;

/// <summary>The pieces of furniture.</summary>
[Table("furniture")]
public sealed partial class QTableFurniture
{
    public sealed partial class Entry
    {
        public readonly int Id;
        public readonly string Name;
        public readonly int Beauty;
        public readonly string Title, Icon;
        public readonly string ArtRes;                      // template in the room
    }
}
