namespace FernWick.Game.Tests;

/// <summary>An ad network on the internet that behaves, or misbehaves, as it is told.</summary>
public sealed class ScriptedNetwork : IAdNetwork
{
    public enum Conduct
    {
        Watched, LeftEarly, FailsToLoad, FailsToOpen, SaysAllTwiceElsewhere, RewardsAfterClosing, FallsSilent, Throws, AlwaysThrows,
    }

    readonly HashSet<AdFormat> _loaded = [];

    static InvalidOperationException Broken => new("The network broke.");

    public Conduct Does { get; set; }
    public bool NeedsInternet => true;
    public List<AdFormat> Loads { get; } = [];
    public List<AdFormat> Shows { get; } = [];

    public void Initialise(string appKey, bool testMode, Action<AdError?> done) => done(null);
    public bool IsReady(AdFormat format) => Does == Conduct.AlwaysThrows ? throw Broken : _loaded.Contains(format);

    /// <summary>The loaded ads expire.</summary>
    public void Forget() => _loaded.Clear();

    public void Load(AdFormat format, string unitId, Action<AdError?> done)
    {
        Loads.Add(format);
        if (Does != Conduct.FailsToLoad) _loaded.Add(format);
        done(Does == Conduct.FailsToLoad ? AdError.NO_FILL : null);
    }

    public void Show(AdFormat format, Action<AdSignal> tell)
    {
        Shows.Add(format);
        _loaded.Remove(format);
        AdSignal opened = new AdSignal.Opened(), rewarded = new AdSignal.Rewarded(), closed = new AdSignal.Closed();
        AdSignal[] signals = Does switch
        {
            Conduct.Watched => [opened, new AdSignal.Impression("scripted", "NZ"), rewarded, closed],
            Conduct.LeftEarly => [opened, closed],
            Conduct.SaysAllTwiceElsewhere => [opened, opened, rewarded, rewarded, closed, closed, rewarded],
            Conduct.RewardsAfterClosing => [opened, closed, rewarded],
            Conduct.FallsSilent => [],
            Conduct.Throws or Conduct.AlwaysThrows => throw Broken,
            _ => [new AdSignal.FailedToOpen(AdError.INTERNAL_ERROR)],
        };
        if (Does == Conduct.SaysAllTwiceElsewhere) Elsewhere(() => Array.ForEach(signals, tell));
        else Array.ForEach(signals, tell);
    }

    /// <summary>Runs on a thread that has no world, and is over on return.</summary>
    public static void Elsewhere(Action action)
    {
        var thread = new Thread(() => action());
        thread.Start();
        thread.Join();
    }
}
