using System.Globalization;
using GameEvents;
using static FernWick.Game.QPlatformUtils;

namespace FernWick.Game.Tests;

public sealed class NotificationTests
{
    sealed class RecordingPlatform : DesktopPlatformUtils
    {
        public string Version { get; set; } = "12.1";
        public List<sNotification> Pending { get; } = [];

        public override bool ShowsNotifications => true;
        public override string GetPlatformVersion() => Version;
        public override void ScheduleNotifications(IReadOnlyList<sNotification> notifications) => Pending.AddRange(notifications);
        public override void ClearNotifications() => Pending.Clear();
    }

    readonly RecordingPlatform _platform = new();

    [Fact]
    public void Leaving_schedules_the_coming_weeks_and_coming_back_clears_them()
    {
        using TestGame game = Start("1 11:55");
        game.World.Pause(true);

        string[] evenings = [.. Enumerable.Range(4, 30).Select(day => $"{day} 20:20")];
        Assert.Equal([.. evenings, "2 12:20", "3 12:20", "4 12:20", "1 20:20", "2 20:20", "3 20:20"], _platform.Pending.Select(TimeOf));
        Assert.Equal(Enumerable.Range(0, 36), _platform.Pending.Select(it => it.id));
        Assert.Equal("{id : 3000}", At("1 20:20").extra);
        Assert.InRange(At("1 20:20").seconds, 8 * 3600 + 24 * 60, 8 * 3600 + 25 * 60);
        Assert.Equal(5, _platform.Pending.Take(5).DistinctBy(it => it.text).Count());
        Assert.Equal(At("4 20:20").text, At("9 20:20").text);
        Assert.DoesNotContain(_platform.Pending, it => (it.title + it.text).Contains("TID_"));

        game.World.Pause(false);
        Assert.Empty(_platform.Pending);
    }

    [Theory] // the player leaves at noon of the 1st
    [InlineData("1 11:00:00", "less than now")]
    [InlineData("1 12:30:00", "offline time less than 30min")]
    [InlineData("1 12:30:01", "")]
    [InlineData("1 20:30:00", "interval less than 10min")]
    [InlineData("1 20:10:00", "interval less than 10min")]
    [InlineData("1 20:30:01", "")]
    [InlineData("1 22:00:00", "not between 8:00 - 22:00")]
    [InlineData("2 08:00:00", "not between 8:00 - 22:00")]
    [InlineData("2 08:00:01", "")]
    public void Nobody_is_woken_or_pestered(string time, string reason)
    {
        using TestGame game = Start("1 11:59");
        game.Clock.UtcNow = June("1 12:00");
        game.World.Pause(true);
        Assert.Equal((reason == "", reason), game.Logic<QNotificationLogic>().IsDateTimeApproriate(June(time)));
    }

    [Fact]
    public void Full_energy_takes_the_place_of_the_evenings_reminder()
    {
        using TestGame game = Start("1 12:00");
        game.Record.energyData.DecreaseEnergy(20);
        TimeSpan refill = game.Record.energyData.energyFullDateTime!.Value - game.Clock.UtcNow;
        game.Record.energyData.IncreaseEnergy(20, fromCd: false);
        game.Pass(June("1 20:25:30") - refill - game.Clock.UtcNow).Record.energyData.DecreaseEnergy(20);

        game.World.Pause(true);
        sNotification first = _platform.Pending[0];
        Assert.Equal(("1 20:25", "Energy is full!", "{id : 1000}"), (TimeOf(first), first.title, first.extra));
        Assert.DoesNotContain("1 20:20", _platform.Pending.Select(TimeOf));
    }

    [Theory] // level 3 has the seven days, 5 the quests, 7 the calendar
    [InlineData(1, 0, "Hello there!", "Hello there!", "Energy is full!")]
    [InlineData(3, 1, "Hello there!", "Your gift is here", "Energy is full!")]
    [InlineData(5, 7, "Daily quests", "Daily quests", "Energy is full!")]
    [InlineData(7, 7, "Daily quests", "Today's gift", "Daily quests")]      // today's sign-in has finished a quest
    public void It_tells_of_the_best_thing_that_will_be_waiting(int level, int daysTaken, string noon, string nextNoon, string evening)
    {
        using TestGame game = Start("1 09:00", level);
        game.Record.sevenDaysData.lastGotDays = game.Record.sevenDaysData.lastUnlockDays = daysTaken;
        if (level == 7) game.Send(MonthlySignIn.Create());

        game.World.Pause(true);
        Assert.Equal((noon, nextNoon, evening), (At("1 12:20").title, At("2 12:20").title, At("1 20:20").title));
    }

    [Fact]
    public void Quitting_schedules_them_unless_they_are_switched_off()
    {
        using TestGame game = Start("1 12:00");
        game.Send(GameQuit.Create());
        Assert.NotEmpty(_platform.Pending);

        game.Restart().Press("uiMenu").Press("uiSettings").Press("notificationSwitchRoot").Send(GameQuit.Create());
        Assert.Empty(_platform.Pending);
    }

    [Fact]
    public void Old_systems_get_a_plain_title_and_no_emoji()
    {
        using TestGame game = Start("1 12:00");
        string[] versions = ["5.1", "6.0", "7.1", "10", "", "beta"];
        Assert.Equal(["Come home! Hi", "Come home! Hi🏠", "Own Hi🏠", "Own Hi🏠", "Come home! Hi🏠", "Come home! Hi🏠"], versions.Select(On));

        string On(string version)
        {
            _platform.Version = version;
            sNotification made = QNotificationLogic.CreateNotification(0, 0, 0, "Own", "Hi🏠");
            return $"{made.title} {made.text}";
        }
    }

    TestGame Start(string time, int level = 1) =>
        new(new() { Date = June(time), Level = level, Services = world => world.Provide<QPlatformUtils>(_platform) });

    sNotification At(string time) => _platform.Pending.Single(it => TimeOf(it) == time);

    /// <summary>The day of June, which counts on into July, and the time.</summary>
    static string TimeOf(sNotification notification)
    {
        TimeSpan since = DateTime.UnixEpoch.AddSeconds(notification.endTime) - June("1 00:00");
        return $"{since.Days + 1} {since.Hours}:{since.Minutes}";
    }

    static DateTime June(string dayAndTime) =>
        DateTime.Parse($"2026-06-{dayAndTime}Z", CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal);
}
