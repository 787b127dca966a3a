using GameEvents;

namespace FernWick.Game;

/// <summary>
/// The home screen: the room with the player's counters and the ways to everything else. Its parts slide out of sight when the room
/// itself is the matter.
/// </summary>
public sealed partial class QMainDialog : QGameDialogBase
{
    const string kLsFirstTimeToShowPhoto = "mdl.ls.first.time.to.show.photo";
    const float SlideSeconds = 0.5f;

    Node[] _all = [];
    Node? _redMarkOnHomeButton;
    bool _menuOpened;

    // Parts that slide; a template may leave out what its game doesn't have.
    public Node? uiDownMenu, uiLeftMenu, uiCoin, uiGem, uiTicket, uiBeauty, uiHeart, uiBeginnerPack;
    public Node? uiHome, uiMatch3, uiPhotoOpen, uiPhotoClose, uiGoHome, uiChest, uiSettings, removeAdButton;

    public Node roomParentNode = null!, uiDecorationParent = null!;
    public Node? uiPhotoRoot, uiMenu, goTicketAdd, goFbCoinReward, redMarkMainMenu, newFeatureMarkMainMenu;
    public Label? txtFbCoinReward;
    public Image? uiHouseImage;

    /// <summary>Hidden while a story runs.</summary>
    public Node[] uiElementsRoots = [];

    /// <summary>Lies behind the buttons and leaves photo mode when it is pressed; the other covers everything.</summary>
    public Node uiBackgroundPanelElements = null!, uiBackgroundPanelAll = null!;

    // ---- the room

    /// <summary>Shows the room; one without pictures leaves the one before.</summary>
    public QRoomView? SetRoom(QRoomData room)
    {
        uiTicket?.SetActive(room.entry?.Type == "event");
        Node[] before = [.. roomParentNode.Children];
        if (QRoomView.LoadRoomView(room, roomParentNode) is not { } view) return null;
        foreach (Node old in before) old.Destroy();
        return view;
    }

    // ---- life

    protected override void OnCreated()
    {
        _redMarkOnHomeButton = uiHome?.FindDeep("redMark");
        _all = [.. new[]
        {
            uiDownMenu, uiLeftMenu, uiCoin, uiGem, uiTicket, uiBeauty, uiHeart, uiBeginnerPack,
            uiHome, uiMatch3, uiPhotoOpen, uiPhotoClose, uiGoHome, uiChest, uiSettings, removeAdButton,
        }.OfType<Node>()];
    }

    protected override void OnStarted()
    {
        foreach (Node root in uiElementsRoots) root.Alpha = 1; // unseen before: the counters were still empty
        EnterUI(QGameHomeLogic.IsInOwnHome);

        Listen<AdjustMainDialogUiAccordingToDecorationSelectPanelVisibility>(e => OnDecorationPanel(e.decorationSelectPanelVisible));
        Listen<UserDataProps.Level>(_ => InitUI());
        Listen<ChestStatusUpdated>(_ => InitUI());
        Listen<QueryRoomRootNode>(e => e.callback?.Invoke(roomParentNode));
        Listen<UserDataProps.Beauty>(_ => CheckCameraButton());
        Listen<QGTP_ExitPhotoMode>(_ => ExitPhotoMode());
        Listen<SetAllMainDialogUiElementInvisible>(_ => SetShownByStory(false));
        Listen<SetAllMainDialogUiElementVisible>(_ => SetShownByStory(true));
        Listen<HomeEnterViewMode>(_ => SetViewMode(true));
        Listen<HomeExitViewMode>(_ => SetViewMode(false));
        Listen<QGH_NewRoomHintChanged>(e => _redMarkOnHomeButton?.SetActive(e.newRoomHint.shouldShowHintInMainDialog()));
        Listen<QGH_ProtectMainDialogFromInterrupting>(e => uiBackgroundPanelAll.SetActive(e.protecting));
        ListenToEntrances();

        Send(HasStoryRunning.Create(running => { if (running) SetShownByStory(false); }));
        Send(QGH_CheckNewRoomHint.Create(hint => _redMarkOnHomeButton?.SetActive(hint.shouldShowHintInMainDialog())));
    }

    protected override void OnDestroyed() => QEventManager.Instance?.Send(QGH_MainDialogDestroyed.Create());

    /// <summary>What belongs to other features of the home.</summary>
    partial void ListenToEntrances();
    partial void RefreshEntrances();

    void InitUI()
    {
        RefreshEntrances();
        if (uiHouseImage is not null && GetHomes()?.currentHouse?.entry is { } house) uiHouseImage.SetPicture(house.Avatar);
        QMenuButtonManager menu = QMenuButtonManager.Instance;
        redMarkMainMenu?.SetActive(menu.menuNotify);
        menu.mainMenuRedPoint = redMarkMainMenu;
        menu.SetNewFeatureObj(newFeatureMarkMainMenu);
        _menuOpened = false;
    }

    QOwnedHousesData? GetHomes()
    {
        QOwnedHousesData? homes = null;
        Send(IsInQuillmoor.Create((_, shown) => homes = shown));
        return homes;
    }

    // ---- what slides in and out

    void EnterUI(bool isOwnHome)
    {
        InitUI();
        foreach (Node part in _all) part.Get<QMainDialogUiElement>()?.actImmediately(false);
        if (isOwnHome) Slide(true, Except(uiPhotoClose, uiPhotoOpen, uiGoHome));
        else Slide(true, [uiHome, uiBeauty, uiGoHome]);
        uiBackgroundPanelElements.SetActive(!isOwnHome);
    }

    IEnumerable<Node?> Except(params Node?[] kept) => _all.Except(kept);

    void Slide(bool visible, IEnumerable<Node?> parts)
    {
        bool moves = false;
        foreach (Node? part in parts)
        {
            if (part?.Get<QMainDialogUiElement>() is not { } element) continue;
            element.actVisually(visible);
            moves = true;
        }
        if (moves) Delay(SlideSeconds, () => Send(QGH_AllMainDialogUiElementAnimationCompleted.Create(visible)));
    }

    void OnDecorationPanel(bool visible)
    {
        bool keepsCamera = (Player.ownedHouses.currentHouse?.currentRoom?.beautyValue ?? 0) < QGameRuntime.Instance.GameConfig.HideUiUnlockFurGroup;
        Slide(!visible, Except(uiCoin, uiGem, uiTicket, uiBeauty, uiGoHome, uiPhotoOpen, keepsCamera ? uiPhotoClose : null));
        if (visible) Send(HideAllRoomUis.Create());
        else
        {
            if (!Ask<bool>(IsUIElementsHiddenByStory.Create)) Send(UpdateAllRoomUis.Create());
        }
    }

    void SetShownByStory(bool shown)
    {
        foreach (Node root in uiElementsRoots) root.SetActive(shown);
        if (shown) Send(UpdateAllRoomUis.Create());
        else Send(HideAllRoomUis.Create());
    }

    void SetViewMode(bool on)
    {
        uiBackgroundPanelAll.SetActive(on);
        Slide(!on, Except(uiPhotoOpen, uiGoHome));
        if (on) Send(HideAllRoomUis.Create());
        else Send(UpdateAllRoomUis.Create());
    }

    // ---- photo mode

    /// <summary>The camera comes with some beauty; the first time everybody looks at it.</summary>
    void CheckCameraButton()
    {
        if (!QGameHomeLogic.IsInOwnHome || uiPhotoClose is null) return;
        if (Player.ownedHouses.beautyValue < QGameRuntime.Instance.GameConfig.HideUiUnlockFurGroup) return;
        Slide(true, [uiPhotoClose]);
        var preferences = World.Get<Preferences>();
        if (preferences.Has(kLsFirstTimeToShowPhoto))
        {
            Delay(SlideSeconds, () => Send(PhotoCloseButtonShowUp.Create()));
            return;
        }
        preferences.Set(kLsFirstTimeToShowPhoto, 1);
        PlayUninterrupted(uiPhotoRoot, "UI_main_photo", () =>
        {
            uiPhotoOpen?.Get<QMainDialogUiElement>()?.actImmediately(false);
            Send(PhotoCloseButtonShowUp.Create());
        });
    }

    void PlayUninterrupted(Node? on, string clip, Action done)
    {
        uiBackgroundPanelAll.SetActive(true);
        ComponentExt.PlayObjectAnimation(this, on, clip, () =>
        {
            uiBackgroundPanelAll.SetActive(false);
            done();
        });
    }

    void OnPhotoClose()
    {
        uiBackgroundPanelElements.SetActive(true);
        Send(QGH_EnterPhotoMode.Create());
        Slide(false, Except(uiPhotoClose, uiPhotoOpen));
        SwapCamera(uiPhotoClose, uiPhotoOpen, () => { });
        Send(HideAllRoomUis.Create());
        Send(QGTP_ShowFtueWhenFirstEnterPhotoMode.Create());
    }

    void ExitPhotoMode()
    {
        uiBackgroundPanelElements.SetActive(false);
        Slide(true, Except(uiPhotoClose, uiPhotoOpen, uiGoHome));
        SwapCamera(uiPhotoOpen, uiPhotoClose, () => Send(QGH_ExitPhotoMode.Create()));
        Send(UpdateAllRoomUis.Create());
    }

    void SwapCamera(Node? leaving, Node? coming, Action done)
    {
        coming?.Get<QMainDialogUiElement>()?.actImmediately(true);
        PlayUninterrupted(leaving, "form_mid_close", () => PlayUninterrupted(coming, "form_mid_open", () =>
        {
            leaving?.Get<QMainDialogUiElement>()?.actImmediately(false);
            if (leaving is not null) leaving.Scale = Vector2.One;
            done();
        }));
    }

    void OnPanelElement()
    {
        if (!QGameHomeLogic.IsInOwnHome) return;
        ExitPhotoMode();
        PlaySound("ui_camera_close");
    }

    // ---- its buttons

    /// <summary>Closes what is open. Where nothing is, it asks whether to leave the game.</summary>
    public override void OnBackKey()
    {
        if (uiBackgroundPanelAll.ActiveSelf) return;
        if (uiDecorationParent.GetBelow<QBackButton>() is { } back) back.Get<Button>()?.Click();
        else if (!QGameHomeLogic.IsInOwnHome) OnGoHome();
        else if (uiBackgroundPanelElements.ActiveSelf) OnPanelElement();
        else OnQuit();
    }

    void OnMatch3() => Send(ErasePrepare.Create(Player.GetLevel()));
    void OnSetting() => Send(ShowSettingDialog.Create());
    void OnFacebook() => Send(SocialManualLogin.Create(SocialManualLogin.FromWhere.main));
    void OnFriends() => Send(ShowFriendsDialog.Create());
    void OnMail() => Send(MailShowDialog.Create());
    void OnGoHome() => Send(GoBackToQuillmoor.Create());
    void OnQuit() => Send(GameAskForQuit.Create());
    void OnPhotoOpen() => Send(QGTP_ShowMainRoomPhotoDialog.Create());

    void OnMenu()
    {
        ComponentExt.PlayObjectAnimation(this, uiMenu, _menuOpened ? "UI_main_bottom_left_close" : "UI_main_bottom_left_open", null);
        _menuOpened = !_menuOpened;
        if (_menuOpened) QMenuButtonManager.Instance.ClearMenuState();
    }

    /// <summary>The list of rooms, at the new one if there is one.</summary>
    void OnHome()
    {
        int room = GetHomes()?.currentHouse?.currentRoom?.id ?? QRoomData.INVALID_ROOM_ID;
        if (QGameHomeLogic.IsInOwnHome)
            Send(QGH_CheckNewRoomHint.Create(hint =>
            {
                if (hint.shouldShowHintInMainDialog() || hint.shouldShowHintInRoomListDialog()) room = hint.getNewRoomIdInRoomListDialog();
            }));
        Send(QGH_EnterMainRoomChapterDialog.Create(room, false));
    }
}
