using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using GameEvents;

namespace FernWick.Support;

/// <summary>
/// The whole game with all features, started as a player starts it, but without a window and on a clock of its own. Any error that it
/// logs fails the test. Games share nothing, so any number run side by side; the singletons are those of the game last spoken to.
/// </summary>
public sealed partial class TestGame : IDisposable
{
    const string DeviceKey = "udid";
    const double StartSeconds = 30;

    readonly TestOptions _options;
    readonly LoggedErrors _errors = new();
    World? _world;

    /// <summary>Starts the game, and returns when the home is there and the login has come to an end.</summary>
    public TestGame(TestOptions? options = null)
    {
        _options = options ?? new TestOptions();
        Folder = _options.Folder ?? Directory.CreateTempSubdirectory("fernwick-test-").FullName;
        Clock = _options.Clock ?? new SetClock { UtcNow = _options.Date };
        if (_options.Tables.Keys.Except(QTableManager.Shared.Tables.Select(table => table.File)).FirstOrDefault() is { } unknown)
            throw new ArgumentException($"There is no table '{unknown}'.", nameof(options));
        foreach (string part in _options.ExpectedErrors) ExpectError(part);
        try
        {
            Start(isFirst: true);
        }
        catch
        {
            CleanUp();
            throw;
        }
    }

    /// <summary>The world of the present run. Asking for it makes this game the current one of the thread.</summary>
    public World World
    {
        get
        {
            World.Current = _world ?? throw new InvalidOperationException("The game has ended; Start begins it again.");
            RuleLog.OnError = Log.Error;
            _errors.Enter();
            return _world;
        }
    }

    public string Folder { get; }
    public SetClock Clock { get; }
    public QUserData Record => Current(() => QGameRuntime.Instance.userData);
    public QUIManager Ui => Current(() => QUIManager.Instance);
    public QTableManager Tables => World.Get<QTableManager>();
    public string RecordPath => Path.Combine(Folder, RecordFile.NameFor(QUserDataLogic.FileName, _options.Device));

    /// <summary>Whether the machine has a network.</summary>
    public bool IsOnline { get; set; } = true;

    /// <summary>The expected errors that have come so far.</summary>
    public IReadOnlyList<string> Errors => _errors.Expected;

    public T Logic<T>() where T : QLogicBase =>
        Current(() => QGameRuntime.Instance.GetLogic<T>()) ?? throw new GameFailedException($"{typeof(T).Name} is not among the features.");

    /// <summary>What the record's file says at this moment: what the next start would find.</summary>
    public JsonObject Saved() => JsonNode.Parse(File.ReadAllText(RecordPath))!.AsObject();

    /// <summary>A number of that file, like "_coins".</summary>
    public long Saved(string field) => long.Parse((string)Saved()[field]!, CultureInfo.InvariantCulture);

    /// <summary>From now on, errors that contain this text don't fail the test; <see cref="Errors"/> lists them.</summary>
    public void ExpectError(string part) => _errors.Expect(part);

    T Current<T>(Func<T> get)
    {
        _ = World;
        return get();
    }

    // ---- Events

    public TestGame Send(QGameEvent sent)
    {
        Current(() => QEventManager.Instance).Send(sent);
        _errors.ThrowIfAny();
        return this;
    }

    /// <summary>A list that grows by a value for each such event until this run ends. Events are pooled, so they can't be kept.</summary>
    public List<TValue> Hear<TEvent, TValue>(Func<TEvent, TValue> value) where TEvent : QGameEvent
    {
        var heard = new List<TValue>();
        Current(() => QEventManager.Instance).Listen<TEvent>(sent => heard.Add(value(sent)));
        return heard;
    }

    /// <summary>The same with the times at which the events came.</summary>
    public List<DateTime> Hear<TEvent>() where TEvent : QGameEvent => Hear((TEvent _) => Clock.UtcNow);

    // ---- Ending and starting

    /// <summary>Quits as a player does, and starts again on the same folder.</summary>
    public TestGame Restart(TimeSpan away = default) => Quit().Start(away);

    public TestGame Quit()
    {
        World.Quit();
        return Kill();
    }

    /// <summary>Ends as in a crash: nothing more is written.</summary>
    public TestGame Kill()
    {
        Close();
        _errors.ThrowIfAny();
        return this;
    }

    /// <summary>Starts a game that has ended.</summary>
    public TestGame Start(TimeSpan away = default)
    {
        if (_world is not null) throw new InvalidOperationException("The game runs already.");
        Clock.Pass(away.TotalSeconds + 1);
        Start(isFirst: false);
        return this;
    }

    public void Dispose()
    {
        if (_world is not null) World.Quit();
        CleanUp();
        _errors.ThrowIfAny();
    }

    void Start(bool isFirst)
    {
        World world = CreateWorld();
        _options.Services?.Invoke(world);
        bool isLoginOver = false;
        QEventManager.Instance.Listen<UserDataStableFromServer>(_ => isLoginOver = true);
        QEventManager.Instance.Listen<UserProfilesMergeConflict>(_ => isLoginOver = true);
        _options.Begin(world);
        if (!_options.WaitsForHome) return;

        Until(() => world.ActiveScene.Name == QMainSplashDialog.MainScene, StartSeconds);
        Until(() => QGameRuntime.Instance.GetLogic<QUserDataLogic>() is not null, StartSeconds);
        if (isFirst) PrepareRecord();
        Until(() => isLoginOver && Find<QMainDialog>() is not null && world.Kept.Find("Splash") is null, StartSeconds);
        Wait(1);
    }

    World CreateWorld()
    {
        var setup = new GameSetup(_options.Content, new DataFolder(Folder))
        {
            Clock = Clock,
            Seed = _options.Seed,
            Settings = _options.Settings,
            Platform = new Platform { Language = "en", Region = "US", Network = () => IsOnline },
            Tables = new QTableManager(),
        };
        new Preferences(setup.Data.PathOf(GameSetup.PreferencesFile)).Set(DeviceKey, _options.Device);
        World world = _world = setup.CreateWorld();
        world.Provide<IScriptWords>(new GameScript());
        Func<string, string?> read = setup.Tables.ReadText;
        setup.Tables.ReadText = path => read(path) is { } text ? ChangeTable(path, text) : null;
        return world;
    }

    /// <param name="path">Like "Tables/0/game_config_0".</param>
    string ChangeTable(string path, string text)
    {
        string name = path[(path.LastIndexOf('/') + 1)..path.LastIndexOf('_')];
        if (name == Tables.GetPopDialog().File && !_options.PopUps) return "[]";
        if (!_options.Tables.TryGetValue(name, out Action<JsonArray>? change)) return text;
        var lenient = new JsonDocumentOptions { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip };
        JsonArray rows = JsonNode.Parse(text, documentOptions: lenient)!.AsArray();
        change(rows);
        return rows.ToJsonString();
    }

    /// <summary>The logics don't listen yet, so the changes don't count as play: to a server the device is still a new one.</summary>
    void PrepareRecord()
    {
        QUserData record = Record;
        if (!_options.Lessons) record.DebugSetAllFTEData();
        if (!_options.Stories) record.DebugSetAllStoryPassed();
        if (_options.Level is { } level)
        {
            record.SetFinishedLevel(level - 1);
            record.SetLevel(level);
            record.shownFeatureLevel = level;
        }
        _options.Record?.Invoke(record);
        Logic<QUserDataLogic>().SaveToLocal();
    }

    void Close()
    {
        _world?.Close();
        _world = null;
        RuleLog.OnError = null;
    }

    void CleanUp()
    {
        Close();
        _errors.Dispose();
        if (_options.Folder is null) Directory.Delete(Folder, recursive: true);
    }
}
