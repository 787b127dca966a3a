using GameEvents;

namespace FernWick.Game;

/// <summary>The root of a running game: holds the player's record and the logic of every feature. Its start lies in Start.</summary>
public sealed partial class QGameRuntime : QGameRuntimeBase<QGameRuntime>
{
    const int NoGroup = -1;

    int _currentABTestGroup = NoGroup;

    /// <summary>The one record of the player. It stays the same object; what is loaded later is copied into it.</summary>
    public QUserData userData { get; internal set; } = null!;

    /// <summary>The loaded record looked broken.</summary>
    public bool userDataExceptionGot { get; set; }

    /// <summary>Neither the saved record nor its backup could be read, and the player doesn't know it yet.</summary>
    public bool isRecordLost { get; set; }

    /// <summary>The numbers that all features are tuned by.</summary>
    public QTableGameConfig.Entry GameConfig => QTableManager.Instance.GetGameConfigByID(1)!;

    /// <summary>Whether the game server is out of reach; the one that comes with the game never is.</summary>
    public bool isOffline => World.Get<GameSettings>().MainServers.Length > 0 && !World.Get<Platform>().IsOnline;

    /// <summary>Follows the network like <see cref="isOffline"/>; what the login sets here changes neither.</summary>
    public bool hasLoggedIn
    {
        get => !isOffline;
        set { }
    }

    // ---- The player's test group

    /// <summary>Which variant of the tables this player gets. A change loads them anew.</summary>
    public int currentABTestGroup
    {
        get => _currentABTestGroup;
        set
        {
            int before = _currentABTestGroup;
            _currentABTestGroup = value;
            if (before == NoGroup || before == value) return;
            Log.Warning($"TableManager ReloadTables {value}");
            QGameTableTools.ReloadTables(QGameConfig.TABLE_ROOT_PATH, value);
            QLocalizationManager.UpdateStringTable();
            Send(GroupTableReloaded.Create());
        }
    }

    // ---- For the other features

    /// <summary>Opens the store's page of the game.</summary>
    public void RateApp()
    {
        GetLogic<QAdLogic>()?.ms_PauseReason = QAdLogic.LEAVING_APPLICATION_REASON.PAUSE_FOR_RATING;
        QPlatformUtils.Instance.RateApp(QGameConfig.kProjectName);
    }

    public void ConsolePrint(string key, string value) => Send(DebugSetValue.Create(key, value));

    // ---- the tutorial: a step is chosen, though it may not show yet

    public bool IsIntroRunning() => GetLogic<QIntroLogic>()?.IsIntroRunning() ?? false;
    public int GetIntroRunningGroup() => GetLogic<QIntroLogic>()?.GetRunningGroup() ?? -1;
    public string GetIntroRunningStepName() => GetLogic<QIntroLogic>()?.GetRunningStepName() ?? "Error intro logic is null";
    public bool IsIntroMaskActive() => GetLogic<QIntroLogic>()?.IsMaskActive() ?? false;

    public bool IsIntroStepFinished(QIntroManager.Group group, string step) =>
        QIntroManager.Instance.IsGroupFinished(group) || (GetLogic<QIntroLogic>()?.IsStepFinished(step) ?? true);
}
