using GameEvents;

namespace FernWick.Game;

/// <summary>The home's button to the pack on offer, with the time that is left for it.</summary>
public sealed class QBeginnerPackButton : QComponentBase
{
    public const string KeyHasPlayed = "beginner.button.enter";
    const string AnimIdle = "UI_main_beginnerpack_idle", AnimAppear = "UI_main_beginnerpack_appear";
    const float EntranceDelay = 0.7f;

    public Label leftTimeLabel = null!;
    public Animator animRoot = null!;

    QTableIapStore.Entry? _beginnerEntry;
    int _lastRemainTime = -1, _checkedAt;
    bool _hasPlayedEnter;

    protected override void OnStarted()
    {
        _hasPlayedEnter = World.Get<Preferences>().GetInt(KeyHasPlayed) == 1;
        Listen<LoginFinished>(_ => InitEntry());
        Listen<PurchaseDelivered>(_ => InitEntry());
        Listen<BeginnerPackDialogClosed>(_ => OnDialogClosed());
        Listen<UserDataProps.Level>(_ => InitEntry());
    }

    /// <summary>Also after a story has hidden the button, which may have cut its entrance short.</summary>
    protected override void OnEnabled()
    {
        animRoot.Node.SetActive(true);
        animRoot.Play(AnimIdle);
    }

    /// <summary>Polled, because a timer would end for good when a story hides the button.</summary>
    public override void Update(float dt)
    {
        int now = QTimeUtils.GetLocalStableTime();
        if (now == _checkedAt) return;
        _checkedAt = now;
        CheckButton();
    }

    public void InitEntry()
    {
        _beginnerEntry = Checkout.IsOpen ? QTableManager.Instance.GetIapStore().entries.FirstOrDefault(IsAdvertised) : null;
        Node.SetActive(_beginnerEntry is not null);
        CheckButton();
    }

    static bool IsAdvertised(QTableIapStore.Entry row) =>
        row.IsShow == 1 && row.IsOfferPack() && QGameTableTools.IsProductActive(row, Player)
        && (row.Type == QGameTableTools.IAP_TYPE_LIMITED || QGameTableTools.IsBeginnerPackUnlocked(Player));

    public void CheckButton()
    {
        if (_beginnerEntry is null) return;
        int remaining = QGameTableTools.GetPackLeftTime(_beginnerEntry, Player);
        if (remaining != _lastRemainTime) leftTimeLabel.Text = GameUtils.DurationToHMS(remaining);
        _lastRemainTime = remaining;
        if (remaining >= 1) return;
        _beginnerEntry = null;
        Node.SetActive(false);
    }

    /// <summary>The first time that the offer's dialog closes, the button is animated to show where the offer can be found again.</summary>
    void OnDialogClosed()
    {
        InitEntry();
        if (_hasPlayedEnter) return;
        _hasPlayedEnter = true;
        World.Get<Preferences>().Set(KeyHasPlayed, 1);
        animRoot.Node.SetActive(false);
        Delay(EntranceDelay, () =>
        {
            animRoot.Node.SetActive(true);
            Delay(animRoot.Play(AnimAppear), () => animRoot.Play(AnimIdle));
        });
    }

    public void OnBuy()
    {
        FirebaseAnalyticsUtils.LogCustomEvent("beginner_pack_click");
        Send(BeginnerPackShowDialog.Create());
    }
}
