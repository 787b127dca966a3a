using GameEvents;

namespace FernWick.Game;

/// <summary>
/// One quest in the list: what to do, how far it has come, and what it pays. The list uses it for one quest after another.
/// </summary>
public sealed class QDailyTaskItem : QComponentBase
{
    QTableDailyQuest.Entry? _cfg;

    public Image imgTaskIcon = null!, imgItem = null!;
    public Label txtTaskDesc = null!, txtRewardActivity = null!, txtProgress = null!, txtItem = null!;
    public Node goTaskExecuting = null!, goTaskDone = null!, goTaskClaimed = null!;
    public Node goReward = null!, goItem = null!;
    public ProgressBar goProgress = null!;

    /// <summary>Holds the description and the bar; without a bar the description stands in the middle.</summary>
    public Column verticalLayout = null!;

    public void Init(QTableDailyQuest.Entry cfg)
    {
        if (_cfg is null) Listen<DailyTaskListRefresh>(OnProgress);
        _cfg = cfg;
        RefreshUI();
    }

    public void RefreshUI()
    {
        if (_cfg is not { } quest) return;
        QDailyTaskData quests = Player.dailyTaskData;
        imgTaskIcon.SetPicture(quest.Icon);
        QLocalizeLabel.SetText(txtTaskDesc, quest.Desc, quest.Param);

        bool isClaimed = quests.IsDailyTaskClaimed(quest.Id), isDone = quests.IsDailyTaskClaimable(quest.Id);
        goTaskExecuting.SetActive(!isClaimed && !isDone);
        goTaskDone.SetActive(isDone);
        goTaskClaimed.SetActive(isClaimed);

        int progress = quests.GetProgress(quest.Id);
        goProgress.Node.SetActive(quest.Param != 0);
        goProgress.Value = (float)progress / Math.Max(quest.Param, 1);
        txtProgress.Text = $"{progress}/{quest.Param}";

        goReward.SetActive(quest.RewardActivity != 0);
        txtRewardActivity.Text = $"{quest.RewardActivity}";
        QTableItem.Entry? item = QTableManager.Instance.GetItemByID(quest.RewardItem1);
        goItem.SetActive(item is not null);
        if (item is null) return;
        imgItem.SetPicture(item.Icon);
        txtItem.Text = $"{quest.RewardItemNum1}";
    }

    void OnProgress(DailyTaskListRefresh changed)
    {
        if (changed.taskId == _cfg?.Id) RefreshUI();
    }

    public void OnGo()
    {
        if (_cfg is not { } quest) return;
        Log.Warning($"QDailyTaskItem.OnGo {quest.Id}");
        Send(DailyTaskFilter.Create(quest));
    }

    public void OnClaim()
    {
        if (_cfg is not { } quest) return;
        Log.Warning($"QDailyTaskItem.OnClaim {quest.Id}");
        QMainDailyQuestDialog.WhenOnline(() =>
        {
            if (goReward.IsActive) Node.GetAbove<QMainDailyQuestDialog>()?.FlyPoints(goReward.WorldPosition);
            Send(ClaimDailyTaskActivity.Create(quest.Id));
            Send(PlaySound.Create("ui_quest_reward", 1, null, false));
        });
    }
}
