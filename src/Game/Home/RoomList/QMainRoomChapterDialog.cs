namespace FernWick.Game;

/// <summary>The list of all rooms, with a look into the one in its middle. The player chooses here where to be.</summary>
public sealed partial class QMainRoomChapterDialog : QGameDialogBase
{
    const float ChangeSeconds = 0.5f;
    const float LeaveSeconds = 0.2f;

    QTableHouse.Entry? _currentHouse;
    int _initRoomId;
    bool _isHideMainRoom, _isTravelling, _leavesForRoom;

    public Label title = null!, description = null!;
    public Image backgroundBackUp = null!, backgroundImage = null!;
    public QMainRoomListPanel roomListRoot = null!;
    public QMainHousePanel houseListRoot = null!;
    public Node screen = null!, hideMainRoomNode = null!, hideMainRoomCheck = null!;

    /// <summary>The home that is shown: the player's own, or a friend's.</summary>
    public QOwnedHousesData ownedHouses { get; private set; } = null!;
    public bool isInOwnHome { get; private set; }

    /// <summary>Opens it at that room. From an event, only the rooms of events are listed at first.</summary>
    public void Init(int roomId, bool isEnterFromEvent)
    {
        Send(GameEvents.IsInQuillmoor.Create((isOwn, houses) => (isInOwnHome, ownedHouses) = (isOwn, houses!)));
        _initRoomId = roomId;
        _isHideMainRoom = isEnterFromEvent;
        if (ListedRooms().Count == 0) _isHideMainRoom = false;
        hideMainRoomNode.SetActive(_isHideMainRoom);
        hideMainRoomCheck.SetActive(_isHideMainRoom);
        QLocalizeLabel.SetText(title, isInOwnHome ? "TID_UI_HOUSE_CENTER" : "TID_UI_FRIEND_HOUSE_CENTER");
        houseListRoot.Build(this);
        BuildList();
    }

    public override void ShowSample() => Init(2, isEnterFromEvent: true);

    void BuildList() => roomListRoot.Build(this, ListedRooms(), withComingSoon: !_isHideMainRoom, _initRoomId);

    /// <summary>The rooms in the order of the game. Some are a secret until they are owned.</summary>
    List<QTableRoom.Entry> ListedRooms() => ownedHouses.sortedRoomEntries.FindAll(room =>
        (room.HideLocked != 1 || ownedHouses.isRoomUnlocked(room)) && !(_isHideMainRoom && room.Type == "main"));

    void OnHideMainRoom()
    {
        _isHideMainRoom = !_isHideMainRoom;
        hideMainRoomCheck.SetActive(_isHideMainRoom);
        BuildList();
    }

    // ---- what stands in the middle

    /// <summary>Null is the room that is still to come.</summary>
    void ShowRoom(QTableRoom.Entry? room)
    {
        ShowPicture(room);
        if (ownedHouses.getUnlockedRoom(room) is { } owned) RoomArt.Prepare(owned); // likely to be entered
        QTableHouse.Entry? house = ownedHouses.getHouseContainingRoom(room);
        if (_isTravelling) return;
        houseListRoot.SetSelectedHouse(house);
        _currentHouse = house;
        UpdateDescription();
    }

    /// <summary>The new picture lies behind the one before, which fades away.</summary>
    void ShowPicture(QTableRoom.Entry? room)
    {
        backgroundImage.KillTweens(complete: true);
        if (backgroundBackUp.Picture is null) backgroundImage.Color = Color.Clear;
        else
        {
            (backgroundImage.Picture, backgroundImage.Grey, backgroundImage.Color) =
                (backgroundBackUp.Picture, backgroundBackUp.Grey, Color.White);
            backgroundImage.FadeTo(0, ChangeSeconds);
        }
        backgroundBackUp.SetPicture(room?.BackgroundUnlock ?? "Pictures/loading");
        backgroundBackUp.Grey = room is not null && !ownedHouses.isRoomUnlocked(room);
    }

    void UpdateDescription() => QLocalizeLabel.SetText(description,
        _currentHouse is null ? "TID_CODE_NEW_ROOM_IS_COMING_SOON"
        : ownedHouses.isHouseUnlocked(_currentHouse) ? _currentHouse.Desc : _currentHouse.LockedDesc);

    /// <summary>Travels to the first room of a house. The houses passed on the way don't flicker.</summary>
    void ChooseHouse(QTableHouse.Entry house)
    {
        if (house == _currentHouse) return;
        _currentHouse = house;
        houseListRoot.SetSelectedHouse(house);
        UpdateDescription();
        _isTravelling = true;
        roomListRoot.SnapToHouse(house, () => _isTravelling = false);
    }

    // ---- into a room

    /// <summary>The list stays in front of the home while that is made, then it fades.</summary>
    void EnterRoom(QTableRoom.Entry room)
    {
        if (_leavesForRoom) return;
        QEventManager events = QEventManager.Instance;
        bool isSame = ownedHouses.currentHouse?.currentRoom?.id == room.Id;
        if (!isSame) ownedHouses.setCurrentRoom(room);
        events.Send(GameEvents.QGH_TryClearNewRoomHintWhenEnterRoom.Create(room.Id));
        if (isSame)
        {
            events.Send(GameEvents.GameToHome.Create(false, false, null, null));
            return;
        }
        _leavesForRoom = true;
        screen.Touchable = false;
        closeAnim = "Main_Room_Chapter_change2";
        bool isOwn = isInOwnHome;
        PlayAnimation("Main_Room_Chapter_change", () => events.Send(GameEvents.GameToHome.Create(false, false, null, () =>
        {
            if (IsAlive)
            {
                Node.MoveToFront();
                Node.Touchable = false;
            }
            if (isOwn) events.Send(GameEvents.QGA_ShowInterstitial.Create("switch_room", null));
        })));
    }

    public override float Disappear(Action? callback, bool needDestroy)
    {
        if (!_leavesForRoom) return base.Disappear(callback, needDestroy);
        Delay(LeaveSeconds, () => base.Disappear(callback, needDestroy));
        return 0;
    }
}
