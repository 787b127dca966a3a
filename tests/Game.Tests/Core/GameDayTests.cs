/*
 * Checks when the game logic announces a new day, on a clock that starts ten seconds before five
 * in the morning. The constructor hands the runtime an empty record and adds the logic and an ear
 * that writes to _heard; each test then sends LoginFinished and lets time pass with Play. The ear
 * reads the date from the same record object that the runtime holds.
 */
using GameEvents;

namespace FernWick.Game.Tests;

public sealed class GameDayTests
{
    readonly SetClock _clock = new() { UtcNow = new(2026, 3, 10, 4, 59, 50, DateTimeKind.Utc) };
    readonly World _world;
    readonly QUserData _record = new();
    readonly List<string> _heard = [];
    readonly QGameEventComponent _events;

    public GameDayTests()
    {
        _world = new World(_clock);
        QGameRuntime game = QGameRuntime.Instance;
        game.Node.SetActive(false); // its start would load everything
        game.userData = _record;

        new Node("logic").Add<QGameLogic>();
        _events = QGameEventComponent.Create(new Node("ear"));
        _events.Listen<NormalDayRefresh>(_ => _heard.Add($"new {_record.lastRefreshNormalTime}"));
        _events.Listen<NormalDayNotRefreshWhenLogin>(_ => _heard.Add("same"));
    }

    void Play(int seconds)
    {
        for (int i = 0; i < seconds * 10; i++) _world.Step(0.1);
    }

    [Fact]
    public void A_new_day_is_told_once_after_the_login_and_at_five()
    {
        Play(2);
        _events.Send(LoginFinished.Create());
        Assert.Equal(["new 20260309"], _heard);

        Play(5);
        _events.Send(LoginFinished.Create()); // after a reconnection; one timer goes on
        // It is 04:59:57 by now, so these ten seconds cross five o'clock; until then the day
        // counts as the 9th.
        Play(10);
        Assert.Equal(["new 20260309", "same", "new 20260310"], _heard);
    }

    [Fact]
    public void A_device_whose_date_is_changed_makes_no_new_day_once_the_server_has_told_the_time()
    {
        QTimeUtils.SyncServerTime(QTimeUtils.GetSystemUpTime());
        _events.Send(LoginFinished.Create());
        Play(30);
        // Forgets what the login and the passing of five brought, so that the last check covers
        // only the changed date.
        _heard.Clear();
        _clock.UtcNow = _clock.UtcNow.AddDays(1);
        // The up time is taken after the clock's jump, so one day is subtracted to let the server
        // tell a time without it.
        QTimeUtils.SyncServerTime(QTimeUtils.GetSystemUpTime() - QTimeUtils.One_Day_Second);
        Play(3);
        Assert.Empty(_heard);
    }
}
