namespace FernWick.Game;

/// <summary>Pictures of the goals.</summary>
[Table("m3_goal")]
public sealed partial class QTableM3Goal
{
    public sealed partial class Entry
    {
        public readonly QMatch3.QLvTarget Id;
        public readonly string Name, Resource;
        public readonly float Scale;
    }
}
