using QSocial;

namespace FernWick.Game;

public sealed partial class QMainFriendDialog
{
    public enum Mode { friends, nonFriends }

    /// <summary>Fills the area that the dialog shows.</summary>
    abstract class ModeHelper(Mode shown)
    {
        public Mode mode => shown;

        public abstract void init();
        public abstract void updateUserInfo(UserInfo user);
    }

    sealed class ModeFriendsHelper(FriendsComp list, List<FriendInfo> friends) : ModeHelper(Mode.friends)
    {
        public override void init() => list.init(friends);
        public override void updateUserInfo(UserInfo user) => list.updateUserInfo(user);
    }

    sealed class ModeNonFriendsHelper(NonFriendsComp card) : ModeHelper(Mode.nonFriends)
    {
        public override void init() => card.m_user.initWithUserInfo(null);
        public override void updateUserInfo(UserInfo user) => card.m_user.updateWithUserInfo(user);
    }

    /// <summary>The player's card alone.</summary>
    sealed class NonFriendsComp : Component
    {
        public Item m_user => Node.FindDeep("user_info")!.GetOrAdd<Item>();
    }
}
