namespace FernWick.Game;

/// <summary>The chest beside the play button: locked with the level that opens it, or ready to be opened.</summary>
public sealed partial class QMainDialog
{
    const string kLsLastOpenableChest = "player_first_time_chest_openable";
    const int Openable = QChestLogic.Openable;

    int _levelToOpenChest;
    bool isChestOpen;

    public Node goLevelChest = null!, goLevelChestOpenable = null!, goLevelChestNotOpenable = null!;
    public Label txtLevelChestClose = null!;
    public Image lockedChest = null!, readyChest = null!;
    public Particles fx_click = null!;

    static QChestLogic Chests => QGameRuntime.Instance.GetLogic<QChestLogic>()!;

    void RefreshLevelChest()
    {
        int chestId = Chests.CurrentLevelChestId;
        bool isLeft = Chests.TryToGetLevelChest(chestId) is not null; // none is behind the chain's last chest
        if (isLeft && Chests.IsLevelChestUnlocked()) ShowLevelChest(chestId, Chests.LevelToOpenCurrentLevelChest());
        else goLevelChest.SetActive(false);
    }

    /// <param name="levelToOpen">-1 when the chest can be opened now.</param>
    public void ShowLevelChest(int chestId, int levelToOpen)
    {
        _levelToOpenChest = levelToOpen;
        goLevelChest.SetActive(true);
        goLevelChestOpenable.SetActive(levelToOpen == Openable);
        goLevelChestNotOpenable.SetActive(levelToOpen != Openable);
        lockedChest.SetPicture(QLevelChestConfig.PictureOf(chestId, "closed"));
        readyChest.SetPicture(QLevelChestConfig.PictureOf(chestId, "ready"));
        QLocalizeLabel.SetText(txtLevelChestClose, "TID_CODE_LEVEL_CHEST_TARGET", levelToOpen);

        var preferences = World.Get<Preferences>();
        if (levelToOpen != Openable)
        {
            if (isChestOpen) Play(goLevelChest, "UI_main_chest_close");
            isChestOpen = false;
        }
        else if (!isChestOpen && preferences.GetInt(kLsLastOpenableChest) != chestId)
        {
            Play(goLevelChestOpenable, "Main_chest_open");
            preferences.Set(kLsLastOpenableChest, chestId);
        }
    }

    void OnOpenableChestClicked()
    {
        fx_click.Restart();
        dialogManager.PushDialog(Dialogs.Main_Chest_Open_Dialog)?.Init(QChestType.LEVEL, Chests.CurrentLevelChestId);
        isChestOpen = true;
    }

    void OnNotOpenableChestClicked() => QCommonMessageImageDialog.Show()
        .SetImage(QLevelChestConfig.PictureOf(Chests.CurrentLevelChestId, "closed"), isNativeSize: false)
        .SetTitle("TID_CODE_LEVEL_CHEST")
        .SetDesc(QLocalizationManager.Instance.Translate("TID_CODE_CHEER_LEVEL_UP", _levelToOpenChest))
        .SetButtonText("TID_CODE_GO")
        .SetDoneAction(OnMatch3);
}
