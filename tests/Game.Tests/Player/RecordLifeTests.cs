using GameEvents;
using static FernWick.Game.QUserData;

namespace FernWick.Game.Tests;

public sealed class RecordLifeTests : IDisposable
{
    const string NoServer = "http://127.0.0.1:9"; // nothing listens there

    readonly string _folder = Directory.CreateTempSubdirectory("fernwick-life").FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    RecordGame Start(params string[] servers) => new(_folder, "me", servers);

    [Fact]
    public void The_first_start_without_file_and_network_opens_the_home()
    {
        var game = Start(NoServer);
        Assert.Equal(0, game.Record.versionMap.GetVersion("me")); // nothing yet that another copy would lack
        game.Login();
        Assert.Equal([nameof(UserDataLoaded), "Stable False"], game.Heard);
        Assert.Equal(1, game.Record.ownedHouses.currentHouse!.currentRoom!.id);
    }

    [Fact]
    public void Each_change_is_counted_and_written_at_once_and_posted_together()
    {
        var game = Start();
        for (int i = 0; i < 3; i++)
        {
            game.Record.ModifyCoins(1);
            Assert.Equal($"{game.Record.GetCoins()}", (string?)game.Saved()["_coins"]);
        }
        Assert.Equal(3, game.Record.versionMap.GetVersion("me"));
        game.Pass(3);
        Assert.Equal(0, game.Record.processId);

        game.Login().WaitForSync();
        Assert.Equal(1, game.Record.processId);
        game.Pass(3);
        Assert.Equal(1, game.Record.processId);
        game.Quit();

        var next = Start().Login();
        Assert.Equal(game.Record.GetCoins(), next.Record.GetCoins());
        next.Quit();
    }

    [Theory]
    [InlineData("")]
    [InlineData("{\"_coins\": \"12")]
    [InlineData("[1]")]
    [InlineData("""{"_coins":"12","_gems":"many"}""")]
    public void A_damaged_file_costs_the_last_change_at_most(string damaged)
    {
        var game = Start();
        game.Record.ModifyCoins(100);
        long coins = game.Record.GetCoins();
        game.Record.ModifyCoins(1);
        File.WriteAllText(game.RecordPath, damaged);

        var next = Start(NoServer).Login();
        Assert.Equal(coins, next.Record.GetCoins());
        Assert.Contains(nameof(UserDataLoaded), next.Heard);
        Assert.Equal(damaged, File.ReadAllText(game.RecordPath + ".bad"));
    }

    [Fact]
    public void A_record_whose_files_are_gone_comes_back_from_the_server()
    {
        var game = Start().Login();
        game.Record.SetCoins(4321);
        game.WaitForSync().Quit();
        File.Delete(game.RecordPath);
        File.Delete(game.RecordPath + ".bak");

        var next = Start().Login();
        Assert.Equal(4321, next.Record.GetCoins());
        Assert.Contains(nameof(LoginFinished), next.Heard);
        next.Quit();
    }

    [Fact]
    public void A_record_that_cannot_be_written_stays_in_memory_until_it_can()
    {
        var game = Start();
        game.Record.ModifyCoins(1);
        Directory.CreateDirectory(game.RecordPath + ".new");
        game.Record.ModifyCoins(50);
        long coins = game.Record.GetCoins();
        game.Send(LoadLocalUserData.Create());
        Assert.Equal(coins, game.Record.GetCoins());

        Directory.Delete(game.RecordPath + ".new");
        game.Pass(1.1);
        Assert.Equal($"{coins}", (string?)game.Saved()["_coins"]);
    }

    [Fact]
    public void What_changed_without_saying_so_is_written_when_the_game_closes()
    {
        var game = Start();
        game.Record.ModifyCoins(1);
        game.Record.SetAvatarUrl("https://pictures/me.png");
        Assert.Null(game.Saved()["_userAvatarUrl"]);
        game.Quit();
        Assert.NotNull(game.Saved()["_userAvatarUrl"]);
    }

    [Fact]
    public void The_level_follows_the_finished_one()
    {
        var game = Start();
        game.Record.SetLevel(12);
        game.Record.SetFinishedLevel(7);
        Assert.Equal(8, Start().Record.GetLevel());

        int last = QTableManager.Instance.GetM3Level().entries[^1].Id;
        game.Send(FinishM3Level.Create(last));
        Assert.Equal((last, last), (game.Record.GetFinishedLevel(), game.Record.GetLevel()));
        game.Send(ChangeUserLevel.Create(-100_000, ""));
        Assert.Equal((0, 1), (game.Record.GetFinishedLevel(), game.Record.GetLevel()));
    }

    [Fact]
    public void A_price_and_what_it_buys_are_saved_together()
    {
        var game = Start();
        game.Record.SetCoins(500);
        game.Send(UserCheckAndCostItem.Create(ItemType.COIN, 500, isPaid =>
        {
            Assert.True(isPaid);
            Assert.Equal("500", (string?)game.Saved()["_coins"]); // a stop here gives neither
            game.Send(UserAddItem.Create(ItemType.TICKET, 3, "test"));
            Assert.Equal("500", (string?)game.Saved()["_coins"]);
        }, "test"));
        var saved = game.Saved();
        Assert.Equal(("0", "3"), ((string?)saved["_coins"], (string?)saved["_tickets"]));
        Assert.Equal("3", (string?)saved["_challengeData"]!["_ticketsInChallenge"]);
    }

    [Fact]
    public void Neighbours_and_mails_are_there_without_a_network()
    {
        var game = Start().Login();
        List<QJson.Mail>? mails = null;
        Dictionary<string, QJson.UserBrief>? briefs = null;
        QGameNetwork.Instance.LoadMail((_, list) => mails = list);
        QGameNetwork.Instance.GetUserBriefs(IdType.FACEBOOKID, [.. Neighbour.All.Select(neighbour => neighbour.SocialId)],
            ["_userName", "_ownedHouses"], (_, found) => briefs = found);
        game.Wait(() => mails != null && briefs != null);
        Assert.Equal(2, mails!.Count);
        Assert.Single(mails, mail => mail.content.data!.rewards.Count > 0);

        foreach (var neighbour in Neighbour.All)
        {
            var home = new QOwnedHousesData(null);
            home.FromJson(briefs![neighbour.SocialId].Data!["_ownedHouses"]!.AsObject());
            Assert.True(home.currentHouse!.currentRoom!.beautyValue > 100);
            Assert.Equal(neighbour.Name, (string?)briefs[neighbour.SocialId].Data!["_userName"]);
        }
        game.Quit();
    }

    [Fact]
    public void Killing_the_game_while_it_saves_costs_and_gives_nothing()
    {
        long before = 0;
        for (int i = 0; i < 4; i++)
        {
            long tickets = RecordWriter.Kill(typeof(RecordLifeTests).Assembly.Location, _folder, new Random(i));
            Assert.True(tickets > before);
            before = tickets;
        }
    }

    [Theory]
    [InlineData(ItemType.COIN, 11, 10)]
    [InlineData(ItemType.COIN, -5, 10)]
    [InlineData(ItemType.ENERGY, 1, 10)]
    public void What_cannot_be_paid_is_refused_and_answered(ItemType type, int count, int coins)
    {
        var game = Start();
        game.Record.SetCoins(coins);
        bool? answer = null;
        game.Send(UserCheckAndCostItem.Create(type, count, isPaid => answer = isPaid, "test"));
        Assert.False(answer);
        Assert.Equal(coins, game.Record.GetCoins());
        Assert.Equal(type == ItemType.COIN && count > 0, QUIManager.Instance.GetTop() is QMainGetCoinDialog);
    }

    [Fact]
    public void A_purchase_is_delivered_once_however_often_the_store_tells_of_it()
    {
        var game = Start();
        var product = QTableManager.Instance.GetIapStore().entries.First(row => row is { Type: "gem", FirstDouble: 1 });
        long gems = game.Record.GetGems();
        var answers = new List<bool>();
        void Deliver(int id, string transaction) => game.Send(UserAcceptIAP.Create(id, transaction, answers.Add));

        Deliver(product.Id, "t1");
        Deliver(product.Id, "t1");
        Assert.Equal(gems + (2 * product.GemNum), game.Record.GetGems()); // the first purchase brings twice as much
        var thanks = Assert.IsType<QMainPurchaseSuccessDialog>(QUIManager.Instance.GetTop());
        Assert.Equal($"{2 * product.GemNum}", thanks.txtGem.Text);

        game = Start(); // the store has not heard of it yet
        Deliver(product.Id, "t1");
        Deliver(product.Id, "t2");
        Deliver(-1, "t3");
        Assert.Equal(gems + (3 * product.GemNum), game.Record.GetGems());
        Assert.Equal([true, true, true, true, false], answers);
    }

    [Fact]
    public void Gems_on_their_way_when_the_game_stops_are_there_at_the_next_start()
    {
        var game = Start();
        long gems = game.Record.GetGems();
        game.Send(UserAddItem.Create(ItemType.GEM, 50, "test", delayed: true));
        Assert.Equal(gems, game.Record.GetGems());

        var next = Start(NoServer).Login();
        Assert.Equal(gems + 50, next.Record.GetGems());
        Assert.Equal(gems + 50, Start(NoServer).Login().Record.GetGems());
    }

    [Fact]
    public void An_item_is_given_by_its_id_or_by_its_kind()
    {
        var game = Start();
        game.Record.SetCoins(0);
        game.Send(UserAddItem.Create(1, 7, "test"));
        game.Send(UserAddItem.Create(ItemType.COIN, 5, "test"));
        Assert.Equal(12, game.Record.GetCoins());

        var piece = QTableManager.Instance.GetItem().entries.First(item => item.Type == "furniture");
        game.Send(UserAddItem.Create(piece.Id, 1, "test"));
        Assert.True(game.Record.ownedHouses.ownedFurniture(int.Parse(piece.TypeParam)));
    }

    [Fact]
    public void A_new_room_is_announced_when_nothing_else_is_shown()
    {
        var game = Start();
        var rooms = new List<int>();
        QEventManager.Instance.Listen<NewRoomUnlocked>(sent => rooms.Add(sent.roomData.id));
        game.Send(UserPauseNewRoomNotify.Create(true));
        game.Record.ownedHouses.tryUnlockHouse(1, 2);
        game.Record.ownedHouses.tryUnlockHouse(1, 3);
        Assert.Empty(rooms);
        game.Send(UserPauseNewRoomNotify.Create(false));
        game.Send(UserPauseNewRoomNotify.Create(false));
        Assert.Equal([3], rooms);
    }
}
