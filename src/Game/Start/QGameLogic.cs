using GameEvents;
using KeshSDK;
using QSettingEvents;

namespace FernWick.Game;

/// <summary>
/// What concerns the game as a whole: the frame rate of each place, the back key, quitting, being offline, and the signal of a new game
/// day.
/// </summary>
public sealed class QGameLogic : QLogicBase
{
    const int CalmFrameRate = 30, FastFrameRate = 60;

    LoopedCallback? _updatePerSecHdl;
    bool _isBehindFade;

    protected override void registerEvents()
    {
        Listen<GameToHome>(_ => SetFrameRate(CalmFrameRate));
        Listen<EnterChallenge>(_ => SetFrameRate(CalmFrameRate));
        Listen<EraseStartGame>(_ => SetFrameRate(FastFrameRate));
        Listen<EraseStartChallenge>(_ => SetFrameRate(FastFrameRate));
        Listen<GameAskForQuit>(_ => QUIManager.Instance.PushDialog(Dialogs.Main_Android_Quit_Dialog));
        Listen<GameQuit>(_ => Quit());
        Listen<HighQualityEnabled>(OnQualityChanged);
        Listen<CheckUserOffline>(OnCheckUserOffline);
        Listen<LoginFinished>(OnLoginFinished);
        Listen<ScreenFadeState>(fade => _isBehindFade = fade.hasScreenFade);
        World.Get<Focus>().Back += OnBackKey;
        World.Get<Focus>().Confirm += OnConfirmKey;
    }

    protected override void OnDestroyed()
    {
        World.Get<Focus>().Back -= OnBackKey;
        World.Get<Focus>().Confirm -= OnConfirmKey;
    }

    /// <summary>Keys do nothing while a lesson runs, or while a transition hides what they would reach.</summary>
    bool TakesKeys => !_isBehindFade && !QGameRuntime.Instance.IsIntroRunning();

    void OnBackKey()
    {
        if (TakesKeys) QUIManager.Instance.OnBackKey();
    }

    void OnConfirmKey()
    {
        if (TakesKeys) QUIManager.Instance.OnConfirmKey();
    }

    void Quit()
    {
        QGameRuntime.Instance.GetLogic<QNotificationLogic>()?.OnPauseChanged(true);
        World.Get<Platform>().Quit();
    }

    void OnQualityChanged(HighQualityEnabled changed)
    {
        int rate = changed.enabled ? FastFrameRate : CalmFrameRate;
        SetFrameRate(rate);
        Log.Info($"[ Game Quality ]: frameRate={rate}");
    }

    void SetFrameRate(int rate) => World.Find<GameWindow>()?.FramesPerSecond = rate;

    void OnCheckUserOffline(CheckUserOffline question)
    {
        Action<bool> answer = question.callback;
        if (QGameRuntime.Instance.isOffline)
            QCommonMessageDialog.Tell("TID_UI_NO_NETWORK_SYSTEM_DESC", "TID_UI_CONFIRM", () => answer(false));
        else answer(true);
    }

    void OnLoginFinished(LoginFinished _)
    {
        if (_updatePerSecHdl is { IsAlive: true } running) running.Stop();
        if (RefreshNormalDayChange()) Send(NormalDayRefresh.Create());
        else Send(NormalDayNotRefreshWhenLogin.Create());
        _updatePerSecHdl = QTimerManager.ScheduleTimedCallback(Node, 1, AnnounceNewDay);
    }

    bool AnnounceNewDay()
    {
        if (RefreshNormalDayChange()) Send(NormalDayRefresh.Create());
        return false;
    }

    /// <summary>True when another game day has begun than the one the record knows, which is stored then.</summary>
    public bool RefreshNormalDayChange()
    {
        QUserData record = QGameRuntime.Instance.userData;
        int today = QTimeUtils.TimeToDateInt(QTimeUtils.GetNormalRefreshTime());
        if (today == record.lastRefreshNormalTime) return false;
        record.lastRefreshNormalTime = today;
        return true;
    }
}
