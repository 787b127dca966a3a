using GameEvents;
using KeshSDK;
using QSocial;

namespace FernWick.Game;

/// <summary>Which parts of the home screen are visible: they slide away whenever the player should look at the room itself.</summary>
public sealed partial class QMainDialog
{
    const float SlideSeconds = 0.5f;

    bool _isHiddenByStory, _isChoosingStyle;

    public Node uiDownMenu = null!, uiLeftMenu = null!, uiHome = null!, uiMatch3 = null!, uiGoHome = null!, uiChest = null!;
    public Node uiCoin = null!, uiGem = null!, uiTicket = null!, uiBeauty = null!, uiHeart = null!, uiSettings = null!;
    public Node uiRightMenu = null!, uiShop = null!, uiBeginnerPack = null!, removeAdButton = null!;

    /// <summary>The plate that tells whose home is visited.</summary>
    public Node uiHost = null!;
    public Image hostFace = null!;
    public Label hostName = null!;

    /// <summary>The player is at home and has nothing open; no photo is being taken and no change of the room shown.</summary>
    public bool IsCalm => !uiBackgroundPanelAll.ActiveSelf && !uiBackgroundPanelElements.ActiveSelf
        && uiDecorationParent.GetBelow<QDecorationPanelBase>() is null;

    Node[] ALL_UI_ELEMENTS =>
    [
        uiDownMenu, uiLeftMenu, uiCoin, uiGem, uiTicket, uiBeauty, uiHeart, uiBeginnerPack,
        uiHome, uiMatch3, uiPhotoOpen, uiPhotoClose, uiGoHome, uiChest, removeAdButton, uiSettings, uiRightMenu,
    ];

    void EnterUI(bool isOwnHome)
    {
        InitUI();
        foreach (Node part in (Node[])[.. ALL_UI_ELEMENTS, uiHost]) Put(part, visible: false);
        Slide(true, isOwnHome ? Except(uiPhotoClose, uiPhotoOpen, uiGoHome) : [uiHost, uiHome, uiBeauty, uiGoHome]);
        if (QGameHomeLogic.Host is { } host) ShowHost(host);
        uiBackgroundPanelElements.SetActive(!isOwnHome);
    }

    void ShowHost(FriendInfo host)
    {
        QImageManager.Instance.GetImage(hostFace, host.picture);
        QLocalizeLabel.SetText(hostName, "TID_UI_FRIEND_HOUSE_CENTER", host.calledName);
    }

    void OnDecorationPanel(bool visible)
    {
        IEnumerable<Node> parts = Except(uiCoin, uiGem, uiTicket, uiBeauty, uiGoHome, uiPhotoOpen);
        bool hasCamera = (Player.ownedHouses.currentHouse?.currentRoom?.beautyValue ?? 0) >= BeautyForCamera;
        Slide(!visible, hasCamera ? parts : parts.Except([uiPhotoClose]));
        if (visible || !Ask<bool>(IsUIElementsHiddenByStory.Create)) ShowRoomButtons(!visible);
        // A click beside the panel only cancels it, so the counters that stay mustn't look like buttons.
        foreach (Node plus in (Node[])[uiCoin.FindDeep("plus")!, uiGem.FindDeep("plus")!, goTicketAdd])
            plus.FadeTo(visible ? 0 : 1, SlideSeconds);
        _isChoosingStyle = visible;
        if (!visible && _isCameraCheckDue) CheckCameraButton();
    }

    void SetShownByStory(bool shown)
    {
        _isHiddenByStory = !shown;
        foreach (Node root in uiElementsRoots) root.SetActive(shown);
        ShowRoomButtons(shown);
    }

    void SetViewMode(bool on)
    {
        uiBackgroundPanelAll.SetActive(on);
        Slide(!on, Except(uiPhotoOpen, uiGoHome));
        ShowRoomButtons(!on);
    }

    static void ShowRoomButtons(bool shown) => Send(shown ? UpdateAllRoomUis.Create() : HideAllRoomUis.Create());

    IEnumerable<Node> Except(params Node[] kept) => ALL_UI_ELEMENTS.Except(kept);

    static void Put(Node part, bool visible) => part.Get<QMainDialogUiElement>()?.actImmediately(visible);

    void Slide(bool visible, IEnumerable<Node> parts)
    {
        foreach (Node part in parts) part.Get<QMainDialogUiElement>()?.actVisually(visible);
        Delay(SlideSeconds, () => Send(QGH_AllMainDialogUiElementAnimationCompleted.Create(visible)));
    }
}
