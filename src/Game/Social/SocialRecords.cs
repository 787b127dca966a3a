namespace QSocial
{
    /// <summary>A friend with the game data of that friend's record.</summary>
    public partial class FriendInfo
    {
        public string id = "";
        public int newestRoomId = -1;
        public int newestRoomBeautyValue;
    }

    /// <summary>The player's own profile on the social network.</summary>
    public partial class UserInfo
    {
        public string name = "";

        /// <summary>A longer name ends in three dots, which count towards the length.</summary>
        public string GetLimitedLengthName(int length) => name.Length <= length ? name : name[..(length - 3)] + "...";
    }
}

namespace QJson
{
    /// <summary>What a mail says and what is attached to it.</summary>
    public partial class MailContent;
}
