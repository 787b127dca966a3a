namespace FernWick.Game;

/// <summary>A chest of the quests bursts open. It can only be closed by taking its rewards.</summary>
public sealed class QMainDailyQuestRewardCollectDialog : QGameDialogBase
{
    const float FirstRewardSeconds = 0.4f, RewardsApartSeconds = 0.12f, PopSeconds = 0.3f;

    QTableQuestActivityReward.Entry? _cfg;
    List<QMainDailyQuestRewardItem> _rewardItems = [];

    public QMainDailyQuestRewardItem rewardTemplate = null!;
    public Image closedChest = null!, openChest = null!;

    public void Init(QTableQuestActivityReward.Entry cfg)
    {
        PlaySound("ui_daily_activity_reward");
        _cfg = cfg;
        closedChest.SetPicture(cfg.RewardChestCloseRes);
        openChest.SetPicture(ChestPictures.Opened(cfg.RewardChestCloseRes));
        _rewardItems = rewardTemplate.CopyFor(cfg);
        foreach ((int index, QMainDailyQuestRewardItem reward) in _rewardItems.Index())
        {
            Node tile = reward.imgReward.Node.Parent!;
            tile.Scale = Vector2.Zero;
            tile.ScaleTo(1, PopSeconds, Ease.OutBack).After(FirstRewardSeconds + index * RewardsApartSeconds);
        }
    }

    public override void ShowSample() => Init(QGameTableTools.GetWeeklyActivityChestItems()[^1]);

    public void OnClaim() => OnClose();

    /// <summary>The reward is claimed when the dialog closes: so exactly once, and also when the dialog stack is cleared.</summary>
    public override float OnPop(Action? callback)
    {
        if (_cfg is not null) Send(GameEvents.ClaimDailyTaskChest.Create(_cfg.Id));
        return base.OnPop(callback);
    }
}
