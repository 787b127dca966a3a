namespace FernWick.Game;

/// <summary>The steps of the stories: who says what, and where.</summary>
[Table("story_content")]
public sealed partial class QTableStoryContent
{
    public sealed partial class Entry
    {
        public readonly int Id;
        public readonly string Name;
        public readonly int Type;                           // layout: 0, 1, 5 tell, 2 asks, 3 and 4 show a phone
        public readonly int UiAniOpen, UiAniClose;
        public readonly string UiBgRes;
        public readonly int BgAniEnter, BgAniLeave;
        public readonly string UiMidImage;
        public readonly int RolePosition;                   // 1 one side, 3 the middle, 2 the other side
        public readonly string RolePrefab, RoleAnimation, RoleName;
        public readonly int RoleAniOpen, RoleAniClose;
        public readonly string MobileName, MobileTitle, MobileBg;
        public readonly float AutoPlayTime;                 // seconds
        public readonly string EffectRes;                   // a sound
        public readonly string Content;

        // Choices: 1 story, 2 tutorial, 3 nothing, 4 item, 5 the furniture of an item
        [Slots(3)] public readonly string?[] _Option;
        [Slots(3)] public readonly int[] _OptionType;
        [Slots(3)] public readonly string?[] _OptionParam;
    }
}
