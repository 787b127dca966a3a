namespace FernWick.Game;

/// <summary>What a chest of the quests will give, while its points are still lacking.</summary>
public sealed class QMainDailyQuestRewardShowDialog : QGameDialogBase
{
    List<QMainDailyQuestRewardItem> _rewardItems = [];

    public QMainDailyQuestRewardItem rewardTemplate = null!;

    /// <summary>The plus between two rewards, and the two between three.</summary>
    public Node goPlus1 = null!, goPlus2 = null!;
    public Image chest = null!;
    public Label points = null!;

    public void Init(QTableQuestActivityReward.Entry cfg)
    {
        chest.SetPicture(cfg.RewardChestCloseRes);
        QLocalizeLabel.SetText(points, cfg.Type == "daily"
            ? "TID_UI_QUEST_CHEST_DAILY" : "TID_UI_QUEST_CHEST_WEEKLY", cfg.RequestActivityNum);
        _rewardItems = rewardTemplate.CopyFor(cfg);
        goPlus1.SetActive(_rewardItems.Count == 2);
        goPlus2.SetActive(_rewardItems.Count == 3);
    }

    public override void ShowSample() => Init(QGameTableTools.GetWeeklyActivityChestItems()[^1]);
}
