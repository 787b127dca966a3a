/*
 * Follows a player's record through whole games: saving, posting to the server, crashes, damaged
 * files, payments and purchases. A TestGame keeps its folder when it ends, so Start after Kill or
 * Quit finds what the last run left there. Quit still writes what has changed, while Kill stands
 * for a sudden stop, and tests use the pair to tell what was on disk already. Saved reads the file
 * and Record the memory; comparing them shows when a change gets written. Errors that a test
 * provokes are announced first with ExpectError or ExpectedErrors.
 */
using GameEvents;
using static FernWick.Game.QUserData;

namespace FernWick.Game.Tests;

public sealed class RecordLifeTests
{
    /// <summary>With a server at an address where nothing listens.</summary>
    static TestOptions Offline => new() { Settings = new() { MainServers = ["http://127.0.0.1:9"] }, ExpectedErrors = ["WWW"] };

    /// <summary>How often the record was changed, on whatever device.</summary>
    static int CountChanges(TestGame game) => game.Record.versionMap.ToJson().Sum(device => (int)device.Value!);

    [Fact]
    public void The_first_start_without_file_and_network_opens_the_home()
    {
        // Not waiting for the home lets the listeners be set before loading has finished.
        using var game = new TestGame(Offline with { WaitsForHome = false });
        List<bool> logins = game.Hear((UserDataStableFromServer sent) => sent.success);
        List<int> changes = game.Hear((LoadingFinish _) => CountChanges(game));
        game.Until(() => logins.Count > 0, 30);
        // With no changes counted, a copy on the server could replace this record without a
        // question.
        Assert.Equal([0], changes); // nothing yet that another copy would lack
        Assert.Equal([false], logins);
        Assert.Equal(1, game.Room.RoomData.id);
    }

    [Fact]
    public void Each_change_is_counted_and_written_at_once_and_posted_together()
    {
        // Waiting for the first sync keeps the posts of the start out of the count below.
        using var game = new TestGame().UntilSynced();
        int changes = CountChanges(game);
        long posts = game.Record.processId;
        for (int i = 0; i < 3; i++)
        {
            game.Record.ModifyCoins(1);
            Assert.Equal(game.Record.GetCoins(), game.Saved("_coins"));
        }
        Assert.Equal(changes + 3, CountChanges(game));

        game.UntilSynced().Wait(3);
        // Three changes raise the counters by three but processId only by one, as they leave in a
        // single post.
        Assert.Equal(posts + 1, game.Record.processId);
        // The record began with 800 coins, and the three added ones outlast the restart.
        Assert.Equal(803, game.Restart().Record.GetCoins());
    }

    [Fact]
    public void Nothing_is_posted_without_a_login()
    {
        using var game = new TestGame(Offline);
        game.Record.ModifyCoins(1);
        // The failed login holds posting back, so processId is still 0 after three seconds with an
        // unsent change.
        Assert.Equal(0, game.Wait(3).Record.processId);
    }

    [Theory]
    [InlineData("")]
    [InlineData("{\"_coins\": \"12")]
    [InlineData("[1]")]
    [InlineData("""{"_coins":"12","_gems":"many"}""")]
    public void A_damaged_file_costs_the_last_change_at_most(string damaged)
    {
        using var game = new TestGame(Offline);
        game.Record.ModifyCoins(100);
        // Taken between two writes: the second moves this state to the ".bak" file. When the
        // newest file is damaged, the start falls back to it, so only the last coin is lost.
        long coins = game.Record.GetCoins();
        game.Record.ModifyCoins(1);
        File.WriteAllText(game.Kill().RecordPath, damaged);

        game.ExpectError("Load local userdata error");
        Assert.Equal(coins, game.Start().Record.GetCoins());
        // The unreadable text is set aside unchanged, not overwritten by the next save.
        Assert.Equal(damaged, File.ReadAllText(game.RecordPath + ".bad"));
    }

    [Fact]
    public void A_record_whose_files_are_gone_comes_back_from_the_server()
    {
        using var game = new TestGame();
        game.Record.SetCoins(4321);
        game.UntilSynced().Quit();
        File.Delete(game.RecordPath);
        // With the ".bak" file still there the start would recover from it, and the server's copy
        // would not be put to the test. Both go only after Quit, which could write them again.
        File.Delete(game.RecordPath + ".bak");

        game.Start();
        game.Until(() => game.Record.GetCoins() == 4321);
    }

    /// <summary>Another program holds the file while the player earns something.</summary>
    static FileStream HoldRecord(TestGame game)
    {
        game.Record.ModifyCoins(1);
        game.ExpectError("written");
        // Writes go through the ".new" file first. Holding it without sharing makes the next one
        // fail and leaves the record file as it was. The caller must dispose the stream to let
        // writing go on.
        var held = new FileStream(game.RecordPath + ".new", FileMode.Create, FileAccess.Write, FileShare.None);
        game.Record.ModifyCoins(50);
        return held;
    }

    [Fact]
    public void A_record_that_cannot_be_written_stays_in_memory_until_it_can()
    {
        using var game = new TestGame();
        using FileStream held = HoldRecord(game);
        string preferences = Path.Combine(game.Folder, "preferences.json");
        // Held only during this one Set, so the preferences fail once and can be written at a
        // later try.
        using (new FileStream(preferences + ".new", FileMode.Create, FileAccess.Write, FileShare.None))
            game.World.Get<Preferences>().Set("lost", 1);

        long coins = game.Record.GetCoins();
        // Loading now would bring back the older file and lose the 50 coins, so memory has to win
        // while a write is outstanding.
        game.Send(LoadLocalUserData.Create());
        Assert.Equal(coins, game.Record.GetCoins());

        List<string> tips = game.Hear((PromptShowTip tip) => tip.text);
        game.Wait(150);
        // In 150 seconds the tip comes at the first failure and after about 60 and 120 seconds,
        // which makes three.
        Assert.Equal(3, tips.Count(tip => tip.StartsWith("Your game can't be saved"))); // again each minute

        held.Dispose();
        // A little more than a second is enough, because writing is tried again without any new
        // change.
        game.Wait(1.1);
        Assert.Equal($"{coins}", (string?)game.Saved()["_coins"]);
        Assert.Contains("lost", File.ReadAllText(preferences));
    }

    [Fact]
    public void The_last_write_is_tried_again_when_another_program_holds_the_file()
    {
        using var game = new TestGame();
        using FileStream held = HoldRecord(game);
        long coins = game.Record.GetCoins();
        // Log.Written is static, so an error logged on another thread must not release the file
        // too early.
        int thread = Environment.CurrentManagedThreadId;
        Log.Written += Release;
        game.Quit();
        Log.Written -= Release;
        Assert.Equal(coins, game.Saved("_coins"));

        // Letting go only after an error proves that Quit tries once more: its first write has
        // failed by then, and the next one must succeed.
        void Release(string text, string stack, LogKind kind) // once the last write has failed, too
        {
            if (kind == LogKind.Error && Environment.CurrentManagedThreadId == thread) held.Dispose();
        }
    }

    [Fact]
    public void What_changed_without_saying_so_is_written_when_the_game_closes()
    {
        using var game = new TestGame();
        game.Record.ModifyCoins(1);
        game.Record.SetAvatarUrl("https://pictures/me.png");
        // SetAvatarUrl raises no data change, so the file still has the old value until Quit
        // writes the record.
        Assert.Equal("", (string?)game.Saved()["_userAvatarUrl"]);
        game.Quit();
        Assert.Equal("https://pictures/me.png", (string?)game.Saved()["_userAvatarUrl"]);
    }

    [Fact]
    public void The_level_follows_the_finished_one()
    {
        using var game = new TestGame();
        game.Record.SetLevel(12);
        game.Record.SetFinishedLevel(7);
        // The finished level decides: the 12 set before gives way to 7 + 1 = 8 at the next start.
        Assert.Equal(8, game.Kill().Start().Record.GetLevel());

        int last = QTableManager.Instance.GetM3Level().entries[^1].Id;
        game.Send(FinishM3Level.Create(last));
        // After the last level there is no next one, so the level stays at the last instead of
        // going one beyond.
        Assert.Equal((last, last), (game.Record.GetFinishedLevel(), game.Record.GetLevel()));
        game.Send(ChangeUserLevel.Create(-100_000, ""));
        // A huge step back stops at the lower limits: no finished level, and level 1 to play.
        Assert.Equal((0, 1), (game.Record.GetFinishedLevel(), game.Record.GetLevel()));
    }

    [Theory] // of a version that ended with level 60 and its chest
    [InlineData(20, 19, 4, "Level 20", "Level 21")]
    [InlineData(60, 60, 12, "Level 61", "Level 66")] // all of them were won
    public void Players_of_an_older_version_go_on(int level, int finished, int chest, string next, string nextChest)
    {
        using var game = new TestGame();
        game.Record.SetLevel(level);
        game.Record.SetFinishedLevel(finished);
        game.Record.currentLevelChestId = chest;
        game.Kill().Start().Wait(1);
        Assert.Equal((next, nextChest), (game.Text("levelLine"), game.Text("txtLevelChestClose")));

        game.Press("uiMatch3").Wait(4).Press("playButton").Until<QMatch3.QEraseGameDialog>();
        // The board follows the finished level, not the stored one: a player with 60 stored and 60
        // finished gets level 61.
        Assert.Equal(finished + 1, game.Board.eraseRuntime.levelId);
    }

    [Fact]
    public void A_price_and_what_it_buys_are_saved_together()
    {
        using var game = new TestGame();
        game.Record.SetCoins(500);
        // The callback runs inside the payment's group of changes. Coins and tickets change in
        // memory at once, but the file keeps its 500 coins until the callback returns, and then
        // gets both together.
        game.Send(UserCheckAndCostItem.Create(ItemType.COIN, 500, isPaid =>
        {
            Assert.True(isPaid);
            Assert.Equal("500", (string?)game.Saved()["_coins"]); // a stop here gives neither
            game.Send(UserAddItem.Create(ItemType.TICKET, 3, "test"));
            Assert.Equal("500", (string?)game.Saved()["_coins"]);
        }, "test"));
        var saved = game.Saved();
        Assert.Equal(("0", "3"), ((string?)saved["_coins"], (string?)saved["_tickets"]));
        // Tickets gained also count for the running challenge.
        Assert.Equal("3", (string?)saved["_challengeData"]!["_ticketsInChallenge"]);
    }

    [Fact]
    public void Neighbours_and_mails_are_there_without_a_network()
    {
        using var game = new TestGame();
        List<QJson.Mail>? mails = null;
        Dictionary<string, QJson.UserBrief>? briefs = null;
        QGameNetwork.Instance.LoadMail((_, list) => mails = list);
        QGameNetwork.Instance.GetUserBriefs(IdType.FACEBOOKID, [.. Neighbour.All.Select(neighbour => neighbour.SocialId)],
            ["_userName", "_ownedHouses"], (_, found) => briefs = found);
        game.Until(() => mails != null && briefs != null);
        Assert.Equal(2, mails!.Count);
        Assert.Single(mails, mail => mail.content.data!.rewards.Count > 0);

        foreach (var neighbour in Neighbour.All)
        {
            // Reads the houses as a visitor's view would, from the brief alone and without a
            // record that owns them.
            var home = new QOwnedHousesData(null);
            home.FromJson(briefs![neighbour.SocialId].Data!["_ownedHouses"]!.AsObject());
            Assert.True(home.currentHouse!.currentRoom!.beautyValue >= 100);
            Assert.Equal(neighbour.Name, (string?)briefs[neighbour.SocialId].Data!["_userName"]);
        }
    }

    [Fact]
    public void Killing_the_game_while_it_saves_costs_and_gives_nothing()
    {
        string folder = Directory.CreateTempSubdirectory("fernwick-killed").FullName;
        long before = 0;
        for (int i = 0; i < 4; i++)
        {
            long tickets = RecordWriter.Kill(typeof(RecordLifeTests).Assembly.Location, folder, new Random(i));
            // All four rounds share one folder, so each goes on from what the killed one before it
            // left. The tickets must grow every time, and the seeds repeat the same random numbers
            // in each run.
            Assert.True(tickets > before);
            before = tickets;
        }
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// 11 is more than the player has, -5 would hand out coins, and energy is no means of payment.
    /// Only the first opens the dialog for getting coins; the others are just refused.
    /// </summary>
    [Theory]
    [InlineData(ItemType.COIN, 11, 10)]
    [InlineData(ItemType.COIN, -5, 10)]
    [InlineData(ItemType.ENERGY, 1, 10)]
    public void What_cannot_be_paid_is_refused_and_answered(ItemType type, int count, int coins)
    {
        using var game = new TestGame();
        game.Record.SetCoins(coins);
        game.ExpectError("Nobody can pay with");
        // Starts as null, which Assert.False rejects as well, so the test also fails when no
        // answer comes.
        bool? answer = null;
        game.Send(UserCheckAndCostItem.Create(type, count, isPaid => answer = isPaid, "test"));
        Assert.False(answer);
        Assert.Equal(coins, game.Record.GetCoins());
        Assert.Equal(type == ItemType.COIN && count > 0, QUIManager.Instance.GetTop() is QMainGetCoinDialog);
    }

    [Fact]
    public void A_purchase_is_delivered_once_however_often_the_store_tells_of_it()
    {
        using var game = new TestGame();
        var product = QTableManager.Instance.GetIapStore().entries.First(row => row is { Type: "gem", FirstDouble: 1 });
        long gems = game.Record.GetGems();
        var answers = new List<bool>();
        void Deliver(int id, string transaction) => game.Send(UserAcceptIAP.Create(id, transaction, answers.Add));

        Deliver(product.Id, "t1");
        Deliver(product.Id, "t1");
        Assert.Equal(gems + (2 * product.GemNum), game.Record.GetGems()); // the first purchase brings twice as much
        var thanks = Assert.IsType<QMainPurchaseSuccessDialog>(QUIManager.Instance.GetTop());
        Assert.Equal($"{2 * product.GemNum}", thanks.txtGem.Text);

        // The transaction must be remembered in the saved record, or a repeat after a crash would
        // pay out again.
        game.Kill().Start(); // the store has not heard of it yet
        Deliver(product.Id, "t1");
        Deliver(product.Id, "t2");
        Deliver(-1, "t3");
        // Twice the gems for t1 and once for t2 make three; the repeats of t1 add nothing but are
        // answered with true. An unknown product brings false.
        Assert.Equal(gems + (3 * product.GemNum), game.Record.GetGems());
        Assert.Equal([true, true, true, true, false], answers);
    }

    [Fact]
    public void Gems_on_their_way_when_the_game_stops_are_there_at_the_next_start()
    {
        using var game = new TestGame();
        long gems = game.Record.GetGems();
        game.Send(UserAddItem.Create(ItemType.GEM, 50, "test", delayed: true));
        Assert.Equal(gems, game.Record.GetGems());

        Assert.Equal(gems + 50, game.Kill().Start().Record.GetGems());
        // The second restart shows that the 50 gems, once credited, are not credited again.
        Assert.Equal(gems + 50, game.Kill().Start().Record.GetGems());
    }

    [Fact]
    public void An_item_is_given_by_its_id_or_by_its_kind()
    {
        using var game = new TestGame();
        game.Record.SetCoins(0);
        // Item 1 is coins, so both ways of asking end in the same balance: 7 + 5 = 12.
        game.Send(UserAddItem.Create(1, 7, "test"));
        game.Send(UserAddItem.Create(ItemType.COIN, 5, "test"));
        Assert.Equal(12, game.Record.GetCoins());

        var piece = QTableManager.Instance.GetItem().entries.First(item => item.Type == "furniture");
        game.Send(UserAddItem.Create(piece.Id, 1, "test"));
        // For furniture the id of the item differs in role from that of the piece, which stands in
        // TypeParam.
        Assert.True(game.Record.ownedHouses.ownedFurniture(int.Parse(piece.TypeParam)));
    }

    [Fact]
    public void A_new_room_is_announced_when_nothing_else_is_shown()
    {
        using var game = new TestGame();
        var rooms = new List<int>();
        QEventManager.Instance.Listen<NewRoomUnlocked>(sent => rooms.Add(sent.roomData.id));
        game.Send(UserPauseNewRoomNotify.Create(true));
        game.Record.ownedHouses.tryUnlockHouse(1, 2);
        game.Record.ownedHouses.tryUnlockHouse(1, 3);
        Assert.Empty(rooms);
        game.Send(UserPauseNewRoomNotify.Create(false));
        game.Send(UserPauseNewRoomNotify.Create(false));
        // Two rooms were unlocked during the pause, but only the later one is announced, and
        // ending the pause a second time doesn't repeat it.
        Assert.Equal([3], rooms);
    }
}
