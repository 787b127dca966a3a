namespace FernWick.Game;

/// <summary>The presents of the first seven days.</summary>
[Table("7days_login")]
public sealed partial class QTable7daysLogin
{
    public sealed partial class Entry
    {
        public readonly int Id;                             // the day
        public readonly string Name;
        public readonly int ItemId, ItemNum;
        public readonly string RewardIconRes;
    }
}
