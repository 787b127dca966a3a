using System.Text.Json.Nodes;
using GameEvents;

namespace FernWick.Game.Tests;

/// <summary>The whole game, at a level with interstitials, with three scripted networks and analytics that can be read.</summary>
public sealed class AdGame : IDisposable
{
    /// <summary>From a request to the end of a scripted ad and its reward.</summary>
    public const double ShowSeconds = 2;

    public AdGame(TestOptions? options = null, ScriptedNetwork.Conduct conduct = ScriptedNetwork.Conduct.Watched)
    {
        options ??= new();
        Do(conduct);
        Game = new TestGame(options with
        {
            Level = options.Level ?? 21,
            ExpectedErrors = [.. options.ExpectedErrors, "failed to load an ad", "failed to open full screen", "The network broke"],
            Services = world =>
            {
                world.Provide(new AdNetworks { Admob = Admob, IronSource = IronSource, EngineAds = EngineAds });
                Analytics.Provide(world);
                options.Services?.Invoke(world);
            },
        }).Wait(1);
    }

    public TestGame Game { get; }
    public ScriptedNetwork Admob { get; } = new();
    public ScriptedNetwork IronSource { get; } = new();
    public ScriptedNetwork EngineAds { get; } = new();
    public ScriptedNetwork[] Networks => [Admob, IronSource, EngineAds];
    public RecordedAnalytics Analytics { get; } = new();
    public bool MusicPlays => Game.Logic<QAudioLogic>().CanPlayMusic();

    public void Do(ScriptedNetwork.Conduct conduct) => Array.ForEach(Networks, network => network.Does = conduct);

    /// <summary>Asks for an interstitial, plays to its end, and tells whether one was shown. It must answer once either way.</summary>
    public bool Interstitial(string slot = "level_complete")
    {
        int shows = Networks.Sum(network => network.Shows.Count), answers = 0;
        Game.Send(QGA_ShowInterstitial.Create(slot, () => answers++)).Wait(ShowSeconds);
        Assert.Equal(1, answers);
        Assert.True(MusicPlays);
        return Networks.Sum(network => network.Shows.Count) > shows;
    }

    /// <summary>Lets game time pass, by which the least gap between two interstitials is measured.</summary>
    public void Play(double seconds)
    {
        Game.World.Time.Scale = (float)seconds;
        Game.Wait(0.99);
        Game.World.Time.Scale = 1;
    }

    public static JsonObject Unit(string partner, string unit, float ecpm, string type = "interstitial", bool bids = false, int cap = -1) =>
        new()
        {
            ["group_id"] = 0,
            ["platform"] = "android",
            ["ad_type"] = type,
            ["partner"] = partner,
            ["unit"] = unit,
            ["is_init_floor"] = 1,
            ["is_bidding"] = bids ? 1 : 0,
            ["reference_ecpm"] = ecpm,
            ["retry_count"] = 3,
            ["cache_limitation"] = cap,
        };

    /// <summary>Tables with these units in place of the shipped interstitial's.</summary>
    public static Dictionary<string, Action<JsonArray>> Units(params JsonObject[] units) => new()
    {
        ["ad_config"] = rows =>
        {
            rows.RemoveAll(row => (string?)row!["ad_type"] == "interstitial");
            foreach (JsonObject unit in units)
            {
                rows.Add(unit.DeepClone());
                rows[^1]!["id"] = 100 + rows.Count;
            }
        },
    };

    /// <summary>The unit that the mediation chooses for the next interstitial.</summary>
    public string? NextUnit()
    {
        Play(46);
        Assert.True(Interstitial());
        return Analytics.Named("q_qad_interstitial")[^1]["adunit_id"];
    }

    public void Dispose() => Game.Dispose();
}
