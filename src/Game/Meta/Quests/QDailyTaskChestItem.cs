using GameEvents;

namespace FernWick.Game;

/// <summary>A chest for the quests' points. A tap shows what is in it or, once the points are there, opens it.</summary>
public sealed class QDailyTaskChestItem : QComponentBase
{
    QTableQuestActivityReward.Entry? _cfg;
    bool _openable, _opened;

    public Image imgChestIconOpen = null!, imgChestIconClose = null!, imgChestIconClaimed = null!;
    public Label txtChestPoint = null!;

    public void SetChestState(bool openable, bool opened, QTableQuestActivityReward.Entry cfg)
    {
        _openable = openable;
        _opened = opened;
        _cfg = cfg;
        imgChestIconOpen.SetPicture(cfg.RewardChestOpenRes);
        imgChestIconClose.SetPicture(cfg.RewardChestCloseRes);
        imgChestIconClaimed.SetPicture(cfg.RewardChestClaimedRes);
        txtChestPoint.Text = $"{cfg.RequestActivityNum}";

        Get<Animator>()!.Stop();
        imgChestIconOpen.Node.SetActive(openable && !opened);
        imgChestIconClose.Node.SetActive(!openable && !opened);
        imgChestIconClaimed.Node.SetActive(opened);
        if (!opened) PlayAnimation(openable ? "UI_Daily_quest_chest_full" : "UI_Daily_quest_chest_idle");
    }

    public void OnClick()
    {
        if (_cfg is not { } chest) return;
        QMainDailyQuestDialog.WhenOnline(() =>
        {
            if (_opened) Prompt("TID_CODE_QUEST_REWARD_TIPS");
            else if (!_openable) QUIManager.Instance.PushDialog(Dialogs.Main_Daily_Quest_Reward_Show_Dialog)?.Init(chest);
            else if (Ask<bool>(DailyChestIsOpen.Create)) Log.Info("daily Chest open");
            else Open(chest);
        });
    }

    /// <summary>Nothing else in the dialog can be pressed while the chest shakes.</summary>
    void Open(QTableQuestActivityReward.Entry chest)
    {
        QGameDialogBase dialog = Node.GetAbove<QGameDialogBase>()!;
        dialog.Node.Locked = true;
        Send(DailyChestSetOpen.Create());
        dialog.PlaySound("ui_daily_activity_open");
        PlayAnimation("UI_Daily_quest_chest_click", () =>
        {
            if (!dialog.isPushed) return;
            dialog.Node.Locked = false;
            QUIManager.Instance.PushDialog(Dialogs.Main_Daily_Quest_Reward_Collect_Dialog)?.Init(chest);
        });
    }
}
