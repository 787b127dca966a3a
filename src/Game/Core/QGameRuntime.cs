using System.Globalization;
using GameEvents;

namespace FernWick.Game;

/// <summary>The root of a running game: starts it step by step, then holds the player's record and the logic of every feature.</summary>
public sealed class QGameRuntime : QGameRuntimeBase<QGameRuntime>
{
    public const string KEY_GDPR_AGREED = "qgr.gdpr.agreed";
    const int NoGroup = -1;

    /// <summary>The features, in the order in which they are made and activated. For one event the last of them runs first.</summary>
    static readonly Action<QGameRuntime>[] Features =
    [
        static game => game.AddLogicInactive<QUserDataLogic>(),
        static game => game.AddLogicInactive<QGameLogic>(),
        static game => game.AddLogicInactive<QLoginLogic>(),
        static game => game.AddLogicInactive<QGameHomeLogic>(),
        static game => game.AddLogicInactive<QMatch3.QEraseLogic>(),
        static game => game.AddLogicInactive<QMatch3.QEraseGameLogic>(),
        static game => game.AddLogicInactive<QAudioLogic>(),
        static game => game.AddLogicInactive<QStoryLogic>(),
        static game => game.AddLogicInactive<QRoomChapterLogic>(),
        static game => game.AddLogicInactive<QResourceLogic>(),
    ];

    int _currentABTestGroup = NoGroup;
    QMainLoginDialog? _loginDialog;

    /// <summary>The one record of the player. It stays the same object; what is loaded later is copied into it.</summary>
    public QUserData userData { get; internal set; } = null!;

    /// <summary>The loaded record looked broken.</summary>
    public bool userDataExceptionGot { get; set; }

    /// <summary>The numbers that all features are tuned by.</summary>
    public QTableGameConfig.Entry GameConfig => QTableManager.Instance.GetGameConfigByID(1)!;

    /// <summary>The loading screen, while there is one.</summary>
    public QMainLoginDialog? loginDialog => _loginDialog is { IsAlive: true } ? _loginDialog : null;

    /// <summary>Whether the game server is out of reach; the one that comes with the game never is.</summary>
    public bool isOffline => World.Get<GameSettings>().MainServers.Length > 0 && !World.Get<Platform>().IsOnline;
    public bool hasLoggedIn => !isOffline;

    // ---- Start

    protected override void OnCreated()
    {
        CultureInfo.CurrentCulture = CultureInfo.InvariantCulture; // numbers and dates read the same on every machine
        QPlatformUtils.Instance.ClearNotifications();
        QSDKManager.Instance.SetGdprCallbacks(OnGdprAgreed, OnGdprCancel, OnGdprOpenUlr);
    }

    protected override void OnStarted()
    {
        QGameConfig.MainServerList.Load();
        int group = World.Get<Preferences>().GetInt(QUserData.AB_TEST_PREF_KEY, NoGroup);
        currentABTestGroup = group == NoGroup ? 0 : group;
        Log.Info($"start abtest :{currentABTestGroup}");
        QPlatformUtils.Instance.GetNotificationAuthorization(null);
        QMainThreadRunner.Instance.Init();
        if (World.ActiveScene.Name == QMainSplashDialog.MainScene) CreateLoginDialog();

        AddTasks();
        InitTask.onProgresEvent += UpdateLoadingUI;
        InitTask.onFinishEvent += OnLoadingFinished;
        StartRoutine(InitTask.Execute());
    }

    void AddTasks()
    {
        InitTask.AddTask(static task => task.Done(), 5);
        InitTask.AddTask(LoadTables, 1);
        InitTask.AddTask(LoadPlayer, 1);
        InitTask.AddTask(LoadPromptLayers, 1);
        foreach (Action<QGameRuntime> add in Features)
            InitTask.AddTask(task => { add(this); task.Done(); }, 1);
        InitTask.AddTask(AskForConsent, 1);
    }

    void LoadTables(InitTask task)
    {
        Log.Warning($"TableManager AddLoadTableTasks {currentABTestGroup}");
        QTableManager.Instance.AddLoadTableTasks(QGameConfig.TABLE_ROOT_PATH, currentABTestGroup, task.SetProgress, () => OnTablesLoaded(task));
    }

    /// <summary>Without some tables there is no game: then the start ends here, and the player is told.</summary>
    void OnTablesLoaded(InitTask task)
    {
        string missing = string.Join(", ", QTableManager.Instance.Missing.Select(table => table.File));
        if (missing == "") task.Done();
        else StartFault.Show(missing);
    }

    void LoadPlayer(InitTask task)
    {
        QLocalizationManager.Instance.Init();
        QGameSettings.Instance.Init();
        userData = QUserDataLogic.CreateRecord();
        QUserDataLogic.LoadFromLocal(userData);
        task.Done();
    }

    static void LoadPromptLayers(InitTask task)
    {
        QUIManager.LoadTemplateToFront("Dialogs/Common_Prompt_Layer");
        QUIManager.LoadTemplateToFront("Dialogs/Image_Prompt_Layer");
        task.Done();
    }

    void OnLoadingFinished()
    {
        foreach ((_, QLogicBase logic) in Logics) logic.Node.SetActive(true);
        GetEventComp().Send(LoadingFinish.Create());
        loginDialog?.SetLoadingProgress(1);
        loginDialog?.StartAuth();
        GetEventComp().Send(GameStart.Create());
    }

    // ---- The loading screen

    public void CreateLoginDialog() => _loginDialog = QUIManager.Instance.PushDialog<QMainLoginDialog>("Main_Login_Dialog");

    public void DestroyLoginDialog()
    {
        loginDialog?.CloseDialog();
        _loginDialog = null;
    }

    public void UpdateLoadingUI(float progress) => loginDialog?.SetLoadingProgress(progress);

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
            GetEventComp().Send(GroupTableReloaded.Create());
        }
    }

    // ---- Consent to the processing of data

    /// <summary>Asks where the law wants it. The start doesn't wait: a platform without such a prompt never answers.</summary>
    void AskForConsent(InitTask task)
    {
        string country = QPlatformUtils.Instance.GetCountryCode().ToUpperInvariant();
        if (!World.Get<Preferences>().Has(KEY_GDPR_AGREED) && QGameConfig.EUR_COUNTRY.Contains(country)) ShowSystemGdpr();
        task.Done();
    }

    static void ShowSystemGdpr()
    {
        QLocalizationManager texts = QLocalizationManager.Instance;
        QPlatformUtils.Instance.ShowSystemGdpr(texts.Translate("TID_UI_IMPORTANT_NEWS"), texts.Translate("TID_UI_PRIVACY_UPDATA"),
            texts.Translate("TID_UI_PRIVACY_POLICY_URL"), QGameConfig.GDPRURL, texts.Translate("TID_UI_ACCEPT"), cancelTitle: "");
    }

    void OnGdprAgreed() => World.Get<Preferences>().Set(KEY_GDPR_AGREED, 1);
    void OnGdprCancel() { }
    void OnGdprOpenUlr() => World.Get<Platform>().Open(QGameConfig.GDPRURL);

    // ---- For the other features

    /// <summary>Opens the store's page of the game.</summary>
    public void RateApp() => QPlatformUtils.Instance.RateApp(QGameConfig.kProjectName);

    public void ConsolePrint(string key, string value) => GetEventComp().Send(DebugSetValue.Create(key, value));
}
