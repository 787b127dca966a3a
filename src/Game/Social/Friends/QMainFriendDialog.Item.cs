using GameEvents;
using KeshSDK;
using QSocial;

namespace FernWick.Game;

public sealed partial class QMainFriendDialog
{
    /// <summary>One row of the list, or the player's card: the template Parts/Friend_Row.</summary>
    sealed class Item : QComponentBase
    {
        const float NameY = 22, LoneNameY = 3;

        static readonly string[] Medals = ["Icons/medal_gold", "Icons/medal_silver", "Icons/medal_bronze"];

        ItemData? m_itemData;
        FriendsComp? m_friendsComp;
        ItemData.State? _shownState;

        Image m_icon => Part<Image>("icon");
        Label m_gameUserName => Part<Label>("name");
        Label m_fbName => Part<Label>("fbname");
        Label m_level => Part<Label>("level/desc");
        Label m_roomDesc => Part<Label>("room/desc");
        Label m_beautyValue => Part<Label>("room/beauty/value");
        Label m_index => Part<Label>("rank/caption");
        Button m_roomButton => Part<Button>("room");
        Button m_checkButton => Part<Button>("status_root");
        Node m_stateGo => Part("status_root");
        Node m_roomIcon => Part("room/icon");
        Node m_stateBackgroundGo => Part("status_root/background");
        Node m_checkGo => Part("status_root/check");
        Node m_sentGo => Part("status_root/sent");
        Node m_userBackgroundGo => Part("user_background");
        Node m_friendBackgrondGo => Part("friend_background");

        protected override void OnCreated()
        {
            m_roomButton.Clicked += onRoomClicked;
            m_checkButton.Clicked += onCheck;
        }

        Node Part(string path) => Node.Find($"root/{path}") ?? throw new InvalidOperationException($"A friend's row has no '{path}'.");
        T Part<T>(string path) where T : class => Part(path).Get<T>()!;

        public void initWithItemData(ItemData itemData, int rank, UserInfo? user, FriendsComp friendsComp)
        {
            (m_itemData, m_friendsComp) = (itemData, friendsComp);
            bool hasMedal = rank <= Medals.Length;
            Part("rank/medal").SetActive(hasMedal);
            m_index.Node.SetActive(!hasMedal);
            m_index.Text = $"{rank}";
            if (hasMedal) Part<Image>("rank/medal").SetPicture(Medals[rank - 1]);

            if (itemData.friendInfo is { } friend) initWithFriendInfo(friend);
            else initWithUserInfo(user);
        }

        void initWithFriendInfo(FriendInfo friend)
        {
            QImageManager.Instance.GetImage(m_icon, friend.picture);
            // "Granny Rosa" alone says that it is Rosa.
            bool isOneName = friend.name.Contains(friend.calledName);
            m_fbName.Text = isOneName ? "" : friend.name;
            Show(isUser: false, isOneName ? friend.name : friend.calledName, friend.level);
            ShowRoom(friend.newestHouseId, friend.newestRoomId, friend.newestRoomBeautyValue, friend.id);
        }

        public void initWithUserInfo(UserInfo? userInfo)
        {
            updateWithUserInfo(userInfo ?? new UserInfo());
            Show(isUser: true, PlainText.Line(Player.GetUserName(), PlainText.NameLength), Player.GetLevel());
            QOwnedHousesData home = Player.ownedHouses;
            int houseId = home.newestHouse?.id ?? FriendInfo.Unknown, roomId = home.newestRoom?.id ?? FriendInfo.Unknown;
            ShowRoom(houseId, roomId, home.beautyValueOfNewestRoom, socialId: "");
        }

        public void updateWithUserInfo(UserInfo userInfo)
        {
            QImageManager.Instance.GetImage(m_icon, userInfo.picture);
            m_fbName.Text = userInfo.name;
            PlaceName();
        }

        /// <summary>In the middle, if there is no second name below it.</summary>
        void PlaceName() =>
            m_gameUserName.Node.Position = m_gameUserName.Node.Position with { Y = m_fbName.Text == "" ? LoneNameY : NameY };

        void Show(bool isUser, string name, int level)
        {
            m_userBackgroundGo.SetActive(isUser);
            m_friendBackgrondGo.SetActive(!isUser);
            m_gameUserName.Text = name;
            PlaceName();
            Part("level").SetActive(level >= 0);
            m_level.Text = $"{level}";
            m_roomButton.Enabled = !isUser;
            m_roomIcon.SetActive(!isUser);
            updateStateUi();
        }

        void ShowRoom(int houseId, int roomId, int beauty, string socialId)
        {
            QTableHouse.Entry? house = QTableManager.Instance.GetHouseByID(houseId);
            QTableRoom.Entry? room = QTableManager.Instance.GetRoomByID(roomId);
            Part("room").SetActive(house is not null && room is not null);
            if (house is null || room is null) return;

            // The neighbours have photos of their own. Others get the room's card, which is bare only until the first piece stands in it.
            Pictures pictures = World.Get<Pictures>();
            Picture photo = pictures.Find($"Pictures/homes/{socialId}")
                ?? pictures.Get(beauty > 0 ? room.BackgroundUnlock : room.BackgroundLocked);
            Part<Image>("room/photo").Picture = photo;
            QLocalizeLabel.SetText(Part<Label>("room/title"), room.Title);
            QLocalizeLabel.SetText(m_roomDesc, "TID_UI_FRIEND_ROOM_NAME",
                [QLocalizationManager.Instance.Translate(house.Title), houseId, QGameTableTools.GetRoomIndexOfHouse(houseId, roomId) + 1]);
            Part("room/beauty").SetActive(beauty >= 0);
            m_beautyValue.Text = $"{beauty}";
        }

        void updateStateUi()
        {
            ItemData.State? state = _shownState = m_itemData?.state;
            m_stateGo.SetActive(state is not null);
            m_stateBackgroundGo.SetActive(state != ItemData.State.heartSent);
            m_checkGo.SetActive(state == ItemData.State.selected);
            m_sentGo.SetActive(state == ItemData.State.heartSent);
            m_checkButton.Enabled = state != ItemData.State.heartSent;
        }

        /// <summary>Shows the state after an action of the player's, and animates what has changed.</summary>
        public void ShowNewState()
        {
            if (_shownState == m_itemData?.state) return;
            updateStateUi();
            if (_shownState == ItemData.State.selected) m_stateGo.Get<Animator>()!.Play("friend_ticked");
            if (_shownState == ItemData.State.heartSent) m_stateGo.Get<Animator>()!.Play("friend_heart_sent");
        }

        void onCheck()
        {
            if (m_itemData is null or { stateNotSet: true } or { isHeartSent: true }) return;
            m_itemData.state = m_itemData.isSelected ? ItemData.State.unselected : ItemData.State.selected;
            ShowNewState();
            m_friendsComp?.onItemCheckChanged();
        }

        void onRoomClicked()
        {
            if (m_itemData?.friendInfo is { } friend) Send(EnterFriendRoom.Create(friend));
        }
    }
}
