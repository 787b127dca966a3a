using System.Net;
using System.Net.Sockets;
using System.Text.Json.Nodes;

namespace FernWick.Server.Tests;

/// <summary>A damaged store, requests that would cost too much, and a wrong command line.</summary>
public sealed class RobustnessTests : IDisposable
{
    readonly TestServer _server = new();

    public void Dispose() => _server.Dispose();

    JsonObject Homes(Player asker, params Player[] players) => _server.Post("/v2/file/batch_load_user_files", $$"""
        {"id_type":0,"file_data_id":"1","ids":["{{string.Join("\",\"", players.Select(p => p.Id))}}"],"fields":["_ownedHouses"]}
        """, asker.Token);

    [Fact]
    public void Corruption_behind_an_intact_head_is_healed_at_the_request_that_meets_it()
    {
        _server.Save(_server.Login("a"), """{"_coins":"7"}""", "{}");
        _server.Restart(path =>
        {
            byte[] bytes = File.ReadAllBytes(path);
            bytes.AsSpan(8192).Fill(0x55);
            File.WriteAllBytes(path, bytes);
        });

        var player = _server.Login("a");
        Assert.True(File.Exists(_server.DatabasePath + ".bad"));
        Assert.Equal("OK", _server.Save(player, """{"_coins":"8"}""", "{}"));
        Assert.Equal("8", (string?)_server.Login("a").File!["data"]!["_coins"]);
    }

    [Fact]
    public void A_store_that_may_only_be_read_is_written_again()
    {
        _server.Save(_server.Login("a"), """{"_coins":"7"}""", "{}");
        _server.Restart(path => new FileInfo(path).IsReadOnly = true);
        Assert.Equal("7", (string?)_server.Login("a").File!["data"]!["_coins"]);
        Assert.False(new FileInfo(_server.DatabasePath).IsReadOnly);
    }

    [Theory]
    [InlineData("data = 'no json'")]
    [InlineData("""data = '{"_ownedHouses":"\ud800"}'""")]
    [InlineData("ver_map = '['")]
    public void An_unreadable_copy_counts_as_none_and_spoils_nobody_elses(string damage)
    {
        Player ann = _server.Login("ann"), bob = _server.Login("bob");
        _server.Save(ann, "{}", """{"ann":9}""");
        _server.Save(bob, """{"_ownedHouses":{}}""", "{}");
        _server.Sql($"UPDATE files SET {damage} WHERE account_id = '{ann.Id}'");

        Assert.Equal([bob.Id], Homes(bob, ann, bob)["briefs"]!.AsObject().Select(brief => brief.Key));
        ann = _server.Login("ann");
        Assert.Null(ann.File);
        Assert.Equal("OK", _server.Save(ann, "{}", """{"ann":1}"""));
    }

    [Fact]
    public void Bytes_that_are_no_text_are_refused_as_the_senders_fault()
    {
        byte[] body = [.. """{"files":[{"data_id":"1","ver_map":{},"data":{"x":" """u8, 0xC3, 0x28, .. "\"}}]}"u8];
        _server.Post("/v2/file/save_file", body, _server.Login("a").Token);
        Assert.Contains("no valid JSON", Assert.Single(_server.LogLines));
    }

    [Fact]
    public void What_others_can_ask_for_has_a_limit()
    {
        Player[] players = [_server.Login("a"), _server.Login("b"), _server.Login("c")];
        Assert.Equal("GeneralError", _server.Save(players[0], Record("_userName", 2000), "{}"));
        Assert.Equal("GeneralError", _server.Save(players[0], Record("_ownedHouses", 6000), "{}"));
        foreach (var player in players) Assert.Equal("OK", _server.Save(player, Record("_ownedHouses", 4000), "{}"));

        Assert.Equal("OK", TestServer.Code(Homes(players[0], players[..2])));
        Assert.Equal("GeneralError", TestServer.Code(Homes(players[0], players)));

        static string Record(string field, int length) => $$"""{"{{field}}":"{{new string('<', length)}}"}""";
    }

    [Fact]
    public void A_device_keeps_only_its_last_sessions()
    {
        var before = Enumerable.Range(0, 20).Select(_ => _server.Login("a")).ToList()[^1];
        _server.Login("a");
        Assert.Equal(4L, _server.Sql("SELECT count(*) FROM sessions"));
        Assert.Equal("SaveVerionConflict", _server.Save(before, "{}", "{}"));
    }

    [Theory]
    [InlineData("--help", 0, "--port NUMBER")]
    [InlineData("--port abc", 2, "not 'abc'")]
    [InlineData("--prot 1", 2, "no option '--prot'")]
    [InlineData("--data", 2, "needs a value")]
    [InlineData("--groups 0,x", 2, "not '0,x'")]
    [InlineData("--update file:///bin/sh", 2, "not 'file:///bin/sh'")]
    [InlineData("--letters STORE/none.txt", 2, "needs a file that can be read")]
    [InlineData("--port=0 --data STORE/nowhere/a.db", 1, "can't be kept")]
    [InlineData("--port TAKEN --data STORE", 1, "can't start on port")]
    public async Task The_program_says_what_is_wrong(string line, int exitCode, string words)
    {
        using var taken = new TcpListener(IPAddress.Loopback, 0);
        taken.Start();
        string port = $"{((IPEndPoint)taken.LocalEndpoint).Port}";
        string[] args = [.. line.Split(' ').Select(arg => arg.Replace("TAKEN", port).Replace("STORE", _server.DatabasePath))];
        using var said = new StringWriter();

        Assert.Equal(exitCode, await ServerCommand.Run(args, said, said));
        Assert.Contains(words, said.ToString());
    }
}
