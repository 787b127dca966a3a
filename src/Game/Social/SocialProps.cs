namespace SocialProps;

// The state of the player's social account. A new listener gets the present value at once.

[Event] public partial class IsLoggedIn(bool isLoggedIn);
[Event] public partial class UserInfo(QSocial.UserInfo info);
[Event] public partial class Friends(List<QSocial.FriendInfo> list);
