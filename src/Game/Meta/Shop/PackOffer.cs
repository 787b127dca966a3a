namespace FernWick.Game;

/// <summary>A card that sells a pack: it lists the contents and counts down the time that is left for the offer.</summary>
public abstract class PackOffer : ShopOffer
{
    public Label title = null!, txtTime = null!;
    public Node timeRoot = null!;
    public Node? boosterItem;

    int _packActiveTime, _lastRemainTime = -1;

    public override void Init(QTableIapStore.Entry row, QGameDialogBase? dialog, string slot)
    {
        base.Init(row, dialog, slot);
        QLocalizeLabel.SetText(title, row.Title);
        PackContents.List(row, boosterItem);
        _packActiveTime = row.LimitdTime >= 1 ? Player.iapData.GetProductActiveTime(row.Id) : 0;
        timeRoot.SetActive(_packActiveTime >= 1);
        UpdateTime();
    }

    public override void Update(float dt) => UpdateTime();

    public void UpdateTime()
    {
        if (_packActiveTime < 1) return;
        int remaining = Math.Max(0, _entry.LimitdTime + _packActiveTime - QTimeUtils.GetLocalStableTime());
        if (remaining == _lastRemainTime) return;
        _lastRemainTime = remaining;
        txtTime.Text = GameUtils.DurationToHMS(remaining);
    }
}
