/*
 * Decides whether a requested interstitial may show, and tidies up when it closes. A request
 * passes the checks on story, player and slot before the mediation is asked for an ad. If one
 * shows, the finish callback and the flags are kept until the closed event; otherwise the callback
 * runs at once, so the requesting feature can go on. Closing also starts the room cool-down and
 * may open the offer to remove ads. The start times of both clocks are stored, so they outlast a
 * restart.
 */
using KeshSDK.Ad;

namespace FernWick.Game;

/// <summary>Who sees interstitials and when, and the offer to be rid of them.</summary>
public sealed partial class QAdLogic
{
    public enum SHOW_AD_RESULT { SAR_OK, SAR_NOAD, SAR_INTERNALERROR, SAR_CONDITIONNOTMATCH, SAR_TOO_SOON }

    /// <summary>
    /// The slot name goes to the mediation and into the analytics event, as in "inter_switch_room".
    /// This slot alone has a cool-down.
    /// </summary>
    public const string INTERSTITIAL_SLOT_SWITCH_ROOM = "switch_room";
    public const string INTERSTITIAL_SLOT_LEVEL_COMPLETE = "level_complete";
    public const string INTERSTITIAL_SLOT_LEVEL_FAILED = "level_failed";
    public const string INTERSTITIAL_SLOT_CHALLENGE_LEVEL_COMPLETE = "challenge_level_complete";
    public const string INTERSTITIAL_SLOT_CHALLENGE_LEVEL_FAILED = "challenge_level_failed";
    public const string INTERSTITIAL_SLOT_TEST = "test";

    const string KEY_SWITCH_ROOM_CD_START_TIME = "qal.switch.room.cd.time";
    const string KEY_REMOVE_AD_DIALOG_SHOW_TIME = "qal.remove.ad.dialg.show.time";

    /// <summary>The finish callback of the interstitial on the screen.</summary>
    Action? _onAdFinish;
    /// <summary>
    /// The first follows the story events and blocks new interstitials; the second feeds
    /// IsShowingAd.
    /// </summary>
    bool _isShowingStory, _isShowingInterstitial;

    /// <summary>The cool-down of changing rooms starts when that slot's interstitial closes.</summary>
    bool _needSetSwitchRoomCdStartTime;

    // Both lie in the distant past until they are first set.
    DateTime _switchRoomCdStartTime, _removeAdDialogShowTime;

    /// <summary>Any purchase ends the interstitials for good, if the balance table says so.</summary>
    public static bool HasPaidAdsAway => Config.PurchaseRemoveAds == 1 && Player.iapData.IsPaidUser();

    /// <summary>Whether this player gets interstitials at all.</summary>
    public static bool SeesInterstitials => AdNetworks.Current.Exist && ExemptionOfPlayer is null;

    static QTableGameConfig.Entry Config => QGameRuntime.Instance.GameConfig;

    /// <summary>Why the player gets no interstitials, for the log.</summary>
    static string? ExemptionOfPlayer
    {
        get
        {
            int level = Player.GetLevel();
            if (HasPaidAdsAway) return "the user has paid in the game and the purchase-remove-ads mode is on.";
            // A negative level in the table turns interstitials off for everybody.
            if (Config.ShowAdLevel < 0) return $"the interstitial is disabled. showAdLevel: {Config.ShowAdLevel}";
            // With ShowAdLevel 10, a player at level 9 is exempt and one at level 10 is not.
            return level < Config.ShowAdLevel ? $"the interstitial is disabled. showAdLevel: {Config.ShowAdLevel}, level: {level}" : null;
        }
    }

    void InitializeSwitchRoomCdStartTime() => _switchRoomCdStartTime = QTimeUtils.LoadDateTime(KEY_SWITCH_ROOM_CD_START_TIME, default);

    void OnInterstitialRequested(string slot, Action? onFinish)
    {
        FirebaseAnalyticsUtils.LogCustomEvent("inter_" + slot);
        // Kept only when an ad shows, since the closed event is what runs it.
        if (ShowInterstitial(slot) == SHOW_AD_RESULT.SAR_OK) _onAdFinish = onFinish;
        else onFinish?.Invoke();
    }

    public SHOW_AD_RESULT ShowInterstitial(string slot)
    {
        try
        {
            if (!IsInterstitialEnabled(slot))
            {
                Log.Info("[QAdLogic.ShowInterstitial]: interstitial is not enabled");
                return SHOW_AD_RESULT.SAR_CONDITIONNOTMATCH;
            }
            if (!QAd.Instance.ShowInterAd(slot, QBiLogic.basicAdBiInfo)) return SHOW_AD_RESULT.SAR_NOAD;
            Log.Info("[QAdLogic:ShowInterstitial]: showing interstitial succeeds.");
            // Assigned for every slot, so that an ad from another slot clears a leftover true.
            _needSetSwitchRoomCdStartTime = slot == INTERSTITIAL_SLOT_SWITCH_ROOM;
            _isShowingInterstitial = true;
            // The controller lets the music back after its time-out even without a closed event,
            // but _isShowingInterstitial stays set until that event comes.
            _interstitialMusicController.start();
            return SHOW_AD_RESULT.SAR_OK;
        }
        catch (Exception e)
        {
            Log.Exception(e);
            // Returned rather than thrown, so that OnInterstitialRequested still runs the finish
            // callback.
            return SHOW_AD_RESULT.SAR_INTERNALERROR;
        }
    }

    public bool IsInterstitialEnabled(string slot)
    {
        if ((_isShowingStory ? "a story is running, so we block the interstitial." : ExemptionOfPlayer) is { } reason)
        {
            Log.Info($"[QAdLogic.IsInterstitialEnabled]: {reason}");
            return false;
        }
        // A running cool-down also ends as SAR_CONDITIONNOTMATCH, but without a logged reason.
        return slot != INTERSTITIAL_SLOT_SWITCH_ROOM || !IsInSwitchRoomCdTime();
    }

    /// <summary>
    /// The limit itself still blocks: with a cool-down of 60, exactly 60 seconds is too soon and
    /// 60.1 is enough. An unset start time lies far enough back to pass.
    /// </summary>
    bool IsInSwitchRoomCdTime() => (Now - _switchRoomCdStartTime).TotalSeconds <= Config.InterstitialAdsChangeRoomCd;

    void OnInterstitialClosed()
    {
        _isShowingInterstitial = false;
        _interstitialMusicController.end(); // first: a callback that throws must not keep the music off
        HandleSwitchRoomCdStartTime();
        Action? onFinish = _onAdFinish;
        // Cleared before the call, because the callback may request another interstitial, whose
        // own callback would be lost if this came later.
        _onAdFinish = null;
        onFinish?.Invoke();
        // Comes last, so the offer opens after whatever the callback has done.
        HandleRemoveAdDialog();
    }

    void HandleSwitchRoomCdStartTime()
    {
        if (!_needSetSwitchRoomCdStartTime) return;
        _needSetSwitchRoomCdStartTime = false;
        _switchRoomCdStartTime = Now;
        QTimeUtils.SaveDateTime(KEY_SWITCH_ROOM_CD_START_TIME, _switchRoomCdStartTime);
    }

    /// <summary>The first interstitial on a device only starts the offer's clock.</summary>
    void HandleRemoveAdDialog()
    {
        Log.Info("HandleRemoveAdDialog");
        // The default value means "not known yet", so storage is read only until a time has been
        // found or set.
        if (_removeAdDialogShowTime == default) _removeAdDialogShowTime = QTimeUtils.LoadDateTime(KEY_REMOVE_AD_DIALOG_SHOW_TIME, default);
        bool isFirst = _removeAdDialogShowTime == default;
        // The cast drops fractions: with a RemoveAdsGuideCd of 60, 60.9 seconds counts as 60 and
        // still waits, and the offer comes from 61 on.
        if (!isFirst && (long)(Now - _removeAdDialogShowTime).TotalSeconds <= Config.RemoveAdsGuideCd) return;
        // Restarts the clock in both cases; isFirst was taken before, as the time is no longer
        // default after this.
        UpdateRemoveAdDialogShowTime();
        if (!isFirst) QMainRemoveAdDialog.Open();
    }

    void UpdateRemoveAdDialogShowTime()
    {
        _removeAdDialogShowTime = Now;
        QTimeUtils.SaveDateTime(KEY_REMOVE_AD_DIALOG_SHOW_TIME, _removeAdDialogShowTime);
    }
}
