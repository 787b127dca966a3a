/*
 * Runs the banner side of the mediation against a network that the test class itself plays. Start
 * makes the world current, provides this object as the network and initialises the mediation with
 * the given units. The mediation then calls Load, Show and Hide, which are written into one list,
 * and Answer reports the outcome of a load and lets time pass, so that the next load can follow.
 * The order of the recorded calls is what the tests check.
 */
using KeshSDK.Ad;
using KeshSDK.Ad.GameEvents;

namespace FernWick.Game.Tests;

/// <summary>The game has banners switched off, so these tests start the mediation alone.</summary>
public sealed class BannerTests : IBannerNetwork
{
    readonly World _world = new(new SetClock());
    readonly List<string> _calls = [];
    readonly Dictionary<string, Action<bool>> _loading = [];

    void IBannerNetwork.Show(string unitId) => _calls.Add($"show {unitId}");
    void IBannerNetwork.Hide(string unitId) => _calls.Add($"hide {unitId}");
    void IBannerNetwork.SetPosition(string unitId, QAdBannerManager.Position position) { }

    void IBannerNetwork.Load(string unitId, Action<bool> done)
    {
        _calls.Add($"load {unitId}");
        // Kept after it was called, so a test can answer the same load twice. A new load of the
        // unit replaces it.
        _loading[unitId] = done;
    }

    QAd Start(bool enabled, params (string Partner, string Unit, float Ecpm, int Cap)[] units)
    {
        // Comes first, because the mediation is reached through a static instance and not handed a
        // world.
        World.Current = _world;
        _world.Provide<IBannerNetwork>(this);
        var configuration = new Configuration();
        configuration.entries.AddRange(units.Select(unit => new Configuration.Entry
        {
            AdType = QADTYPE.BANNER,
            Platform = "android",
            Partner = unit.Partner,
            AdUnit = unit.Unit,
            Ecpm = unit.Ecpm,
            CacheLimitation = unit.Cap,
            RetryCount = 2,
        }));
        QAd.Instance.Init(new QAdInitConfig { BannerEnabled = enabled, Conf = configuration });
        // One step is enough for the first load to be asked for, which Answer relies on.
        _world.Step(0.1);
        return QAd.Instance;
    }

    void Answer(string unit, bool isLoaded, double thenSeconds = 21)
    {
        ScriptedNetwork.Elsewhere(() => _loading[unit](isLoaded));
        // The condition is never true, so the whole time passes.
        _world.StepUntil(() => false, thenSeconds, frame: 0.1);
    }

    [Fact]
    public void Banners_load_in_turn_and_the_best_loaded_one_is_shown()
    {
        // The unit of "aol" is never loaded, though it has the highest price. Of the other two the
        // dearer is tried first.
        QAd mediation = Start(true, ("admob", "cheap", 1, -1), ("aol", "unknown", 9, -1), ("admob", "dear", 5, -1));
        var heights = new List<int>();
        QEventManager.Instance.Listen<QBannerAdHeightChanged>(e => heights.Add(e.heightInPixels));
        Assert.Equal([true, false], [mediation.ShowBanner(), mediation.ShowBanner()]);

        Answer("dear", false);
        Answer("cheap", true);
        Answer("dear", true);
        // No new load came before this: the banner on show reports a failure, and the cheap one,
        // still loaded, takes its place.
        Answer("dear", false, thenSeconds: 1);
        Assert.Equal([true, false], [mediation.HideBanner(), mediation.HideBanner()]);

        Assert.Equal("load dear, load cheap, show cheap, load dear, hide cheap, show dear, hide dear, show cheap, hide cheap",
            string.Join(", ", _calls));
        // Each of the three shows reports 100, also when one banner merely replaces another.
        Assert.Equal([0, 100, 100, 100, 0], heights);
    }

    [Theory]
    [InlineData(-1, 3)]     // its retries come back after ten minutes
    [InlineData(2, 2)]      // but not the partner's requests of the hour
    public void A_banner_that_keeps_failing_rests(int cap, int loadsAfterTenMinutes)
    {
        Start(true, ("admob", "only", 1, cap));
        Answer("only", false);
        // With two tries allowed, the second failure ends them. After 521 s there is still no
        // third load; the next 100 s pass the ten minutes.
        Answer("only", false, thenSeconds: 500);
        Assert.Equal(2, _calls.Count);

        _world.StepUntil(() => false, 100, frame: 0.1);
        Assert.Equal(loadsAfterTenMinutes, _calls.Count);
    }

    [Fact]
    public void Switched_off_nothing_loads_or_shows()
    {
        QAd mediation = Start(false, ("admob", "only", 1, -1));

        Assert.False(mediation.ShowBanner());
        Assert.Empty(_calls);
        Assert.DoesNotContain("Banner Ad", mediation.DumpDebugAdInfo());
    }
}
