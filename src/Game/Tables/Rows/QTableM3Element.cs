namespace FernWick.Game;

/// <summary>The piece kinds of the board: where they lie, how they look, and what they let happen to them.</summary>
[Table("m3_element")]
public sealed partial class QTableM3Element
{
    public sealed partial class Entry
    {
        public readonly QMatch3.QElementName Id;
        public readonly string Name;
        public readonly QMatch3.QElementGroup Group;        // its row in m3_msg and m3_swap
        public readonly QMatch3.QElementLayer Layer;
        public readonly int Width, Height;                  // in cells, to the right and upwards
        public readonly int Level;                          // hits it takes at first
        public readonly int EraseColor;
        [Column("prefab")] public readonly string ViewTemplate;
        public readonly string Resource;
        public readonly string GroundLayer;                 // pieces with the same one are drawn as one joined layer

        // Flags: only exactly 1 means yes.
        public readonly int CanSwap, CanDrop, CanShuffle, CanErase, Frozen;
        public readonly int ExploreBlock;                   // 0 ends the search for a blocking piece, 1 goes on, 2 blocks
        public readonly int HideObject, PassSameLevelMsg, PassNeighborMsg, SpreadBlock;
    }
}
