namespace FernWick.Game;

/// <summary>
/// A wrapper round an ad network that makes its outside code safe to build on: every callback comes on the main thread and only once, and
/// every show ends, even when the network throws or falls silent. Without a network nothing ever loads.
/// </summary>
sealed class AdConnection(IAdNetwork? network, Component owner)
{
    const float LongestOpeningSeconds = 10, LongestShowSeconds = 180;

    readonly World _world = owner.World;

    public void SetPaused(bool paused) => network?.SetPaused(paused);

    /// <summary>A network that throws has no ad.</summary>
    public bool IsReady(AdFormat format)
    {
        try { return network?.IsReady(format) ?? false; }
        catch (Exception e)
        {
            Log.Exception(e);
            return false;
        }
    }

    public void Initialise(string appKey, bool testMode, Action<AdError?> done) =>
        Ask(answer => network?.Initialise(appKey, testMode, answer), done);

    public void Load(AdFormat format, string unitId, Action<AdError?> done) => Ask(answer => network?.Load(format, unitId, answer), done);

    void Ask(Action<Action<AdError?>> question, Action<AdError?> done)
    {
        bool isAnswered = false;
        try { question(Answer); }
        catch (Exception e)
        {
            Log.Exception(e);
            Answer(AdError.INTERNAL_ERROR);
        }

        void Answer(AdError? error) => _world.Post(() =>
        {
            if (isAnswered) return;
            isAnswered = true;
            done(error);
        });
    }

    /// <summary>
    /// Shows an ad, which takes the place of the loading screen. Each kind of signal is reported at most once, and none after the end.
    /// </summary>
    public void Show(AdFormat format, Action<AdSignal> tell)
    {
        var heard = new HashSet<Type>();
        bool isOver = false;
        owner.Delay(LongestOpeningSeconds, () =>
        {
            if (heard.Count == 0) Hear(new AdSignal.FailedToOpen(AdError.TIMEOUT));
        });
        owner.Delay(LongestShowSeconds, () => Hear(new AdSignal.Closed()));
        try
        {
            if (network is null) Post(new AdSignal.FailedToOpen(AdError.NO_FILL));
            else network.Show(format, Post);
        }
        catch (Exception e)
        {
            Log.Exception(e);
            Post(new AdSignal.FailedToOpen(AdError.INTERNAL_ERROR));
        }

        void Post(AdSignal signal) => _world.Post(() => Hear(signal));

        void Hear(AdSignal signal)
        {
            if (isOver || !heard.Add(signal.GetType())) return;
            isOver = signal is AdSignal.Closed or AdSignal.FailedToOpen;
            if (signal is AdSignal.Opened) LoadingPopup.Instance.GiveWay();
            tell(signal);
        }
    }
}
