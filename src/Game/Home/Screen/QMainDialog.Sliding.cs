using GameEvents;

namespace FernWick.Game;

/// <summary>Which parts of the home screen are visible: they slide away whenever the player should look at the room itself.</summary>
public sealed partial class QMainDialog
{
    const float SlideSeconds = 0.5f;

    bool _isHiddenByStory, _isChoosingStyle;

    public Node uiDownMenu = null!, uiLeftMenu = null!, uiHome = null!, uiMatch3 = null!, uiGoHome = null!, uiChest = null!;
    public Node uiCoin = null!, uiGem = null!, uiTicket = null!, uiBeauty = null!, uiHeart = null!, uiSettings = null!;
    public Node uiRightMenu = null!, uiShop = null!, uiBeginnerPack = null!, removeAdButton = null!;

    Node[] ALL_UI_ELEMENTS =>
    [
        uiDownMenu, uiLeftMenu, uiCoin, uiGem, uiTicket, uiBeauty, uiHeart, uiBeginnerPack,
        uiHome, uiMatch3, uiPhotoOpen, uiPhotoClose, uiGoHome, uiChest, removeAdButton, uiSettings, uiRightMenu,
    ];

    void EnterUI(bool isOwnHome)
    {
        InitUI();
        foreach (Node part in ALL_UI_ELEMENTS) Put(part, visible: false);
        Slide(true, isOwnHome ? Except(uiPhotoClose, uiPhotoOpen, uiGoHome) : [uiHome, uiBeauty, uiGoHome]);
        uiBackgroundPanelElements.SetActive(!isOwnHome);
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
