using static FernWick.Game.QDailyTaskType;

namespace FernWick.Game.Tests;

/// <summary>Each kind of quest moves by what a player does, and no other moves with it.</summary>
public sealed class QuestProgressTests
{
    [Fact]
    public void A_level_with_boosters_moves_five_quests()
    {
        using TestGame game = Start(level: 6);
        game.Press("uiMatch3").Wait(4).Press("QM3BoosterItem").Press("playButton").Until<QMatch3.QEraseGameDialog>();
        game.Wait(6).Press("QM3BoosterBtn").Wait(1).Click(game.World.Root.Size / 2).Wait(3);
        game.Run("play").Until<QMatch3.QM3GameLevelCompleteDialog>();

        Assert.Equal([ChanllengeNLevels, PassNLevels, CombineElementsNTimes, UsePreBoosterNTimes, UseInGameBoosterNTimes],
            Moved(game).Keys);
    }

    [Fact]
    public void Furniture_counts_with_its_price()
    {
        using TestGame game = Start(level: 5);
        game.Press("sofa/icon_button").Wait(1).Press("buy").Wait(1);
        Assert.Equal(new() { [UnlockNFurnitures] = 1, [CostNCoins] = 300 }, Moved(game));
    }

    [Fact]
    public void A_second_style_counts_once()
    {
        using TestGame game = Start(level: 5);
        QFurnitureGroupData sofa = game.Record.ownedHouses.currentHouse!.newestRoom!.furnitureGroups[0];
        sofa.decorate(needNotifyDataChange: false);
        foreach (int style in (int[])[2, 1, 2]) sofa.decorateWith(style);       // the first one is free, and the last owned already
        Assert.Equal(new() { [UnlockNFurnitures] = 1 }, Moved(game));
    }

    [Fact]
    public void Gems_count_when_they_are_spent_and_a_purchase_when_it_is_delivered()
    {
        using TestGame game = Start(level: 8);
        game.Press("uiShop").Wait(1).Press("gem_2/buy").Wait(1).Press("confirm").Until<QMainPurchaseSuccessDialog>();
        Assert.Equal(new() { [QDailyTaskType.Purchase] = 1 }, Moved(game));

        game.Wait(1).Press("ok").Wait(3).Press("goLevelChestOpenable").Wait(2).Press("btnPickAllByGem");
        Assert.Equal(new() { [QDailyTaskType.Purchase] = 1, [CostNDiamonds] = 10 }, Moved(game));
    }

    [Fact]
    public void The_stamp_on_the_calendar_counts()
    {
        using TestGame game = Start(level: 7);
        game.Press("calendar").Wait(1.5).Press("today");
        Assert.Equal(new() { [MonthlySignIn] = 1 }, Moved(game));
    }

    [Fact]
    public void A_shared_photo_counts()
    {
        using var game = new TestGame(new() { Tables = { ["game_config"] = rows => rows[0]!["hide_ui_unlock_fur_group"] = 0 } });
        game.Wait(3).Press("uiPhotoClose").Wait(1).Press("buttonOne").Wait(1).Press("uiPhotoOpen").Until<QMainRoomPhotoDialog>();
        game.Wait(1).Press("share").Until(() => Moved(game).Count > 0);
        Assert.Equal(new() { [ShareNTimes] = 1 }, Moved(game));
    }

    [Fact]
    public void Progress_short_of_the_goal_outlasts_a_restart()
    {
        using TestGame game = Start(level: 5);
        game.Record.dailyTaskData.AddProgress(2, 2);
        Assert.Equal(new() { [PassNLevels] = 2 }, Moved(game.Restart(TimeSpan.FromHours(16)).Wait(2)));
        Assert.Empty(Moved(game.Restart(TimeSpan.FromHours(1)).Wait(2)));
    }

    [Fact]
    public void What_is_done_before_a_late_login_counts_for_the_day_of_the_login()
    {
        using var game = new TestGame(new() { Settings = new() { MainServers = ["http://127.0.0.1:9"] }, ExpectedErrors = ["WWW"] });
        const int Month = 30 * QTimeUtils.One_Day_Second;                    // the device's clock was a month behind once
        QTimeUtils.CheckLocalStableTimeByStorage(QTimeUtils.GetSystemUpTime() + Month);
        QTimeUtils.SyncServerTime(QTimeUtils.GetSystemUpTime());

        game.Record.dailyTaskData.AddProgress(2, 3);                         // accomplished, but never claimed
        game.Restart(TimeSpan.FromDays(1)).Record.dailyTaskData.AddProgress(2, 1);
        QDailyTaskData quests = game.Restart(TimeSpan.FromHours(1)).Record.dailyTaskData;
        quests.AddProgress(2, 1);
        quests.AddProgress(4, 1);
        Assert.True(quests.ClaimDailyActivity(2));                           // for the day before: both wins still count for today
        Assert.True(quests.ClaimDailyActivity(4));                           // done today, and not to be paid again
        Dictionary<QDailyTaskType, int> moved = Moved(game.Send(GameEvents.ServerUserDataGot.Create(true, null)).Wait(2));
        Assert.Equal(new() { [PassNLevels] = 2, [UsePreBoosterNTimes] = 1 }, moved);
        Assert.Equal((false, true, 10), (quests.IsDailyTaskClaimed(2), quests.IsDailyTaskClaimed(4), quests.DailyActivity()));
        Assert.Empty(Moved(game.PassDays(1)));
    }

    static TestGame Start(int level) => new TestGame(new() { Level = level }).Wait(2);

    static Dictionary<QDailyTaskType, int> Moved(TestGame game) => game.Tables.GetDailyQuest().entries
        .Select(quest => ((QDailyTaskType)quest.Type, Progress: game.Record.dailyTaskData.GetProgress(quest.Id)))
        .Where(quest => quest.Progress > 0).ToDictionary();
}
