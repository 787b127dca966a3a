using System.Text.Json.Nodes;
using GameEvents;
using Microsoft.Data.Sqlite;

namespace FernWick.Game.Tests;

/// <summary>Whatever stands in the data folder, the game heals it and plays, or says what is wrong.</summary>
public sealed class DamagedDataTests : IDisposable
{
    const long Coins = 4321;

    readonly TestGame _game = new(new() { Level = 5, Settings = new() { SigningText = "AbCdEfGh123456" } });

    public DamagedDataTests()
    {
        _game.Record.SetCoins(Coins);
        _game.Record.NotifyDataChange(); // now the backup has the coins too
        WaitForServer();
    }

    public void Dispose() => _game.Dispose();

    void WaitForServer()
    {
        long before = _game.Record.syncId;
        _game.Record.NotifyDataChange();
        _game.Until(() => _game.Record.syncId > before);
    }

    /// <summary>Puts JSON at a path like "_energy.curValue" or "_ownedHouses.houses.0".</summary>
    static void Change(string file, string path, string json)
    {
        JsonNode record = JsonNode.Parse(File.ReadAllText(file))!;
        string[] keys = path.Split('.');
        JsonNode parent = keys[..^1].Aggregate(record, (node, key) => (node is JsonArray ? node[int.Parse(key)] : node[key])!);
        parent[keys[^1]] = JsonNode.Parse(json);
        File.WriteAllText(file, record.ToJsonString());
    }

    void Sql(string statement)
    {
        using var store = new SqliteConnection($"Data Source={Path.Combine(_game.Folder, "server.db")};Pooling=False");
        store.Open();
        using var command = new SqliteCommand(statement, store);
        command.ExecuteNonQuery();
    }

    [Theory]
    [InlineData("_ownedHouses", "null")]
    [InlineData("_ownedHouses.houses", "[]")]
    [InlineData("_versionMap", "null")]
    [InlineData("_m3UserData", "7")]
    [InlineData("_coins", "\"-5\"")]
    [InlineData("_level", "\"-6\"")]
    [InlineData("_finishedLevel", "\"2147483647\"")]
    [InlineData("_energy.curValue", "-99")]
    [InlineData("_energy.unlimitedTimeStamp", "9000000000000000000")]
    [InlineData("_versionMap.me", "2147483647")]
    public void A_senseless_record_gives_way_to_its_backup(string path, string json)
    {
        _game.Quit().ExpectError("Load local userdata error");
        Change(_game.RecordPath, "_gems", "\"999\"");
        Change(_game.RecordPath, path, json);
        string damaged = File.ReadAllText(_game.RecordPath);

        _game.Start();
        Assert.Equal((Coins, 5), (_game.Record.GetCoins(), _game.Record.GetLevel()));
        Assert.NotEqual(999, _game.Record.GetGems());
        Assert.Equal(damaged, File.ReadAllText(_game.RecordPath + ".bad"));
    }

    [Fact]
    public void When_the_backup_is_senseless_too_the_servers_copy_comes_back()
    {
        _game.Quit().ExpectError("Load local userdata error");
        Change(_game.RecordPath, "_coins", "\"-1\"");
        Change(_game.RecordPath + ".bak", "_coins", "\"-2\"");

        Assert.Equal(Coins, _game.Start().Record.GetCoins());
        Assert.Contains("\"-1\"", File.ReadAllText(_game.RecordPath + ".bad"));
        Assert.IsType<QMainDialog>(_game.Top);
    }

    [Fact]
    public void A_record_that_is_lost_everywhere_begins_anew_and_the_player_is_told()
    {
        _game.Quit().ExpectError("Load local userdata error");
        _game.ExpectError("Load remote data");
        foreach (string file in (string[])[_game.RecordPath, _game.RecordPath + ".bak"]) File.WriteAllText(file, "{ half a reco");
        Sql("UPDATE files SET data = 'no json'");

        _game.Start().Send(GameToHome.Create()).Wait(5); // closes all dialogs, as a room that was slow to load
        Assert.StartsWith("Your saved game can't be read", _game.Until<QCommonMessageDialog>().messageLabel.Text);
        Assert.IsNotType<QCommonMessageDialog>(_game.PressBack().Wait(1).Top);
        Assert.IsNotType<QCommonMessageDialog>(_game.Restart().Top);
    }

    [Fact]
    public void An_unknown_room_is_dropped_and_the_file_kept()
    {
        _game.Quit().ExpectError("is left out");
        Change(_game.RecordPath, "_ownedHouses.houses.0.rooms.0.roomId", "99");

        _game.Start();
        Assert.Equal((Coins, 1), (_game.Record.GetCoins(), _game.Record.ownedHouses.currentHouse!.currentRoom!.id));
        Assert.Contains("\"roomId\":99", File.ReadAllText(_game.RecordPath + ".bad"));
    }

    [Theory]
    [InlineData("userDatame")]
    [InlineData("userDatame.bak")]
    [InlineData("userDatame.new")]
    [InlineData("server.db")]
    public void A_folder_in_the_place_of_a_file_is_moved_away(string name)
    {
        string path = Path.Combine(_game.Quit().Folder, name);
        File.Delete(path);
        Directory.CreateDirectory(path);

        _game.Start();
        WaitForServer();
        Assert.Equal($"{Coins}", (string?)_game.Saved()["_coins"]);
    }

    [Fact]
    public void A_device_id_too_long_for_a_file_name_gives_way_to_that_of_the_record()
    {
        using var next = new TestGame(new() { Folder = _game.Quit().Folder, Device = new string('a', 400) });
        Assert.Equal(Coins, next.Record.GetCoins());
    }

    [Fact]
    public void A_record_that_can_be_neither_read_nor_set_aside_ends_the_start_untouched()
    {
        _game.Quit();
        File.WriteAllText(_game.RecordPath, "{ half a reco");
        Directory.CreateDirectory(_game.RecordPath + ".bad");

        using var next = new TestGame(new() { Folder = _game.Folder, WaitsForHome = false, ExpectedErrors = ["userdata", "set aside"] });
        next.Until(() => next.Find<StartFault>() is not null).Quit();
        Assert.Equal("{ half a reco", File.ReadAllText(_game.RecordPath));
    }

    [Theory]
    [InlineData("""UPDATE files SET data = '{"_coins":"7"}', ver_map = '{"me":5000}'""")]
    [InlineData("UPDATE files SET data = 'no json'")]
    public void A_damaged_copy_in_the_games_own_server_is_replaced(string damage)
    {
        _game.Quit().ExpectError("Load remote data");
        Sql(damage);

        _game.Start();
        WaitForServer();
        Assert.Equal(Coins, _game.Record.GetCoins());
    }

    [Theory]
    [InlineData("DELETE FROM sessions")]
    [InlineData("DELETE FROM sessions; DELETE FROM devices")]   // as after the store was set aside: a new account
    public void A_forgotten_session_is_renewed_unnoticed(string damage)
    {
        _game.ExpectError("401");
        var reloads = _game.Hear<UserDataLoaded>();
        Sql(damage);

        WaitForServer();
        Assert.Empty(reloads);
    }
}
