namespace FernWick.Game;

/// <summary>The chain of chests that open with the level. Each gives one of three rewards, or all for gems.</summary>
[Table("level_chest")]
public sealed partial class QTableLevelChest
{
    public sealed partial class Entry
    {
        public readonly int Id;
        public readonly string Name;
        public readonly int NextChestId, NeedLevel;
        [Slots(3)] public readonly int[] _ItemId, _ItemNum, _ItemWeight;
        public readonly int GetAllNeedGem;
    }
}
