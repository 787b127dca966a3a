namespace FernWick.Game;

/// <summary>Music and sounds.</summary>
[Table("audio")]
public sealed partial class QTableAudio
{
    public sealed partial class Entry
    {
        public readonly int Id;
        public readonly string Name;
        public readonly int Type;                           // 0 music, all else sounds
        public readonly string ProcedureName, Resource;
        public readonly int MaxCount;                       // copies that sound at once
        public readonly int MinInterval;                    // milliseconds between two
        public readonly int Overrun;                        // when all are busy, 1 drops the new one, all else the oldest
        public readonly int IsLocalization;
        public readonly int Scenes;                         // where it is kept ready: 0 everywhere, 1 home, 2 level
    }
}
