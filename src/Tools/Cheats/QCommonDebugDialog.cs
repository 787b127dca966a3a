/*
 * Shows the state of the running game as text: named values in one label, recent dialogs and
 * lessons in another, and the log in a third. OnStarted removes the panel from a player's game;
 * otherwise it fills in the first values, subscribes to the debug events and builds the buttons.
 * New values go through SetValue, which shortens them and redraws the label, while Update polls
 * those that it must fetch itself. OnShow and OnLog are toggles, so code that wants a certain
 * state checks the present one first.
 */
using DebugEvents;
using GameEvents;

namespace FernWick.Tools;

/// <summary>
/// The developers' panel over the running game. This file shows values, the history of dialogs, the log and the last exception;
/// QCommonDebugDialog.Buttons.cs has the cheats. It is not on the stack of dialogs.
/// </summary>
public sealed partial class QCommonDebugDialog : QComponentBase
{
    const string ErrorKey = "error";

    /// <summary>A label is drawn into one texture, so the texts must not grow for ever.</summary>
    const int MostHistoryLines = 40, LongestValue = 1200;

    public Node panel = null!, scrollInfo = null!, scrollLog = null!;
    public Label logLabel = null!, uiInfoText = null!, logText = null!;

    /// <summary>
    /// Keeps the order of insertion, and a new value for an existing key stays in its place, so
    /// lines do not jump about.
    /// </summary>
    readonly OrderedDictionary<string, string> _logDict = [];
    readonly Queue<string> _uiHistory = [];

    /// <summary>Does nothing in a player's game.</summary>
    public static void Load()
    {
        if (World.Current.Get<Platform>().IsDeveloper) QUIManager.LoadTemplateToFront("Dialogs/Common_Debug_Dialog");
    }

    protected override void OnStarted()
    {
        if (!World.Get<Platform>().IsDeveloper)
        {
            Node.Destroy();
            // Leaves before anything is provided or subscribed, so a player's game gets no
            // listeners from here.
            return;
        }
        World.Provide(this);
        // Must precede the first Update, because Refresh changes only keys that exist already.
        AddFirstValues();
        Listen<DebugUIInfo>(OnDialogsChanged);
        Listen<DebugSetValue>(e => SetValue(e.key, e.value));
        Listen<QSettingEvents.CurrentLanguage>(e => SetValue("lang", e.lang));
        Listen<DebugAdminResponce>(e => SetValue(e.cmd, e.resp));
        SetupButtons();
    }

    public override void Update(float dt)
    {
        // A hidden panel fetches nothing; the values catch up in the first update after it is
        // opened.
        if (!panel.ActiveSelf) return;
        Refresh("user id", Player.GetUserId());
        Refresh("last dlg", QUIManager.Instance.lastTimePushDialogName);
        Refresh("ab test", $"{QGameRuntime.Instance.currentABTestGroup}");
        Refresh("memory", $"{QPlatformUtils.Instance.GetTotalMemory()}");
        Refresh("story id", QGameRuntime.Instance.GetLogic<QStoryLogic>()?.CurrentStoryId() ?? "");
        Refresh("fte id", QIntroManager.Instance.CurrentStepId);
    }

    public void OnShow()
    {
        panel.SetActive(!panel.ActiveSelf);
        // Lessons can move on without a dialog event, so their status is built afresh on opening.
        if (panel.ActiveSelf) UpdateUIInfoDebug();
    }

    /// <summary>Shows the log in place of the values, or the values again.</summary>
    public void OnLog()
    {
        bool showsLog = QDebugLogger.Instance.Switch(logText);
        scrollLog.SetActive(showsLog);
        scrollInfo.SetActive(!showsLog);
        if (!showsLog) return;
        // Arranged first, so that the range read below fits the text now in the log.
        Layout.ArrangeBelow(scrollLog);
        ScrollView lines = scrollLog.GetBelow<ScrollView>()!;
        lines.Offset = lines.Range;     // the latest line
    }

    public void OnClientCmd(string cmd)
    {
        // Reacts to any command that begins with "client:command", whatever follows, by redrawing
        // the values; others are ignored.
        if (cmd.Split(':') is ["client", "command", ..]) UpdateDict();
    }

    public void HandleException(string condition, string stackTrace, LogKind type)
    {
        // Receives log entries of every kind, but only exceptions may open the panel.
        if (type == LogKind.Exception) ShowError($"{condition}\n{stackTrace}");
    }

    void ShowError(string text)
    {
        SetValue(ErrorKey, text);
        // The error stands among the values, so an open log is switched away and a hidden panel
        // opened. Without the two checks these toggles would do the opposite when the values are
        // already in view.
        if (scrollLog.ActiveSelf) OnLog();
        if (!panel.ActiveSelf) OnShow();
    }

    // ---- values

    void AddFirstValues()
    {
        SetValue("env", $"{QGameConfig.BuildEnv}:{QGameConfig.BuildNumber}");
        SetValue("native ver", $"{QGameConfig.NativeVersion}");
        SetValue("server", QGameConfig.MainServer ?? "");
        // Empty for now: the entries fix the places of the lines and give Refresh keys to update.
        foreach (string refreshed in (string[])["user id", "last dlg", "ab test", "memory"]) SetValue(refreshed, "");
        SetValue("max texture size", $"{World.Find<GameWindow>()?.MaxTextureSize}");
        SetValue("story id", "");
        if (QResourceManagerEx.Instance.ResourceRecord is { IsEmpty: false } installed) SetValue("Res Ver", $"{installed.Version}");
        SetValue("fte id", "");
    }

    /// <summary>A value that was cleared away stays away.</summary>
    void Refresh(string key, string value)
    {
        // An equal value ends here, which spares rebuilding the whole label in that update.
        if (_logDict.TryGetValue(key, out string? shown) && shown != value) SetValue(key, value);
    }

    void SetValue(string key, string value)
    {
        // A text of 1300 characters keeps its first 1200 and gets an ellipsis; one of exactly 1200
        // stays whole.
        _logDict[key] = value.Length > LongestValue ? value[..LongestValue] + "…" : value;
        UpdateDict();
    }

    void UpdateDict() => logLabel.Text = string.Concat(_logDict.Select(entry => $"{entry.Key}: {entry.Value}\n"));

    // ---- dialogs and lessons

    void OnDialogsChanged(DebugUIInfo e)
    {
        if (e.uiInfoMode == UIINFO_MODE.pushDlg) _uiHistory.Enqueue($"(Push) {e.name}\n");
        if (e.uiInfoMode == UIINFO_MODE.popDlg) _uiHistory.Enqueue($"(Pop)  {e.name}\n");
        // An event adds one line at most, so removing one is enough: the 41st line pushes out the
        // oldest.
        if (_uiHistory.Count > MostHistoryLines) _uiHistory.Dequeue();
        UpdateUIInfoDebug();
    }

    /// <summary>
    /// Rebuilds all three sections from the present state, so it can be called at any time.
    /// </summary>
    void UpdateUIInfoDebug() => uiInfoText.Text =
        $"Histroy UI status ===> \n{string.Concat(_uiHistory)}\n" +
        $"Current UI Stack ===> \n{QUIManager.Instance.DumpUIStack()}\n" +
        $"Intro Status ===> \n{IntroStatus()}\n";

    static string IntroStatus() => QGameRuntime.Instance is var game && game.IsIntroRunning()
        ? $"intro group is : {game.GetIntroRunningGroup()}\nintro step is : {game.GetIntroRunningStepName()}\n"
            + $"is mask active : {game.IsIntroMaskActive()}"
        : "There is no intro";
}
