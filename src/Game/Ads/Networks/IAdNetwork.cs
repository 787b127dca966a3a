namespace FernWick.Game;

public enum AdFormat { Interstitial, Rewarded }

/// <summary>Why a network couldn't do something. Reports carry the name or the number.</summary>
public enum AdError { INITIALIZE_FAILED, INTERNAL_ERROR, INVALID_ARGUMENT, NO_FILL, TIMEOUT, UNKNOWN }

/// <summary>What a network tells of an ad that it shows. The last signal is <see cref="Closed"/> or <see cref="FailedToOpen"/>.</summary>
public abstract record AdSignal
{
    public sealed record Opened : AdSignal;
    public sealed record Clicked : AdSignal;

    /// <param name="Source">Whose ad it was: a network may pass on the ads of others.</param>
    public sealed record Impression(string Source, string Country = "", double? Revenue = null, string Currency = "") : AdSignal;

    /// <summary>A rewarded ad was watched long enough.</summary>
    public sealed record Rewarded : AdSignal;
    public sealed record Closed : AdSignal;
    public sealed record FailedToOpen(AdError Error) : AdSignal;
}

/// <summary>
/// An outside service with full-screen ads. It is called on the main thread and may answer on any, with null for success.
/// </summary>
public interface IAdNetwork
{
    /// <summary>False for a network whose ads come with the game.</summary>
    bool NeedsInternet { get; }

    void Initialise(string appKey, bool testMode, Action<AdError?> done);

    /// <param name="unitId">Empty for the network's own test unit.</param>
    void Load(AdFormat format, string unitId, Action<AdError?> done);

    /// <summary>Whether an ad has loaded that hasn't been shown yet.</summary>
    bool IsReady(AdFormat format);

    /// <summary>An ad that hasn't opened after 10 seconds counts as failed, and the game goes on.</summary>
    void Show(AdFormat format, Action<AdSignal> tell);

    /// <summary>The window was minimised or restored.</summary>
    void SetPaused(bool paused) { }
}
