using GameEvents;

namespace FernWick.Game;

/// <summary>The loading screen: shows how far the start has come, then begins the login. A developer first chooses who logs in.</summary>
public sealed class QMainLoginDialog : QGameDialogBase
{
    /// <summary>Seconds that the bar takes to catch up with a step of the start.</summary>
    const float Follow = 0.25f;

    /// <summary>Seconds after the loading screen in which what follows has come in: the story's first picture with its sentence.</summary>
    const float ArrivalSeconds = 2;

    const string DeviceKey = "debug.cid";
    const string ServerKey = "debug.serverenv";

    bool _debug;

    /// <summary>Shows until the home does.</summary>
    public Node loadingNode = null!;
    public ProgressBar progressBar = null!;

    // The connect panel
    public Node debugNode = null!;
    public Button debugConnectBtn = null!;
    public TextInput userIdInput = null!;
    public DropDown serverDropdown = null!;

    public bool IsWaitingForDeveloper => debugNode.ActiveSelf && debugConnectBtn.Enabled;

    protected override void OnCreated()
    {
        _debug = World.Get<Platform>().IsDeveloper;
        progressBar.Value = 0;
        loadingNode.SetActive(true);
        debugNode.SetActive(false);
    }

    public void SetLoadingProgress(float p)
    {
        if (p < 1) progressBar.MoveTo(p, Follow, Ease.OutQuad);
        else progressBar.Value = 1;
    }

    /// <summary>
    /// Called when the game has loaded. The bar stays: what follows the login takes seconds on a slow machine.
    /// </summary>
    public void StartAuth()
    {
        if (_debug) ShowConnectPanel();
        else Send(StartLogin.Create());
    }

    /// <summary>The screen has no text that depends on the language.</summary>
    public void OnLanguageChange(string language) { }

    public override float Disappear(Action? callback, bool needDestroy)
    {
        Dissolve(callback);
        return 0;
    }

    /// <summary>
    /// Soon the game waits for a player who looks elsewhere; until now it has only loaded. A developer watches it beside an editor.
    /// </summary>
    protected override void OnDestroyed()
    {
        Log.Info("destroy login dialog");
        if (!_debug && World.Find<GameWindow>() is { } window) dialogManager.Delay(ArrivalSeconds, () => window.WaitsForFocus = true);
    }

    // ---- The connect panel

    void ShowConnectPanel()
    {
        var preferences = World.Get<Preferences>();
        // The list needs at least one entry, or nobody could connect.
        string[] servers = QGameConfig.Servers.Length > 0 ? QGameConfig.Servers : [$"Inside={InnerServer.Address}"];
        string last = preferences.GetText(ServerKey);
        int chosen = Array.FindIndex(servers, entry => Split(entry).Name.Equals(last, StringComparison.OrdinalIgnoreCase));

        loadingNode.SetActive(false);
        debugNode.SetActive(true);
        userIdInput.Text = preferences.GetText(DeviceKey, QPlatformUtils.Instance.GetUUID());
        serverDropdown.Options = servers;
        serverDropdown.Value = Math.Max(chosen, 0);
    }

    static (string Name, string Address) Split(string entry) =>
        entry.Split('=', 2) is [var name, var address] ? (name, address) : (entry, "");

    /// <summary>An id holds no characters beyond the basic multilingual plane.</summary>
    public void OnValueChanged(string text)
    {
        if (text.Any(char.IsSurrogate)) userIdInput.Text = string.Concat(text.Where(letter => !char.IsSurrogate(letter)));
    }

    public void OnDebugConnect()
    {
        string deviceId = userIdInput.Text;
        if (serverDropdown.Value < 0 || deviceId.Length == 0) return;
        var (name, address) = Split(serverDropdown.Options[serverDropdown.Value]);
        QGameConfig.MainServerDebug = address;
        QUserDataLogic.SwitchDevice(deviceId);
        World.Get<Preferences>().Set(DeviceKey, deviceId);
        World.Get<Preferences>().Set(ServerKey, name);

        debugConnectBtn.Enabled = false;
        Send(StartLogin.CreateWithCustomIds(deviceId, ""));
        Send(GameStart.Create());
    }
}
