namespace FernWick.Game;

public enum EClaimedState
{
    /// <summary>Face down.</summary>
    NotClaimed = -1,
    Claimed,
    /// <summary>Taken after it was shown; it becomes <see cref="Claimed"/> at once.</summary>
    OpenClaimed,
    /// <summary>Shown, but not taken.</summary>
    WaitClaimed,
}

/// <summary>One of a chest's three cards. Its reward is picked at random only when it is tapped.</summary>
public sealed class QChestCardItem : QComponentBase
{
    static readonly Dictionary<EClaimedState, string> Clips = new()
    {
        [EClaimedState.Claimed] = "UI_chest_click",
        [EClaimedState.WaitClaimed] = "UI_chest_noclick",
        [EClaimedState.OpenClaimed] = "UI_chest_noclick_change",
    };

    QChestConfig _chestConfig = null!;
    int _cardIndex;
    EClaimedState _claimedState = EClaimedState.NotClaimed;

    public Node goNotClaimed = null!, goClaimed = null!;
    public Image imgReward = null!;
    public Label txtRewardNum = null!, txtRewardName = null!, txtClaimStat = null!;

    /// <summary>Switched by the clips: the frame of a card that is taken, and the veil over one that isn't.</summary>
    public Node goChosen = null!, goMask = null!;

    public void Init(QChestConfig chestConfig, int cardIndex)
    {
        _chestConfig = chestConfig;
        _cardIndex = cardIndex;
        _claimedState = EClaimedState.NotClaimed;
    }

    public void SetNotClaimed() => ShowFace(false);

    public void SetClaimed(EClaimedState state, QTableItem.Entry? item, int rewardNum)
    {
        bool showsReward = _claimedState == EClaimedState.WaitClaimed;
        _claimedState = state == EClaimedState.OpenClaimed ? EClaimedState.Claimed : state;
        ShowFace(true);
        if (Clips.TryGetValue(state, out string? clip)) PlayAnimation(clip);
        if (showsReward || item is null) return;
        imgReward.SetPicture(item.Icon);
        txtRewardNum.Text = $"{rewardNum}";
        QLocalizeLabel.SetText(txtRewardName, item.Title);
    }

    /// <summary>Turns it to the reward of that slot of the chest.</summary>
    public void ShowSlot(EClaimedState state, int slot) =>
        SetClaimed(state, QTableManager.Instance.GetItemByID(_chestConfig.GetIdByIndex(slot)), _chestConfig.GetNumByIndex(slot));

    public void OnClaimClicked()
    {
        if (_claimedState != EClaimedState.NotClaimed || Node.IsLocked) return;
        QLocalizeLabel.SetText(txtClaimStat, "TID_CODE_SELECTED");
        int slot = QGameRuntime.Instance.GetLogic<QChestLogic>()!.PickOneRewardFromChest(_chestConfig);
        ShowSlot(EClaimedState.Claimed, slot);
        Send(GameEvents.ChestRewardPicked.Create(slot, _cardIndex));
    }

    void ShowFace(bool isUp)
    {
        goNotClaimed.SetActive(!isUp);
        goClaimed.SetActive(isUp);
    }
}
