namespace FernWick.Game;

/// <summary>Features that open with a level and a room, and their announcements.</summary>
[Table("new_feature")]
public sealed partial class QTableNewFeature
{
    public sealed partial class Entry
    {
        public readonly string Id;
        public readonly string Name;
        public readonly int UnlockLevel, IsShowedUi;
        public readonly string FeatureIcon, FeatureTitle, FeatureDesc;
        public readonly int RequestRoomId;                  // 0 for none
    }
}
