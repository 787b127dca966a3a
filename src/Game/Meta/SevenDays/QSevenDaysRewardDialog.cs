using GameEvents;

namespace FernWick.Game;

/// <summary>The presents of the first seven days. One press takes all that wait.</summary>
public sealed class QSevenDaysRewardDialog : QGameDialogBase
{
    const float SecondsApart = 0.3f, SecondsToLinger = 0.2f;

    bool isAnimating;

    public QSevenDaysItem[] items = [];
    public Label buttonText = null!;

    static QSevenDaysRewardData Days => Player.sevenDaysData;

    protected override void OnStarted()
    {
        ShowDays();
        Listen<SevenRewardHasNew>(_ => ShowDays()); // a day may begin while it is open
    }

    void ShowDays()
    {
        if (isAnimating) return;
        foreach (var (item, row) in items.Zip(QTableManager.Instance.Get7daysLogin().entries)) item.Init(row);
        QLocalizeLabel.SetText(buttonText, Days.HasNewReward() ? "TID_CODE_RECEIVE" : "TID_CODE_CONFIRM");
    }

    public void OnComfirm() => Send(CheckUserOffline.Create(isOnline =>
    {
        if (!isOnline) dialogManager.PopDialog(Dialogs.Main_7days_Dialog.Name);
        else if (Days.HasNewReward() && !isAnimating) Collect();
        else OnClose();
    }));

    public override void OnClose()
    {
        if (!isAnimating) base.OnClose();
    }

    void Collect()
    {
        (int got, int unlocked) = (Days.lastGotDays, Days.lastUnlockDays);
        for (int i = got; i < Math.Min(unlocked, items.Length); i++) Delay((i - got) * SecondsApart, items[i].Stamp);
        isAnimating = true;
        Send(SevenRewardReceive.Create(i => items.ElementAtOrDefault(i)?.Node));
        Delay(SecondsToLinger + (unlocked - got) * SecondsApart, CloseDialog);
    }
}
