namespace FernWick.Game;

/// <summary>Everything that a player can receive or spend.</summary>
[Table("item")]
public sealed partial class QTableItem
{
    public sealed partial class Entry
    {
        public readonly int Id;
        public readonly string Name;
        public readonly string Type;                        // name of the kind in lower case
        public readonly string TypeParam;                   // which booster, furniture or furniture group
        public readonly string Icon, Title;
    }
}
