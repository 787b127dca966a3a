using GameEvents;
using QSocial;

namespace FernWick.Game;

public sealed partial class QMainFriendDialog
{
    /// <summary>What a row stands for: a friend, or without one the player.</summary>
    sealed class ItemData(FriendInfo? friend)
    {
        public enum State { selected, unselected, heartSent }

        public FriendInfo? friendInfo => friend;

        /// <summary>The player's row has none.</summary>
        public State? state { get; set; }

        public bool stateNotSet => state is null;
        public bool isSelected => state == State.selected;
        public bool isUnselected => state == State.unselected;
        public bool isHeartSent => state == State.heartSent;

        /// <summary>The higher, the further up in the list.</summary>
        public (int Level, int House, int Room) Progress
        {
            get
            {
                if (friend is not null) return (friend.level, friend.newestHouseId, friend.newestRoomId);
                QHouseData? house = Player.ownedHouses.currentHouse;
                return (Player.GetLevel(), house?.id ?? FriendInfo.Unknown, house?.currentRoom?.id ?? FriendInfo.Unknown);
            }
        }

        public void updateState()
        {
            if (friend is null) return;
            state = Ask<bool>(answer => CanSendHeartToFriend.Create(friend.id, answer)) ? State.unselected : State.heartSent;
        }
    }

    /// <summary>The ranked list with its ticks.</summary>
    sealed class FriendsComp : QComponentBase
    {
        List<ItemData> m_itemData = [];
        RecyclingList m_userListView = null!;
        UserInfo? _user;

        public required Action onItemCheckChanged { get; init; }

        public void init(List<FriendInfo> friends)
        {
            m_itemData = [.. friends.Select(friend => new ItemData(friend)), new ItemData(null)];
            foreach (ItemData row in m_itemData) row.updateState();
            m_userListView = Node.GetBelow<RecyclingList>()!;
            m_userListView.Init(0, (row, index) => row.GetOrAdd<Item>().initWithItemData(m_itemData[index], index + 1, _user, this));
            updateFriendsInfo();
        }

        /// <summary>Ranks the rows by what is known of the friends now. Ticks stay.</summary>
        public void updateFriendsInfo()
        {
            sortItemData();
            m_userListView.Refresh(m_itemData.Count);
        }

        void sortItemData() => m_itemData = [.. m_itemData.OrderByDescending(row => row.Progress)];

        public void updateUserInfo(UserInfo user)
        {
            _user = user;
            m_userListView.Refresh();
        }

        public bool canCheckAll() => m_itemData.Exists(row => row.isUnselected);
        public bool isAnyChecked() => m_itemData.Exists(row => row.isSelected);

        public void setCheckAll(bool checkAll)
        {
            foreach (ItemData row in m_itemData)
                if (row.isSelected || row.isUnselected)
                    row.state = checkAll ? ItemData.State.selected : ItemData.State.unselected;
            ShowStates();
        }

        /// <summary>False when nobody is ticked.</summary>
        public bool giveHeart()
        {
            List<ItemData> ticked = m_itemData.FindAll(row => row.isSelected);
            if (ticked.Count == 0) return false;
            Send(SendHeartToFriend.Create(ticked.ConvertAll(row => row.friendInfo!)));
            foreach (ItemData row in ticked) row.updateState();
            ShowStates();
            if (QGameTableTools.GetDailyTaskCfg((int)QDailyTaskType.SendNEnergies) is { } quest)
                Send(DailyTaskProgressAdded.Create(quest.Id, ticked.Count));
            Send(QGB_SendSystemTapBi.Create("send_energy"));
            Prompt("TID_UI_SEND_ENERGY_SUCESS");
            return true;
        }

        void ShowStates()
        {
            foreach (var (_, row) in m_userListView.Rows) row.Get<Item>()!.ShowNewState();
        }
    }
}
