using GameEvents;
using QMatch3;

namespace FernWick.Game.Tests;

public sealed class ReportTests : IDisposable
{
    /// <summary>What the analytics service gets of the common parameters, up to the two levels.</summary>
    static readonly string[] Common = ["user_id", "group_id", "group_version", "version", "serverTIme", "memory", "buildEnv"];

    readonly RecordedAnalytics _analytics = new();
    readonly TestGame _game;

    public ReportTests() => _game = new TestGame(new() { Level = 8, Services = _analytics.Provide });

    public void Dispose() => _game.Dispose();

    /// <summary>The records that the event leads to, without the common parameters.</summary>
    string ReportOf(QGameEvent sent)
    {
        _analytics.Reports.Clear();
        _game.Send(sent);
        return string.Join(" | ", _analytics.Reports
            .Where(report => report.Keys.Take(Common.Length).SequenceEqual(Common))
            .Select(report => string.Join(' ',
                [report.Name, .. report.Parameters.Skip(Common.Length).Select(p => $"{p.Name}={p.Value}")])));
    }

    [Fact]
    public void Records_carry_their_own_parameters_after_the_common_ones()
    {
        const string at8 = "level=8 fixedLevel=8";
        QTableFurniture.Entry[] furniture = [.. _game.Tables.GetFurniture().entries.DistinctBy(row => row.Beauty).Take(2)];
        int gain = furniture[1].Beauty - furniture[0].Beauty;
        (Func<QGameEvent> Event, string Report)[] cases =
        [
            (() => QGB_SendSettleLevelBi.Create(false, 1, 2, 3, 4, 5, 6, 7, "run", true),
                "q_play_level level=7 fixedLevel=8 level_result=fail "
                + "playTime=1 coinAward=2 moveLeft=3 moveLeftAward=4 energyAfter=5 coinAfter=6 levelStartTime=7 flag=run easyMode=True"),
            (() => QGB_SendClaimCoinBi.Create(900, 100), "q_coin_gain level=7 fixedLevel=7 coinAfter=900 coinAward=100 reason=level"),
            (() => QGB_SendLevelChestOpenBi.Create("level", 2, true, false, true, 0, 30, [], new() { [3] = 1, [5] = 20 }),
                $"q_level_chest {at8} chestType=level chestId=2 pickedFree=True usedGem=False watchedRV=True gemCost=0 gemAfter=30 "
                + "totalRewards=3_1;5_20;"),
            (() => QGB_SendChestOpenBi.Create("daily", 1, null!, 0, 30, []),
                $"q_chest_open {at8} chestType=daily chestId=1 gemCost=0 gemAfter=30"),
            (() => QGB_SendStoryBi.Create("tale", 20, new() { [1] = 50 }),
                $$"""q_story {{at8}} storyId=tale beauty=20 storyReward={"1":"50"}"""),
            (() => QGB_SendMonthlyBi.Create(new DateTime(2026, 6, 3), "1_5", 2),
                $"q_monthly {at8} date=2026-06-03 reward=1_5 monthlyActivity=2"),
            (() => QGB_SendM3DifficultyBi.Create(2, 1, -0.5f, 1.25f),
                "q_m3_difficulty level=7 fixedLevel=7 difficulty=2 challengeTimes=1 changeAbility=-0.5 afterAbility=1.25"),
            (() => QGH_ChangeFurniture.Create(furniture[0], furniture[1], 100),
                $"q_change_furniture {at8} furnitureId={furniture[1].Id} beforeBeauty={100 - gain} afterBeauty=100"),
            (() => QGB_SendShareSendBi.Create("get_group_furniture_1"), $"q_share_send {at8} share_type=get_furniture_group"),
            (() => QGB_SendShareSendBi.Create("elsewhere"), $"q_share_send {at8} share_type=elsewhere"),
            (() => ShareCompleted.Create("settings", false, null), ""),
            (() => QGB_DownloadAssets.Create(false, 1.5f, "Access to the path '/home/ann/x' is denied.", "table", 84, 1),
                $"q_download_assets {at8} result=False elapsedSeconds=1.5 errorMessage=Access to the path assetsName=table "
                + "assetsVersion=84 retryTimes=1"),
            (() => UserProfileExceptionGot.Create(false, "512"), $"q_profile_err {at8} server=512"),
        ];

        foreach ((Func<QGameEvent> sent, string report) in cases) Assert.Equal(report, ReportOf(sent()));
    }

    [Fact]
    public void Only_some_of_the_later_levels_are_recorded()
    {
        foreach (int level in (int[])[0, 50, 51, 55, 99, 100, 105, 999, 1000, -1]) _game.Send(QGF_EndLevel.Create(level));

        Assert.Equal(["0", "50", "55", "99", "100", "999"],
            _analytics.Named("q_end_level").Select(report => report.Parameters.Single().Value));
    }

    [Fact]
    public void First_logins_and_offer_packs_are_counted_across_restarts()
    {
        foreach (string account in (string[])["one", "one", "two"])
        {
            _game.Send(SocialLoggedIn.Create("facebook", "token", $"as {account}", account)).Send(QGB_SendBeginnerBi.Create());
            _game.Restart();
        }

        Assert.Equal(["as one", "as two"], _analytics.Named("q_fb_first_login").Select(report => report["slot"]));
        Assert.Equal(["1", "2", "3"], _analytics.Named("q_beginner").Select(report => report["times"]));
    }

    [Fact]
    public void A_level_is_reported_directly_from_its_start_to_its_end()
    {
        _game.Record.SetLevel(1);
        _game.Press("uiMatch3").Press("playButton").Until<QEraseGameDialog>();
        _game.Run("play").Until<QM3GameLevelCompleteDialog>(60);

        string[] standard = ["version", "network_state", "uuid", "region", "local_time"];
        Assert.Equal(["level_name", .. standard], _analytics.Named("level_start").Single().Keys);
        Assert.Equal(["level_name", "success", .. standard], _analytics.Named("level_end").Single().Keys);
        Assert.Equal([.. standard[..4], "level"], _analytics.Named("level_up").Single().Keys);
        Assert.Equal("success", _analytics.Named("q_play_level").Single()["level_result"]);
        Assert.Matches(@"^12:0\d:\d\d$", _analytics.Named("level_start")[0]["local_time"]);
    }
}
