namespace FernWick.Game;

/// <summary>Gives the <see cref="QDownloadManager"/> its agents and its frames, and logs what it does.</summary>
public sealed class QDownloadComponent : Component
{
    const int DownloadAgentHelperCount = 3;

    readonly QDownloadManager _manager = QDownloadManager.Instance;

    protected override void OnCreated()
    {
        _manager.DownloadStart += (_, e) => LogProgress("Start", e);
        _manager.DownloadUpdate += (_, e) => LogProgress("update", e);
        _manager.DownloadSuccess += (_, e) => LogProgress("sucess", e);
        _manager.DownloadFailure += (_, e) => Log.Warning($"Download failure, {Describe(e)}, error message '{e.ErrorMessage}'.");
        for (int i = 0; i < DownloadAgentHelperCount; i++)
            _manager.AddDownloadAgentHelper(new Node($"Download Agent Helper - {i}", Node).Add<QDownloadWebRequestAgentHelper>());
    }

    public override void Update(float dt) => _manager.Update(dt, World.Time.RealDelta);

    protected override void OnDestroyed() => _manager.Shutdown();

    static void LogProgress(string step, QDownloadEventArgs e) =>
        Log.Info($"Download {step}, {Describe(e)},currentLength '{e.CurrentLength}' progress '{e.DownloadProgress}'.");

    static string Describe(QDownloadEventArgs e) =>
        $"download serial id '{e.SerialId}', download path '{e.DownloadPath}', download uri '{e.DownloadUri}'";
}
