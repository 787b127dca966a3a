/*
 * Shows an offer for a rewarded video and, once it is closed, either requests the video or turns
 * down whoever waits. The caller hands everything over through init, which keeps the values and
 * fills the labels. onWatch only notes the consent and closes; the decision falls in OnPop, so
 * that each way of closing passes through one place. What m_extra holds depends on the reward
 * type, and GetExtra packs it accordingly for the request.
 */
using GameEvents;
using RvType = FernWick.Game.QAdLogic.RvType;

namespace FernWick.Game;

/// <summary>Offers a rewarded video: what it pays, and how many are left today.</summary>
public sealed class QMainVideoDialog : QGameDialogBase
{
    /// <param name="desc">Its text may name the reward as {0}.</param>
    sealed record RvTypeUi(string title, string desc, bool showPriceNumber);

    /// <summary>Chests have none: their videos come without an offer.</summary>
    static readonly Dictionary<RvType, RvTypeUi> RV_TYPE_UI = new()
    {
        [RvType.gem] = new("TID_UI_VIDEO_GEM_TITLE", "TID_UI_VIDEO_GEM_DESC", true),
        [RvType.energy] = new("TID_UI_VIDEO_ENERGY_TITLE", "TID_UI_VIDEO_ENERGY_DESC", false),
        [RvType.addSteps] = new("TID_UI_VIDEO_STEPS_TITLE", "TID_UI_VIDEO_STEPS_DESC", false),
        [RvType.addTime] = new("TID_UI_VIDEO_TIME_TITLE", "TID_UI_VIDEO_TIME_DESC", false),
    };

    /// <summary>
    /// init uses these without a null check, so they must be set before it is called.
    /// </summary>
    public Label uiTitle = null!, uiDesc = null!, uiPriceNumber = null!, uiRemainingTimes = null!;
    public Image uiPriceIcon = null!;
    public Node uiCheckBoxRoot = null!, uiCheck = null!;
    public Button watch = null!;

    RvType m_rvType;
    /// <summary>
    /// A callback of type Action&lt;bool, int&gt; for moves and time; for gems it is passed on as
    /// fromClickIcon.
    /// </summary>
    object? m_extra;
    int m_rewardNumber, m_remainTimes;
    bool m_checked = true, _isAccepted;

    /// <param name="extra">For moves and time: the callback of whoever waits, which is answered once however the offer ends.</param>
    public void init(RvType rvType, string? priceIconSprite, int priceNumber, int remainingTimes, bool showCheckBox, object? extra)
    {
        m_rvType = rvType;
        m_extra = extra;
        m_rewardNumber = priceNumber;
        m_remainTimes = remainingTimes;
        m_checked = true;
        // A type without an entry hides the whole node, and the labels stay as they were.
        Node.SetActive(RV_TYPE_UI.TryGetValue(rvType, out RvTypeUi? ui));
        if (ui is null) return;

        QLocalizeLabel.SetText(uiTitle, ui.title);
        QLocalizeLabel.SetText(uiDesc, ui.desc, priceNumber);
        if (!string.IsNullOrEmpty(priceIconSprite)) uiPriceIcon.SetPicture(priceIconSprite);
        uiPriceNumber.Node.SetActive(ui.showPriceNumber);
        uiPriceNumber.Text = $"x{priceNumber}";
        QLocalizeLabel.SetText(uiRemainingTimes, "TID_CODE_REMAINING_VIDEO_TIME", remainingTimes);
        // Only 0 disables the button; onWatch tests the same number again.
        watch.Enabled = remainingTimes != 0;
        uiCheckBoxRoot.SetActive(showCheckBox);
        uiCheck.SetActive(m_checked);
    }

    public void onWatch()
    {
        if (m_remainTimes == 0) return;
        // Must be set before closing, since OnPop reads it to tell consent from refusal.
        _isAccepted = true;
        CloseDialog();
    }

    public void onCheck()
    {
        m_checked = !m_checked;
        uiCheck.SetActive(m_checked);
    }

    public override void OnBackKey() => OnClose();

    /// <summary>Runs however the dialog closes, also when the dialog stack is cleared.</summary>
    public override float OnPop(Action? callback) => base.OnPop(() =>
    {
        // The closing callback comes first, then the video or the refusal. Once the request is
        // sent, the waiting callback travels with it and isn't answered here. For gems the cast
        // gives null, so nobody is called.
        callback?.Invoke();
        if (!_isAccepted || !TryShowVideo()) (m_extra as Action<bool, int>)?.Invoke(false, 0);
    });

    /// <summary>
    /// True means that the request was sent, not that a video was watched. Without a network the
    /// player gets a prompt; when the availability check says no, this method just returns false.
    /// </summary>
    bool TryShowVideo()
    {
        if (!AdNetworks.Current.AreReachable)
        {
            Prompt("TID_UI_NET_ERROR");
            return false;
        }
        if (!Ask<bool>(answer => QGA_CheckRvAvailability.Create(m_rvType, answer))) return false;
        Send(QGA_ShowRv.Create(m_rvType, GetExtra()));
        return true;
    }

    /// <summary>
    /// The shape follows the type: energy sends the bare number, gems and moves or time a
    /// dictionary. For addSteps with a reward of 5 it holds the callback and 5; types not listed
    /// send null.
    /// </summary>
    object? GetExtra() => m_rvType switch
    {
        RvType.energy => m_rewardNumber,
        RvType.gem => new Dictionary<QGA_ShowRv.Key, object?>
        {
            [QGA_ShowRv.Key.fromClickIcon] = m_extra,
            [QGA_ShowRv.Key.watchAgain] = false,
            [QGA_ShowRv.Key.rewardNumber] = m_rewardNumber,
        },
        RvType.addSteps or RvType.addTime => new Dictionary<QGA_ShowRv.Key, object?>
        {
            [QGA_ShowRv.Key.callback] = m_extra,
            [QGA_ShowRv.Key.rewardNumber] = m_rewardNumber,
        },
        _ => null,
    };

    protected override bool IsConfirmedByKey => false;
    public override void ShowSample() => init(RvType.gem, "Icons/gems_2", 15, 5, showCheckBox: false, extra: false);
}
