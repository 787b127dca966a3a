using System.Globalization;
using GameEvents;

namespace FernWick.Game;

// The start, step by step: bundles, tables, the player's record, the features, then the login.
public sealed partial class QGameRuntime
{
    /// <summary>Several logics share a start step: a step takes two frames, so one for each would cost the player a second.</summary>
    const int LogicsInStep = 8;

    public const string KEY_GDPR_AGREED = "qgr.gdpr.agreed";

    QMainLoginDialog? _loginDialog;
    InitTask? _consentTask;

    /// <summary>The loading screen, while there is one.</summary>
    public QMainLoginDialog? loginDialog => _loginDialog is { IsAlive: true } ? _loginDialog : null;

    protected override void OnCreated()
    {
        Node.Add<StartWatch>();
        QLocalizationManager.Instance.OriginRegion = World.Get<Platform>().RegionName;
        CultureInfo.CurrentCulture = CultureInfo.InvariantCulture; // numbers and dates read the same on every machine
        QPlatformUtils.Instance.ClearNotifications();
        QSDKManager.Instance.SetGdprCallbacks(OnGdprAgreed, OnGdprCancel, OnGdprOpenUlr);
        AddGameCompoent();
    }

    protected override void OnStarted()
    {
        QGameConfig.MainServerList.Load();
        int group = World.Get<Preferences>().GetInt(QUserData.AB_TEST_PREF_KEY, NoGroup);
        currentABTestGroup = group == NoGroup ? 0 : group;
        Log.Info($"start abtest :{currentABTestGroup}");
        QPlatformUtils.Instance.GetNotificationAuthorization(null);
        QTrackingManager.Instance.RegisterProviders();
        QFunnelLogic.appLaunch();
        QFunnelLogic.startLoad();
        QMainThreadRunner.Instance.Init();
        if (World.ActiveScene.Name == QMainSplashDialog.MainScene) CreateLoginDialog();

        AddTasks();
        InitTask.onProgresEvent += UpdateLoadingUI;
        InitTask.onFinishEvent += _OnLoadingFinished;
        StartRoutine(InitTask.Execute());
    }

    void AddTasks()
    {
        InitTask.AddTask(static task => task.Done(), 5);
        InitTask.AddTask(LoadBundles, 15);
        InitTask.AddTask(LoadTables, 1);
        InitTask.AddTask(LoadPlayer, 1);
        InitTask.AddTask(LoadPromptLayers, 1);
        foreach (var some in Features.InOrder.Chunk(LogicsInStep)) InitTask.AddTask(task => MakeLogics(some, task), some.Length);
        InitTask.AddTask(PreloadRoom, 10);
        InitTask.AddTask(AskForConsent, 1);
        InitTask.AddTask(ReportLoaded, 1);
    }

    /// <summary>Without some tables there is no game: then the start ends here, and the player is told.</summary>
    void OnTablesLoaded(InitTask task)
    {
        string missing = string.Join(", ", QTableManager.Instance.Missing.Select(table => table.File));
        if (missing == "") task.Done();
        else StartFault.ShowMissingTables(missing);
    }

    /// <summary>A failure here ends the start: going on with an empty record would write over the player's.</summary>
    void LoadPlayer(InitTask task)
    {
        try
        {
            QLocalizationManager.Instance.Init();
            QGameSettings.Instance.Init();
            userData = QUserDataLogic.CreateRecord();
            QUserDataLogic.LoadFromLocal(userData);
            task.Done();
        }
        catch (Exception e)
        {
            Log.Exception(e);
            StartFault.ShowFailure(e.Message);
        }
    }

    void LoadPromptLayers(InitTask task)
    {
        QUIManager.LoadTemplateToFront("Dialogs/Common_Prompt_Layer");
        QUIManager.LoadTemplateToFront("Dialogs/Image_Prompt_Layer");
        InitNetwork();
        task.Done();
    }

    /// <summary>Gives the runtime's object the client of the game server.</summary>
    public void InitNetwork()
    {
        if (!QGameNetwork.Exists) Node.Add<QGameNetwork>();
    }

    /// <summary>A logic that fails is logged, and the game starts without it.</summary>
    void MakeLogics(Action<QGameRuntime>[] addLogics, InitTask task)
    {
        foreach (Action<QGameRuntime> addLogic in addLogics)
        {
            try { addLogic(this); }
            catch (Exception e) { Log.Exception(e); }
        }
        task.Done();
    }

    static void ReportLoaded(InitTask task)
    {
        QFunnelLogic.completeLoading();
        task.Done();
    }

    void _OnLoadingFinished()
    {
        foreach ((_, QLogicBase logic) in Logics) logic.Node.SetActive(true);
        Send(LoadingFinish.Create());
        loginDialog?.SetLoadingProgress(1);
        loginDialog?.StartAuth();
        Send(GameStart.Create());
    }

    // ---- The loading screen

    public void CreateLoginDialog() => _loginDialog = QUIManager.Instance.PushDialog(Dialogs.Main_Login_Dialog);

    public void DestroyLoginDialog()
    {
        loginDialog?.CloseDialog();
        _loginDialog = null;
    }

    public void UpdateLoadingUI(float progress) => loginDialog?.SetLoadingProgress(progress);

    // ---- Consent to the processing of data

    /// <summary>Asks where the law wants it, and waits for either answer. A platform without such a prompt would never answer.</summary>
    void AskForConsent(InitTask task)
    {
        string country = QPlatformUtils.Instance.GetCountryCode().ToUpperInvariant();
        bool isDue = QGameConfig.EUR_COUNTRY.Contains(country) && !World.Get<Preferences>().Has(KEY_GDPR_AGREED)
            && !World.Get<Platform>().IsEditor;
        _consentTask = task;
        if (isDue) ShowSystemGdpr();
        if (!isDue || !QPlatformUtils.Instance.HasConsentPrompt) EndConsentStep();
    }

    void EndConsentStep()
    {
        _consentTask?.Done();
        _consentTask = null;
    }

    static void ShowSystemGdpr()
    {
        QLocalizationManager texts = QLocalizationManager.Instance;
        QPlatformUtils.Instance.ShowSystemGdpr(texts.Translate("TID_UI_IMPORTANT_NEWS"), texts.Translate("TID_UI_PRIVACY_UPDATA"),
            texts.Translate("TID_UI_PRIVACY_POLICY_URL"), QGameConfig.GDPRURL, texts.Translate("TID_UI_ACCEPT"), cancelTitle: "");
        QBiLogic.sendGdprProvisionBi("show");
    }

    void OnGdprAgreed()
    {
        World.Get<Preferences>().Set(KEY_GDPR_AGREED, 1);
        EndConsentStep();
        QBiLogic.sendGdprProvisionBi("confirm");
    }

    void OnGdprCancel() => EndConsentStep();

    void OnGdprOpenUlr()
    {
        World.Get<Platform>().Open(QGameConfig.GDPRURL);
        QBiLogic.sendGdprProvisionBi("open_url");
    }
}
