/*
 * Checks how price floors from a server change the rank of the interstitial units. A loopback
 * server gives the answer that a test has set, the game fetches it, and the unit of the next
 * interstitial shows which floors are in force. One test follows good floors with a row of bad
 * answers, the other lets the answer arrive after an ad was already wanted.
 */
using System.Text.Json.Nodes;
using KeshSDK.Ad;
using static FernWick.Game.Tests.AdGame;

namespace FernWick.Game.Tests;

public sealed class FloorsTests : IDisposable
{
    readonly LoopbackServer _server = new();

    public void Dispose() => _server.Dispose();

    /// <summary>
    /// The default rest completes the answer; a case that passes its own can leave a list out.
    /// </summary>
    static string Floors(string fullscreen, string rest = """, "banner": [], "rewarded_video": []""") =>
        $$"""{"content": {"floors": {"fullscreen": [{{fullscreen}}]{{rest}} } } }""";

    /// <summary>
    /// The price goes in as raw JSON, so that a case can write a string or a number too large for a
    /// double.
    /// </summary>
    static string Floor(string unit, string ecpm) => $$"""{"partner": "admob", "unit": "{{unit}}", "ecpm": {{ecpm}} }""";

    AdGame Start() => new(new()
    {
        Tables = Units(Unit("admob", "a", 5), Unit("admob", "b", 1)),
        Settings = new() { MediationServer = _server.Address },
        ExpectedErrors = ["Failed to get mediation server config"],
    });

    static void WaitForAnswer(AdGame ads) => ads.Game.Until(() => !ads.Game.World.Get<Requests>().IsBusy).Step();

    [Fact]
    public void The_last_good_floors_rank_the_units_whatever_comes_after_them()
    {
        _server.Answer = Task.FromResult(Floors(Floor("b", "7")));
        using AdGame ads = Start();
        WaitForAnswer(ads);
        Assert.Equal("b", ads.NextUnit());
        (string path, string body, _) = _server.Requests.Single();
        Assert.Equal(("/api/floors", "US"), (path, (string?)JsonNode.Parse(body)!["content"]!["data"]!["countryCode"]));

        // Accepting any part of a bad answer would put "a" first with 9 over 7, and dropping the
        // old floors would do so with 5 over 1. So "b" proves that the answer was refused whole
        // and the old floors stayed.
        string better = Floor("a", "9");
        (int Status, string Text)[] badAnswers =
        [
            (500, Floors(better)),
            (200, "<html>"),
            (200, "[]"),
            (200, Floors(better, rest: """, "rewarded_video": []""")),
            (200, Floors($"{better}, {Floor("b", "\"high\"")}")),
            (200, Floors(Floor("a", "1e999"))),
            (200, Floors($"{better}, {Floor("\\ud800", "1")}")),
            (200, Floors(better) + new string(' ', QAdMediationConfig.LargestAnswerBytes)),
        ];
        foreach ((int status, string text) in badAnswers)
        {
            (_server.Status, _server.Answer) = (status, Task.FromResult(text));
            // A restart fetches again, so the old floors must outlast it too.
            ads.Game.Restart();
            WaitForAnswer(ads);
            Assert.Equal("b", ads.NextUnit());
        }
        Assert.Equal(badAnswers.Length, ads.Game.Errors.Count);
    }

    [Fact]
    public void Late_floors_keep_nobody_waiting_and_rank_the_next_ad()
    {
        using var ads = new AdGame(new() { Tables = Units(Unit("admob", "a", 5), Unit("admob", "b", 1), Unit("admob", "c", 2)) });
        var late = new TaskCompletionSource<string>();
        // An unfinished task holds the server's answer back until the test sets it.
        _server.Answer = late.Task;
        QAd.Instance.AdMediationConfig!.Init(_server.Address);

        Assert.True(ads.Interstitial());
        // If the first or the highest floor of "b" counted, 7 would win. Its last is 0, so "c"
        // leads with 6 over the 5 of "a".
        late.SetResult(Floors($"{Floor("b", "3")}, {Floor("b", "7")}, {Floor("c", "6")}, {Floor("b", "0")}"));
        WaitForAnswer(ads);

        Assert.Equal("a", ads.Analytics.Named("q_qad_interstitial").Single()["adunit_id"]);
        Assert.Equal("c", ads.NextUnit()); // the last floor of "b" counts, and 0 is none
    }
}
