using GameEvents;

namespace FernWick.Game;

/// <summary>Sells boosters of one kind: a pack for gems, or one for a video.</summary>
public class QM3BuyBoosterDialog : QGameDialogBase
{
    public Label title = null!, boosterNum = null!, price = null!, desc = null!;
    public Image icon = null!;
    public Button free = null!;
    public Node? gemBar;
    string _id = "";
    Action<bool, int>? _callback;
    bool _hideGemBar;

    protected QTableBooster.Entry? Row => QTableManager.Instance.GetBoosterByID(_id);

    /// <param name="callback">Hears, at most once, whether a pack was bought, and for how many gems.</param>
    public void Init(string id, Action<bool, int>? callback, bool hideGemBar)
    {
        (_id, _callback, _hideGemBar) = (id, callback, hideGemBar);
        InitUI();
    }

    public virtual void InitUI()
    {
        if (Row is not { } row) return;
        boosterNum.Text = $"x{row.BuyNum}";
        price.Text = $"{row.BuyPrice}";
        QLocalizeLabel.SetText(title, row.Title);
        QLocalizeLabel.SetText(desc, row.Desc);
        icon.SetPicture(row.ResourcePck.Length > 0 ? row.ResourcePck : row.Resource);
        free.Node.SetActive(AdNetworks.Current.Exist);
        gemBar?.SetActive(!_hideGemBar);
    }

    public void OnBuy()
    {
        if (Row is { } row) BuyBooster(row.BuyNum, row.BuyPrice);
    }

    public void BuyBooster(int buyNum, int gemCost)
    {
        Send(UserCheckAndCostItem.Create(QUserData.ItemType.GEM, gemCost, isPaid =>
        {
            if (!isPaid) return;
            Player.m3UserData.AddBoosterCount(_id, buyNum);
            // Only after closing: a booster bought in a level is aimed at once, and that needs the level on top.
            CloseThen(() => FinishBuy(true, gemCost));
        }, _id));
    }

    public void OnGetByAds() => GetByVideo("buy_booster_out");

    /// <summary>One booster for a video. The dialog's opener learns of it only through the booster's change event.</summary>
    protected void GetByVideo(string report)
    {
        bool isEarned = false;
        GoogleMobileAdsScript.instance.ShowRewardBasedVideo(() =>
        {
            Player.m3UserData.AddBoosterCount(_id, 1);
            isEarned = true;
        },
        ended: () =>
        {
            // Not at the reward: the clock of a level runs as soon as the dialog is gone, and the video still covers the board.
            if (isEarned) dialogManager.PopDialog(this);
        });
        DirectReport.Send(report, DirectReport.GameVersion, DirectReport.Region, DirectReport.LocalTime);
    }

    public override void OnClose()
    {
        if (dialogManager.PopDialog(this)) FinishBuy(false, 0);
    }

    public void FinishBuy(bool success, int gems)
    {
        Action<bool, int>? answer = _callback;
        _callback = null;
        answer?.Invoke(success, gems);
    }

    public override void ShowSample() => Init("in_line_erase", null, hideGemBar: false);
}
