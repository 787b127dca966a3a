namespace FernWick.Game;

/// <summary>One of the seven days: still to come, waiting, or taken.</summary>
public sealed class QSevenDaysItem : QComponentBase
{
    QTable7daysLogin.Entry _entry = null!;

    public Node? normalObj;
    public Node specialObj = null!, gotObj = null!;
    public Label titleLabel = null!, numLabel = null!;
    public Image iconImg = null!;

    /// <summary>The present's name.</summary>
    public Label nameLabel = null!;

    public void Init(QTable7daysLogin.Entry row)
    {
        _entry = row;
        QLocalizeLabel.SetText(titleLabel, "TID_CODE_7DAYS_DAY", row.Id);
        iconImg.SetPicture(row.RewardIconRes);
        numLabel.Text = $"x{row.ItemNum}";
        if (QTableManager.Instance.GetItemByID(row.ItemId) is { } item) QLocalizeLabel.SetText(nameLabel, item.Title);
        if (gotObj.Get<Image>()?.Picture is { } stamp) World.Get<Pictures>().Prepare(stamp); // it must not come down unseen
        UpdateRewardState();
    }

    public void UpdateRewardState()
    {
        bool isUnlocked = Player.sevenDaysData.lastUnlockDays >= _entry.Id;
        Show(isUnlocked, isGot: isUnlocked && Player.sevenDaysData.lastGotDays >= _entry.Id);
    }

    public void SetForGotState() => Show(isUnlocked: true, isGot: true);

    /// <summary>Plays the stamp's animation, and shows the day as taken.</summary>
    public void Stamp()
    {
        SetForGotState();
        PlayAnimation("seven_days_stamp");
    }

    void Show(bool isUnlocked, bool isGot)
    {
        normalObj?.SetActive(!isGot);
        specialObj.SetActive(isUnlocked && !isGot);
        gotObj.SetActive(isGot);
        titleLabel.Node.SetActive(!isGot);
        iconImg.Grey = isGot;
    }
}
