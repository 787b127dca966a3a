using System.Text.Json;

namespace FernWick.Game;

/// <summary>The levels: their pages, what they pay, and how they help or hinder.</summary>
[Table("m3_level")]
public sealed partial class QTableM3Level
{
    /// <summary>Rows after this many are loaded a second time as later levels, this much further on.</summary>
    const int PlayedOnce = 299, Distance = 700;

    protected override void ReadRows(JsonElement rows, TableRowReader reader)
    {
        base.ReadRows(rows, reader);
        foreach (var row in rows.EnumerateArray().Skip(PlayedOnce))
        {
            reader.Take(row);
            reader.Replace((int)_ID.ID_ID, reader.Int((int)_ID.ID_ID) + Distance);
            Add(reader);
        }
    }

    public sealed partial class Entry
    {
        public readonly int Id;
        public readonly string Name;
        public readonly string LevelFile;
        [Slots(2)] public readonly string?[] _TutorialLevelFile; // pages played before it
        public readonly int TutorialCompleteIsShow;         // 1: those are played every time
        public readonly int EntryLife, RewardBasicCoin, ItemRecommend;
        public readonly int ConstantFailTimes;              // failures until it helps; below 1: never
        public readonly float StandardPassRate;
        [Slots(3)] public readonly int[] _DifficultyMoveReduce;
    }
}
