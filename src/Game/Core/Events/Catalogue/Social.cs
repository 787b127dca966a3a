using QMatch3;

namespace GameEvents;

// ---- The social account

[Event]
public partial class SocialManualLogin(SocialManualLogin.FromWhere fromWhere)
{
    public enum FromWhere { setting, main, guide, daily_task }
}

[Event] public partial class SocialRetriveLogin(Action<bool> callback);
[Event] public partial class SocialConfirmLogIn(bool confirmUse, string slot);
[Event] public partial class SocialLoggedIn(string platform, string platformToken, string slot, string fbId);
[Event] public partial class SocialLogout;
[Event] public partial class FacebookVerifiedFailed;
[Event] public partial class SocialBindFbReward;
[Event] public partial class UpdateFacebookInfo(QSocial.UserInfo info);

// ---- Friends

[Event] public partial class ShowFriendsDialog;
[Event] public partial class QGS_UpdateSerializedFriends(QSocial.FriendInfo friendInfo);
[Event] public partial class EnterFriendRoom(QSocial.FriendInfo friendInfo);
[Event] public partial class CanSendHeartToFriend(string fbUserId, Action<bool> callback);
[Event] public partial class SendHeartToFriend(List<QSocial.FriendInfo> friends);
[Event] public partial class ShareToFbMessenger;
[Event] public partial class SocialSendMessage(string title, string msg, List<string> uids, Action<List<string>> callback);

// ---- Mail

[Event] public partial class MailShowDialog;
[Event] public partial class MailFetchFromServer;
[Event] public partial class MailCount(int count);                              // a property
[Event] public partial class MailRead(List<string> ids);
[Event] public partial class MailConsumeOne(string id);                         // takes what is attached
[Event] public partial class MailConsume(List<string> ids);
[Event] public partial class MailSend(QJson.MailContent mailContent, string to);
[Event] public partial class MailSendMultiple(QJson.MailContent mailContent, List<string> to);
[Event] public partial class MailSendEnergy(List<string> to);

// ---- Sharing

[Event] public partial class ShareNormal(string id);
[Event] public partial class SharePhoto(string id);
[Event] public partial class ShareCaptureImage(string fileName, Action<string>? onSaveDone, bool needAdjustRoomUis, int width, int height);
[Event]
public partial class ShareChallengeProgress(
    string uploadName, Picture texture, string title, string titleTid, string message, string messageTid, int messageParam);
[Event] public partial class ShowChallengeShare(bool showFx);
[Event] public partial class ShareM3WinConstant;
[Event] public partial class ShareShowM3WinConstantButton;
[Event] public partial class ShareTryM3Win(QEraseRuntimeData runtimeData, int failedTimes);
[Event] public partial class ShareCompleted(string id, bool success, string? msg);

// ---- Room photos

[Event] public partial class PhotoCloseButtonShowUp;
[Event] public partial class QGTP_ShowMainRoomPhotoDialog;
[Event] public partial class QGTP_ShowFtueWhenFirstEnterPhotoMode;
[Event] public partial class QGTP_CloseRoomPhotoDialog;
[Event] public partial class QGTP_ExitPhotoMode;
[Event] public partial class QGTP_ClearFtueShowFlag;
