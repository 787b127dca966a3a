using GameEvents;

namespace FernWick.Game;

/// <summary>The camera button, and photo mode, in which only the room and the shutter are left.</summary>
public sealed partial class QMainDialog
{
    const string kLsFirstTimeToShowPhoto = "mdl.ls.first.time.to.show.photo";
    const string kAniPhoto = "UI_main_photo";
    const string kPhotoOpen = "form_mid_open";
    const string kPhotoClose = "form_mid_close";

    bool _isCameraCheckDue;

    /// <summary>"Close" is the camera that enters photo mode, "open" the shutter within it.</summary>
    public Node uiPhotoRoot = null!, uiPhotoClose = null!, uiPhotoOpen = null!;

    static int BeautyForCamera => QGameRuntime.Instance.GameConfig.HideUiUnlockFurGroup;

    /// <summary>The camera button unlocks at a certain beauty, the first time with an animation.</summary>
    void CheckCameraButton()
    {
        // Beauty grows at the payment, but the camera must not interrupt while the new furniture is being shown.
        _isCameraCheckDue = _isChoosingStyle;
        if (_isCameraCheckDue) return;
        if (!QGameHomeLogic.IsInOwnHome || Player.ownedHouses.beautyValue < BeautyForCamera) return;
        Slide(true, [uiPhotoClose]);
        var preferences = World.Get<Preferences>();
        if (preferences.Has(kLsFirstTimeToShowPhoto))
        {
            Delay(SlideSeconds, () => Send(PhotoCloseButtonShowUp.Create()));
            return;
        }
        preferences.Set(kLsFirstTimeToShowPhoto, 1);
        WithoutInterruption(done => Play(uiPhotoRoot, kAniPhoto, () => Delay(SlideSeconds, done)), OnCameraIntroduced);
    }

    void OnCameraIntroduced()
    {
        Send(PhotoCloseButtonShowUp.Create());
        Put(uiPhotoOpen, visible: false);
        uiPhotoOpen.Scale = Vector2.One;
        uiPhotoRoot.Find("add")!.SetActive(false);
        uiPhotoRoot.Find("light")!.SetActive(false);
    }

    void OnPhotoClose()
    {
        uiBackgroundPanelElements.SetActive(true);
        Send(QGH_EnterPhotoMode.Create());
        Slide(false, Except(uiPhotoClose, uiPhotoOpen));
        SwapCamera(uiPhotoClose, uiPhotoOpen, null);
        ShowRoomButtons(false);
        Send(QGTP_ShowFtueWhenFirstEnterPhotoMode.Create());
    }

    void OnPhotoOpen() => Send(QGTP_ShowMainRoomPhotoDialog.Create());

    void OnPanelElement()
    {
        if (!QGameHomeLogic.IsInOwnHome) return;
        ExitPhotoMode();
        PlaySound("ui_camera_close");
    }

    void ExitPhotoMode()
    {
        uiBackgroundPanelElements.SetActive(false);
        Slide(true, Except(uiPhotoClose, uiPhotoOpen, uiGoHome));
        SwapCamera(uiPhotoOpen, uiPhotoClose, () => Send(QGH_ExitPhotoMode.Create()));
        ShowRoomButtons(true);
    }

    void SwapCamera(Node leaving, Node coming, Action? then)
    {
        dialogManager.GuardLastClick(); // the shutter comes there, or furniture
        Put(coming, visible: true);
        coming.Scale = Vector2.Zero;
        WithoutInterruption(done => Play(leaving, kPhotoClose, () => Play(coming, kPhotoOpen, done)), () =>
        {
            Put(leaving, visible: false);
            leaving.Scale = Vector2.One;
            then?.Invoke();
        });
    }

    /// <summary>Blocks all input until <paramref name="action"/> calls back.</summary>
    void WithoutInterruption(Action<Action> action, Action then)
    {
        uiBackgroundPanelAll.SetActive(true);
        action(() =>
        {
            uiBackgroundPanelAll.SetActive(false);
            then();
        });
    }

    void Play(Node on, string clip, Action? done = null) => ComponentExt.PlayObjectAnimation(this, on, clip, done);
}
