using System.Net;
using System.Text.Json.Nodes;

namespace FernWick.Server.Tests;

public sealed class GameServerTests : IDisposable
{
    readonly TestServer _server = new();

    public void Dispose() => _server.Dispose();

    [Fact]
    public void A_device_finds_its_record_again_and_no_other_device_does()
    {
        var first = _server.Login("device-a");
        Assert.Null(first.File);
        Assert.Equal("OK", _server.Save(first, """{"_coins":"12"}""", """{"device-a":3}"""));

        var again = _server.Login("device-a");
        Assert.Equal(first.Id, again.Id);
        Assert.Equal("12", (string?)again.File!["data"]!["_coins"]);
        Assert.Equal(3, (int)again.File["ver_map"]!["device-a"]!);

        var other = _server.Login("device-b");
        Assert.NotEqual(first.Id, other.Id);
        Assert.Null(other.File);
    }

    [Theory] // a and b are two devices of one account
    [InlineData("""{"a":5}""", """{"a":6}""", "OK")]
    [InlineData("""{"a":5}""", """{"a":5}""", "OK")]                        // sent again because the answer got lost
    [InlineData("""{"a":5}""", """{"a":4}""", "SaveVerionConflict")]        // an older save that was caught and replayed
    [InlineData("""{"a":5,"b":2}""", """{"a":9}""", "SaveVerionConflict")]  // b has saved since a last merged
    [InlineData("""{"a":5,"b":2}""", """{"a":6,"b":6}""", "OK")]            // the player has chosen
    public void A_save_never_overwrites_changes_that_it_lacks(string stored, string sent, string expected)
    {
        var player = _server.Login("a");
        Assert.Equal("OK", _server.Save(player, """{"_coins":"1"}""", stored));
        Assert.Equal(expected, _server.Save(player, """{"_coins":"2"}""", sent));
        Assert.Equal(expected == "OK" ? "2" : "1", (string?)_server.Login("a").File!["data"]!["_coins"]);
    }

    [Fact]
    public void A_second_login_of_a_device_turns_the_first_into_a_conflict()
    {
        var here = _server.Login("a");
        var elsewhere = _server.Login("a");
        Assert.Equal("SaveVerionConflict", _server.Save(here, "{}", """{"a":1}"""));
        Assert.Equal("OK", _server.Save(elsewhere, "{}", """{"a":1}"""));
        Assert.Equal("LoginFailed", TestServer.Code(_server.Post("/v2/mail/get_new_mail", "", here.Token)));
    }

    [Theory]
    [InlineData("not json", "{}")]
    [InlineData("[]", "{}")]
    [InlineData("""{"_coins":"-1"}""", "{}")]
    [InlineData("""{"_coins":12}""", "{}")]
    [InlineData("""{"_coins":"1e9"}""", "{}")]
    [InlineData("""{"_coins":"1","_coins":"2"}""", "{}")]
    [InlineData("""{"_m3UserData":{"_booster":{"in_shuffle":"-3"}}}""", "{}")]
    [InlineData("""{"_userId":"somebody else"}""", "{}")]
    [InlineData("""{"_userName":"\ud800"}""", "{}")]    // half a surrogate pair
    [InlineData("{}", """{"a":-1}""")]
    [InlineData("{}", """{"a":"7"}""")]
    [InlineData("{}", "[]")]
    public void A_record_that_cannot_be_true_is_refused(string data, string versions)
    {
        var player = _server.Login("a");
        Assert.Equal("OK", _server.Save(player, """{"_coins":"7"}""", "{}"));
        Assert.Equal("GeneralError", _server.Save(player, data, versions));
        Assert.Equal("7", (string?)_server.Login("a").File!["data"]!["_coins"]);
    }

    [Fact]
    public void Requests_that_are_not_what_they_should_be_get_a_clear_refusal()
    {
        var player = _server.Login("a");
        string save = """{"files":[{"data_id":"1","data":{},"ver_map":{}}]}""";
        Assert.Equal("LoginFailed", Refused("/v2/file/save_file", save));
        Assert.Equal("LoginFailed", Refused("/v2/file/save_file", save, "0123456789abcdef"));
        Assert.Equal("GeneralError", Refused("/v2/file/save_file", save, player.Token, "00000000000000000000000000000000"));
        Assert.Equal("GeneralError", Refused("/v2/file/save_file", save.Replace("\"1\"", "\"2\""), player.Token));
        Assert.Equal("GeneralError", Refused("/v2/file/save_file", new string(' ', 100_001), player.Token));
        Assert.Equal("GeneralError", Refused("/v2/mail/read_mail", """{"mail_ids":[{}]}""", player.Token));
        Assert.Equal("UnsupportMethod", Refused("/v2/file/delete_everything", "{}", player.Token));
        Assert.Equal("UnknownProject", Refused("/v2/login/login", TestServer.LoginBody("a", project: "another")));
        Assert.Equal("UnsupportMethod", Refused("/v2/login/login", TestServer.LoginBody("a", type: "WeChat")));
        Assert.Equal("LoginFailed", Refused("/v2/login/login", TestServer.LoginBody("")));
        Assert.Null(_server.Login("a").File);

        string Refused(string path, string body, string token = "", string? checkSum = null) =>
            TestServer.Code(_server.Post(path, body, token, checkSum));
    }

    [Fact]
    public void The_log_holds_nothing_that_was_sent()
    {
        var player = _server.Login("secret-device");
        _server.Save(player, """{"_userId":"secret-owner","_userName":"secret-name"}""", "{}");
        _server.Post("/v2/secret-path", "{}", "secret-token");
        _server.Post("/v2/login/login", """{"projectId":"secret-project","secret":""");
        Assert.Equal(3, _server.LogLines.Count);
        Assert.DoesNotContain(_server.LogLines, line => line.Contains("secret") || line.Contains(player.Token) || line.Contains(player.Id));
    }

    [Fact]
    public void Friends_can_send_energy_and_nothing_else()
    {
        Player ann = _server.Login("ann"), bob = _server.Login("bob");
        int waiting = _server.Mails(bob).Count;

        Assert.Equal("OK", Send(ann, Gift(ann.Id)));
        var mail = _server.Mails(bob)[waiting]!;
        Assert.Equal("Ann", (string?)mail["content"]!["from"]!["name"]);
        Assert.Equal("""[{"id":3,"count":1}]""", mail["content"]!["data"]!["rewards"]!.ToJsonString());

        Assert.Equal("GeneralError", Send(ann, Gift(bob.Id)));
        Assert.Equal("GeneralError", Send(ann, Gift(ann.Id, type: "system")));
        Assert.Equal("GeneralError", Send(ann, Gift(ann.Id, item: 2)));
        Assert.Equal("GeneralError", Send(ann, Gift(ann.Id, count: -1)));
        Assert.Equal("GeneralError", Send(ann, Gift(ann.Id, count: 100)));
        Assert.Equal("GeneralError", Send(ann, Gift(ann.Id, picture: "file:///etc/passwd")));
        Assert.Equal("GeneralError", Send(ann, Gift(ann.Id, picture: "http://192.168.0.1/reboot")));
        Assert.Equal("OK", Send(ann, Gift(ann.Id)));    // dropped: her first gift still waits
        Assert.Equal("OK", Send(bob, Gift(bob.Id)));    // dropped: to himself
        Assert.Equal(waiting + 1, _server.Mails(bob).Count);

        // A mail goes when its owner has taken it, not when somebody else says so.
        string id = (string)mail["_id"]!;
        _server.Post("/v2/mail/read_mail", $$"""{"mail_ids":["{{id}}"]}""", ann.Token);
        Assert.Equal(waiting + 1, _server.Mails(bob).Count);
        _server.Post("/v2/mail/read_mail", $$"""{"mail_ids":["{{id}}"]}""", bob.Token);
        Assert.Equal(waiting, _server.Mails(bob).Count);
        Send(ann, Gift(ann.Id).Replace("Ann", @"<b>Admin\n"));
        Assert.Equal("bAdmin", (string?)_server.Mails(bob)[waiting]!["content"]!["from"]!["name"]);

        string Send(Player from, string mail) =>
            TestServer.Code(_server.Post("/v2/mail/send_new_mail", $$"""{"mail":{{mail}},"to":["{{bob.Id}}","nobody"]}""", from.Token));

        string Gift(string sender, string type = "friend_energy", int item = 3, int count = 1, string picture = "") => $$$"""
            {"type":"{{{type}}}","from":{"id":"{{{sender}}}","name":"Ann","img":"{{{picture}}}"},
             "message":"","data":{"rewards":[{"id":{{{item}}},"count":{{{count}}}}]}}
            """;
    }

    [Fact]
    public void Others_see_a_players_home_and_not_the_rest()
    {
        Player ann = _server.Login("ann"), bob = _server.Login("bob");
        _server.Save(ann, """{"_userId":"","_userName":"Ann","_coins":"5","_ownedHouses":{"newestRoomId":2}}""", """{"ann":1}""");
        _server.Server.SetResident(new Resident("moss", "Moss", "", """{"_userName":"Moss","_level":"9"}"""));

        var brief = Briefs(0, ann.Id, """["_userId","_userName","_ownedHouses.newestRoomId"]""")["briefs"]![ann.Id]!["data"]!;
        Assert.Equal(ann.Id, (string?)brief["_userId"]);
        Assert.Equal("Ann", (string?)brief["_userName"]);
        Assert.Equal(2, (int)brief["_ownedHouses.newestRoomId"]!);
        Assert.Equal("9", (string?)Briefs(2, "moss", """["_level"]""")["briefs"]!["moss"]!["data"]!["_level"]);

        Assert.Empty(Briefs(0, "nobody", """["_level"]""")["briefs"]!.AsObject());
        Assert.Equal("GeneralError", TestServer.Code(Briefs(0, ann.Id, """["_versionMap"]"""))); // holds what ann logs in with
        Assert.Equal("GeneralError", TestServer.Code(Briefs(0, ann.Id, """["_coins"]""")));

        JsonObject Briefs(int type, string id, string fields) => _server.Post("/v2/file/batch_load_user_files",
            $$"""{"id_type":{{type}},"file_data_id":"1","ids":["{{id}}"],"fields":{{fields}}}""", bob.Token);
    }

    [Fact]
    public void A_device_joins_an_account_only_once()
    {
        var ann = _server.Login("ann");
        var bob = _server.Login("bob");
        string Bind(string device) => TestServer.Code(_server.Post("/v2/account/bind_credential", TestServer.LoginBody(device), ann.Token));

        Assert.Equal("OK", Bind("ann-laptop"));
        Assert.Equal(ann.Id, _server.Login("ann-laptop").Id);
        Assert.Equal("FacebookAlreadyBind", Bind("bob"));
        Assert.Equal(bob.Id, _server.Login("bob").Id);
    }

    [Fact]
    public void A_damaged_store_is_set_aside()
    {
        string path = _server.DatabasePath + "2";
        File.WriteAllText(path, new string('x', 5000));
        using var server = GameServer.Open(path);
        Assert.True(File.Exists(path + ".bad"));
        Assert.Equal("0", server.Handle(new ServerRequest { Method = "GET", Path = "/exists/verandel", PictureName = "a.jpg" }).Text);
    }

    [Fact]
    public void Players_are_spread_over_the_groups_of_tables_and_stay_in_theirs()
    {
        using var server = new TestServer(TestServer.Limits with { TableGroups = [0, 0, 1], UpdatePage = "https://example.com/new" });
        var groups = Enumerable.Range(0, 300).Select(player => GroupOf($"device-{player}")).ToList();
        Assert.InRange(groups.Count(group => group == 1), 70, 130);
        Assert.Equal(groups[..50], Enumerable.Range(0, 50).Select(player => GroupOf($"device-{player}")));
        Assert.False(_server.Post("/v2/login/login", TestServer.LoginBody("a")).ContainsKey("abtest_group_id")); // nothing is set there

        int GroupOf(string device)
        {
            var reply = server.Post("/v2/login/login", TestServer.LoginBody(device));
            Assert.Equal("https://example.com/new", (string?)reply["config_vals"]!["googleplay_url"]);
            return (int)reply["abtest_group_id"]!;
        }
    }

    [Theory] // after the address of the game's pages
    [InlineData("room_photo_share/en?image=room_1.jpg", "name=room_1.jpg")]
    [InlineData("weekly_challenge/en?image=room_1.jpg&title=TID&desc=TID&key=3", "name=room_1.jpg")]
    [InlineData("friends/en", "name=\"")]
    [InlineData("room_photo_share/en?image=%22%3E%3Cscript%3Ealert(1)%3C/script%3E", "name=\"")]
    [InlineData("room_photo_share/en?image=../../server.db", "name=\"")]
    [InlineData("room_photo_share/en?image=room_1.jpg&image=%22onload=x", "name=\"")]
    [InlineData("%3Cscript%3E/..%2f..%2fetc%2fpasswd?image=' OR 1=1 --", "name=\"")]
    public async Task A_shared_link_shows_its_picture_and_nothing_else_of_its_address(string link, string shown)
    {
        await using var host = await GameServerHost.Start(_server.Server, 0);
        using var http = new HttpClient { BaseAddress = new Uri(host.Address) };
        byte[] jpeg = [0xFF, 0xD8, 0xFF, .. "<script>"u8];
        _server.Server.Handle(new ServerRequest { Method = "POST", Path = "/upload/verandel", PictureName = "room_1.jpg", Body = jpeg });

        using var page = await http.GetAsync($"/verandel/{link}");
        string text = await page.Content.ReadAsStringAsync();
        Assert.Equal((HttpStatusCode.OK, "text/html"), (page.StatusCode, page.Content.Headers.ContentType!.MediaType));
        Assert.Contains(shown, text);
        Assert.DoesNotContain("script", text);
        Assert.Contains("default-src 'none'", page.Headers.GetValues("Content-Security-Policy").Single());

        string address = text.Split("src=\"")[1].Split('"')[0];
        using var picture = await http.GetAsync(address);
        Assert.Equal(address.EndsWith('=') ? "image/webp" : "image/jpeg", picture.Content.Headers.ContentType!.MediaType);
        Assert.Equal("nosniff", picture.Headers.GetValues("X-Content-Type-Options").Single());
        if (!address.EndsWith('=')) Assert.Equal(jpeg, await picture.Content.ReadAsByteArrayAsync());
        Assert.Equal(HttpStatusCode.NotFound, (await http.GetAsync("/picture/verandel?name=..%2Fserver.db")).StatusCode);
        Assert.Equal(HttpStatusCode.MethodNotAllowed, (await http.PostAsync("/verandel/room_photo_share/en", null)).StatusCode);
    }

    [Fact]
    public async Task Pictures_are_shared_over_http()
    {
        await using var host = await GameServerHost.Start(_server.Server, 0);
        using var http = new HttpClient { BaseAddress = new Uri(host.Address) };
        byte[] picture = [0xFF, 0xD8, 0xFF, 1, 2, 3];

        Assert.Equal(HttpStatusCode.OK, await Upload(picture, "room_1.jpg"));
        Assert.Equal("1", await http.GetStringAsync("/exists/verandel?name=room_1.jpg"));
        Assert.Equal("0", await http.GetStringAsync("/exists/verandel?name=room_2.jpg"));
        Assert.Equal(HttpStatusCode.BadRequest, await Upload(picture, "../room.jpg"));
        Assert.Equal(HttpStatusCode.BadRequest, await Upload("<html>"u8.ToArray(), "page.jpg"));
        Assert.Equal(HttpStatusCode.RequestEntityTooLarge, await Upload(new byte[_server.Server.Settings.MaxPictureBytes + 1], "huge.jpg"));

        // What a web page could send.
        Assert.Equal(HttpStatusCode.Forbidden, await Upload(picture, "a.jpg", ("Origin", "https://example.com")));
        Assert.Equal(HttpStatusCode.Forbidden, await Upload(picture, "a.jpg", ("Host", "example.com")));
        using var bare = await http.PostAsync("/upload/verandel?name=a.jpg", new ByteArrayContent(picture));
        Assert.Equal(HttpStatusCode.UnsupportedMediaType, bare.StatusCode);

        byte[] cut = "--x\r\nContent-Disposition: form-data; name=\"file\"; filename=\"a.jpg\"\r\n\r\nabc"u8.ToArray();
        var form = new ByteArrayContent(cut);
        form.Headers.ContentType = new("multipart/form-data") { Parameters = { new("boundary", "x") } };
        using var broken = await http.PostAsync("/upload/verandel", form);
        Assert.Equal(HttpStatusCode.BadRequest, broken.StatusCode);

        // The store has room for three.
        for (int room = 2; room <= 4; room++) await Upload(picture, $"room_{room}.jpg");
        Assert.Equal("0", await http.GetStringAsync("/exists/verandel?name=room_1.jpg"));
        Assert.Equal("1", await http.GetStringAsync("/exists/verandel?name=room_2.jpg"));

        async Task<HttpStatusCode> Upload(byte[] bytes, string name, params (string Name, string Value)[] headers)
        {
            using var request = new HttpRequestMessage(HttpMethod.Post, "/upload/verandel");
            request.Content = new MultipartFormDataContent { { new ByteArrayContent(bytes), "file", name } };
            foreach (var header in headers) request.Headers.Add(header.Name, header.Value);
            using var reply = await http.SendAsync(request);
            return reply.StatusCode;
        }
    }
}
