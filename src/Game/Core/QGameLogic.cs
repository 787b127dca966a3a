/*
 * Sets the frame rate as the player moves between places and announces new game days. Its
 * subscriptions are made once, when the logic is activated; the day check starts only with
 * LoginFinished, which tests the date at once and then starts a timer that repeats the test. Both
 * tests share the date kept in the player's record.
 */
using GameEvents;
using KeshSDK;
using QSettingEvents;

namespace FernWick.Game;

/// <summary>What concerns the game as a whole: the frame rate of each place, quitting, and the signal of a new game day.</summary>
public sealed class QGameLogic : QLogicBase
{
    const int CalmFrameRate = 30, FastFrameRate = 60;

    LoopedCallback? _updatePerSecHdl;

    protected override void registerEvents()
    {
        QGameEventComponent events = GetEventComp();
        events.Listen<GameToHome>(_ => SetFrameRate(CalmFrameRate));
        events.Listen<EnterChallenge>(_ => SetFrameRate(CalmFrameRate));
        events.Listen<EraseStartGame>(_ => SetFrameRate(FastFrameRate));
        events.Listen<EraseStartChallenge>(_ => SetFrameRate(FastFrameRate));
        events.Listen<GameQuit>(_ => World.Get<Platform>().Quit());
        events.Listen<HighQualityEnabled>(OnQualityChanged);
        events.Listen<LoginFinished>(OnLoginFinished);
    }

    void OnQualityChanged(HighQualityEnabled changed)
    {
        // Takes effect at once in any place, and the next change of place overrides it: the last
        // event wins.
        int rate = changed.enabled ? FastFrameRate : CalmFrameRate;
        SetFrameRate(rate);
        Log.Info($"[ Game Quality ]: frameRate={rate}");
    }

    void SetFrameRate(int rate) => World.Find<GameWindow>()?.FramesPerSecond = rate;

    void OnLoginFinished(LoginFinished _)
    {
        // Each login starts a timer, so the one of an earlier login is stopped first; otherwise
        // several would run side by side.
        if (_updatePerSecHdl is { IsAlive: true } running) running.Stop();
        if (RefreshNormalDayChange()) GetEventComp().Send(NormalDayRefresh.Create());
        else GetEventComp().Send(NormalDayNotRefreshWhenLogin.Create());
        _updatePerSecHdl = QTimerManager.ScheduleTimedCallback(Node, 1, AnnounceNewDay);
    }

    bool AnnounceNewDay()
    {
        if (RefreshNormalDayChange()) GetEventComp().Send(NormalDayRefresh.Create());
        // False keeps the timer going; true would end it after one call.
        return false;
    }

    /// <summary>True when another game day has begun than the one the record knows, which is stored then.</summary>
    public bool RefreshNormalDayChange()
    {
        QUserData record = QGameRuntime.Instance.userData;
        int today = QTimeUtils.TimeToDateInt(QTimeUtils.GetNormalRefreshTime());
        // Any difference counts, an earlier date too. Storing the date uses up the change: a
        // second call on the same day gives false, so whoever gets true must announce it.
        if (today == record.lastRefreshNormalTime) return false;
        record.lastRefreshNormalTime = today;
        return true;
    }
}
