using GameEvents;

namespace FernWick.Game;

/// <summary>The list of all rooms, in front of a picture of the room in its middle. The player chooses a room here.</summary>
public sealed partial class QMainRoomChapterDialog : QGameDialogBase
{
    const float ChangeSeconds = 0.5f;
    const float LeaveSeconds = 0.2f;

    /// <summary>Longer than an advertisement takes to cover the screen, and shorter than it stays.</summary>
    const float LeaveBehindAdSeconds = 2;

    int initRoomId;
    bool isHideMainRoom, waitingForAnimClose;

    /// <summary>Set while the list travels to a chosen house, so that the houses passed on the way don't flicker.</summary>
    bool stopUpdatingHouseUi;

    /// <summary>The houses as a list that opens, instead of a row of pictures.</summary>
    public bool HOUSE_USING_LIST;

    public Label title = null!, description = null!;
    public Image backgroundBackUp = null!, backgroundImage = null!;
    public QMainRoomListPanel roomListRoot = null!;
    public Node houseListRoot = null!, screen = null!, hideMainRoomNode = null!, hideMainRoomCheck = null!;

    /// <summary>The home that is shown: the player's own, or a friend's.</summary>
    public QOwnedHousesData ownedHouses { get; private set; } = null!;
    public bool isInQuillmoor { get; private set; }

    public QMainHouseBasePanel houseListPanel { get; private set; } = null!;

    /// <summary>Who lives in the home that is visited.</summary>
    static string HostName => QGameHomeLogic.Host?.calledName ?? "";

    /// <summary>The house and the room of the middle card; both are null for the "coming soon" card.</summary>
    public QTableHouse.Entry? currentHouseEntry { get; private set; }
    public QTableRoom.Entry? currentRoomEntry { get; private set; }

    /// <summary>Opens the list at that room. From an event, only the rooms of events are listed at first.</summary>
    public void Init(int roomId, bool isEnterFromEvent)
    {
        isInQuillmoor = QGameHomeLogic.IsInOwnHome;
        ownedHouses = QGameHomeLogic.ShownHouses!;
        initRoomId = roomId;
        isHideMainRoom = isEnterFromEvent;
        if (FilterRoomEntries().Count == 0) isHideMainRoom = false;
        hideMainRoomNode.SetActive(isHideMainRoom);
        hideMainRoomCheck.SetActive(isHideMainRoom);
        if (isInQuillmoor) QLocalizeLabel.SetText(title, "TID_UI_HOUSE_CENTER");
        else QLocalizeLabel.SetText(title, "TID_UI_FRIEND_HOUSE_CENTER", HostName);

        string selector = HOUSE_USING_LIST ? "Dialogs/Parts/House_List" : "Dialogs/Parts/House_Avatars";
        houseListPanel = Templates.Make<QMainHouseBasePanel>(selector, houseListRoot)!;
        houseListPanel.Initialize(isEnterFromEvent);
        roomListRoot.InitializeRoomsList(roomId);
    }

    public override void ShowSample() => Init(2, isEnterFromEvent: false);

    /// <summary>The rooms in the order of the game. Some are a secret until they are owned.</summary>
    public List<QTableRoom.Entry> FilterRoomEntries() => ownedHouses.sortedRoomEntries.FindAll(room =>
        (room.HideLocked != 1 || ownedHouses.isRoomUnlocked(room)) && !(isHideMainRoom && room.Type == "main"));

    void OnHideMainRoom()
    {
        isHideMainRoom = !isHideMainRoom;
        hideMainRoomCheck.SetActive(isHideMainRoom);
        dialogManager.GuardLastClick();
        roomListRoot.InitializeRoomsList(initRoomId);
    }

    // ---- what stands in the middle

    void OnRoomChanged(QTableRoom.Entry? room)
    {
        currentRoomEntry = room;
        ShowPicture(room);
        if (!stopUpdatingHouseUi) ShowHouseOfRoom();
    }

    void ShowHouseOfRoom()
    {
        currentHouseEntry = ownedHouses.getHouseContainingRoom(currentRoomEntry);
        houseListPanel.SetSelectedHouse(currentHouseEntry);
        UpdateDescription();
    }

    /// <summary>The new picture lies behind the one before, which fades away.</summary>
    void ShowPicture(QTableRoom.Entry? room)
    {
        backgroundImage.KillTweens(complete: true);
        backgroundImage.Picture = backgroundBackUp.Picture;
        backgroundImage.Grey = backgroundBackUp.Grey;
        backgroundImage.Color = backgroundBackUp.Color;
        backgroundImage.FadeTo(0, ChangeSeconds);

        backgroundBackUp.SetPicture(room?.BackgroundUnlock ?? "");
        backgroundBackUp.Grey = !ownedHouses.isRoomUnlocked(room);
        backgroundBackUp.Color = room is null ? Color.Clear : Color.White;
    }

    /// <summary>The houses' stories are the player's own; a friend just says welcome.</summary>
    void UpdateDescription() => QLocalizeLabel.SetText(description,
        !isInQuillmoor ? "TID_UI_FRIEND_HOUSE_DESC"
        : currentHouseEntry is not { } house ? "TID_CODE_NEW_ROOM_IS_COMING_SOON"
        : ownedHouses.isHouseUnlocked(house) ? house.Desc : house.LockedDesc);

    /// <summary>Travels to the first room of a house that the player has picked.</summary>
    void ChangeHouse(QTableHouse.Entry house)
    {
        if (house == currentHouseEntry) return;
        currentHouseEntry = house;
        houseListPanel.SetSelectedHouse(house);
        OnHouseChanged();
    }

    void OnHouseChanged()
    {
        UpdateDescription();
        roomListRoot.FocusInCurrentHouse();
    }

    // ---- into a room

    /// <summary>
    /// The list stays in front while the home is being built, then fades out: its card shows the room as painted, not the player's own.
    /// </summary>
    void EnterRoom(QTableRoom.Entry room)
    {
        if (waitingForAnimClose) return;
        bool isSame = ownedHouses.currentHouse?.currentRoom?.id == room.Id;
        if (!isSame) ownedHouses.setCurrentRoom(room);
        Send(QGH_TryClearNewRoomHintWhenEnterRoom.Create(room.Id));
        if (isSame) Send(GameToHome.Create(false, false, null, null));
        else LoadAndEnterRoom(() => Send(GameToHome.Create(false, false, null, OnRoomEntered)));
    }

    void LoadAndEnterRoom(Action callback)
    {
        waitingForAnimClose = true;
        screen.Touchable = false;
        closeAnim = "Main_Room_Chapter_change2";
        roomListRoot.PlayRoomItemFadeIn();
        PlayAnimation("Main_Room_Chapter_change");
        callback();
    }

    void OnRoomEntered()
    {
        if (IsAlive)
        {
            Node.MoveToFront();
            Node.Touchable = false;
        }
        if (isInQuillmoor) Send(QGA_ShowInterstitial.Create("switch_room", null));
    }

    /// <summary>The room is already chosen: closing now would leave the old one on the screen.</summary>
    public override void OnBackKey()
    {
        if (!waitingForAnimClose) base.OnBackKey();
    }

    public override float Disappear(Action? callback, bool needDestroy)
    {
        if (!waitingForAnimClose) return base.Disappear(callback, needDestroy);
        Delay(LeaveSeconds, () =>
        {
            // Nobody's first look at a room is interrupted: the list gives way to it behind the advertisement.
            if (QStoryLogic.IsBehindAd) Delay(LeaveBehindAdSeconds, Leave);
            else Leave();
        });
        return 0;

        void Leave() => dialogManager.WhenSeenWhole(() =>
        {
            base.Disappear(callback, needDestroy);
            roomListRoot.PlayRoomItemFadeOut();
        });
    }
}
