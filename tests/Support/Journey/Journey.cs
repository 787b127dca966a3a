using System.Globalization;
using GameEvents;
using QMatch3;
using static FernWick.Game.QUserData;

namespace FernWick.Support;

/// <summary>
/// A player who is a program: plays level after level of the whole game, without a window and as fast as the machine allows, and
/// furnishes the home between them. Whatever goes wrong on the way is kept in <see cref="Faults"/>; a game that doesn't go on ends it.
/// What it does on each screen, and its errands beside the levels, stand in the other files.
/// </summary>
public sealed partial class Journey : IDisposable
{
    // In seconds of game time
    const double Look = 0.2;                // between two looks at a screen that asks for nothing
    const double RestSeconds = 3;           // of quiet, after which the home has nothing more to offer
    const double Patience = 180;            // without any change, after which the game is stuck
    const double LongestLevel = 7200;       // for all tries of one level

    /// <summary>How often it closes the window in the middle of things, as a share of all that it does.</summary>
    const double Quits = 0.001;

    /// <summary>How often the game dies instead, and how often it does so after a press of an errand.</summary>
    const double Kills = 0.0005, ErrandKills = 0.03;

    /// <summary>How often it presses the back key, wherever it is.</summary>
    const double Backs = 0.005;

    /// <summary>How long it stays away when the energy is out.</summary>
    static readonly TimeSpan Pause = TimeSpan.FromHours(4);

    readonly ContentFiles _content;
    readonly GameSettings _settings;
    readonly string _folder;
    readonly Random _random;
    readonly SetClock _clock = new() { UtcNow = ScriptTime.UsualDate };
    readonly Ledger _ledger = new();
    readonly bool _isCareful;
    readonly List<string> _faults = [];
    readonly Lock _faultLock = new();
    readonly GameLog _log;
    readonly HashSet<string> _dialogs = [];

    World _world = null!;
    Finger _finger = null!;
    bool _isLoggedIn;
    double _played;
    (QGameDialogBase? Top, int Moves, long Money, string Place) _seen;
    double _seenSince, _restsSince;

    /// <param name="folder">Where the player's record is; an empty one begins a new game.</param>
    /// <param name="isCareful">Thinks before each move, presses no wrong key, and the game never dies.</param>
    public Journey(ContentFiles content, string folder, int seed, GameSettings? settings = null, bool isCareful = false)
    {
        _isCareful = isCareful;
        _content = content;
        _folder = folder;
        _random = new Random(seed);
        _settings = settings ?? new GameSettings();
        _log = new GameLog(OnLogged);
        Start();
        _ledger.Enter(ItemType.COIN, QGameRuntime.Instance.GameConfig.InitCoin);
        _ledger.Enter(ItemType.GEM, QGameRuntime.Instance.GameConfig.InitGem);
    }

    /// <summary>Errors of the log and accounts that don't agree, with the level in which they came up.</summary>
    public IReadOnlyList<string> Faults
    {
        get { lock (_faultLock) return [.. _faults]; }
    }

    /// <summary>The dialogs that it has met.</summary>
    public IEnumerable<string> Dialogs => _dialogs.Order(StringComparer.Ordinal);

    public Ledger Ledger => _ledger;
    public Hardships Hardships { get; } = new();
    public DateTime Now => _clock.UtcNow;

    /// <summary>All that is on the screen, as text.</summary>
    public string Screen => TreeText.Of(_world);

    public static QUserData Record => QGameRuntime.Instance.userData;
    static QUIManager Ui => QUIManager.Instance;

    public void Dispose()
    {
        _log.Dispose();
        End();
    }

    void OnLogged(string text, string stack, LogKind kind)
    {
        if (kind is LogKind.Error or LogKind.Exception || text.StartsWith("There is no picture", StringComparison.Ordinal))
            Note(kind == LogKind.Exception ? stack : text);
    }

    void Note(string fault)
    {
        lock (_faultLock) _faults.Add($"level {_level}: {fault}");
    }

    // ---- the game as a program

    void Start()
    {
        var setup = new GameSetup(_content, new DataFolder(_folder))
        {
            Clock = _clock,
            Seed = _random.Next(),
            Settings = _settings,
            Platform = new Platform { Language = "en", Region = "US" },
            Tables = new QTableManager(),
        };
        _world = setup.CreateWorld();
        _finger = new Finger(_world, Step, _random);
        _isLoggedIn = false;
        FernWickGame.Begin(_world);
        _ledger.Listen(QEventManager.Instance);
        Hardships.Listen(QEventManager.Instance);
        QEventManager.Instance.Listen<LoginFinished>(_ => _isLoggedIn = true);
        QEventManager.Instance.Listen<HomeSelectFurnitureGroup>(e => _wanted = e.view.Data);
        Require(WaitFor(() => _isLoggedIn && Ui.FindDialogByName("Main_Dialog") is not null), "the home doesn't open");
        (_seen, _seenSince, _restsSince) = (default, _world.Time.Total, _world.Time.Total);
    }

    /// <returns>What the player owns in the end; quitting pays a level whose bonus still runs.</returns>
    string End(bool quits = true)
    {
        World.Current = _world;
        if (quits) _world.Quit();
        string belongings = Belongings();
        _world.Close();
        RuleLog.OnError = null;
        return belongings;
    }

    /// <summary>Leaves the game and comes back later: nothing may be lost.</summary>
    public void Restart(TimeSpan away) => StartAgain(End(), away);

    /// <summary>Ends the game as a crash does, between two frames: nothing may be lost then either.</summary>
    void Kill() => StartAgain(End(quits: false), TimeSpan.FromMinutes(1));

    void StartAgain(string before, TimeSpan away)
    {
        _clock.Pass(away.TotalSeconds);
        Start();
        string now = Belongings();
        if (now != before) Note($"After a new start the player has\n  {now}\ninstead of\n  {before}");
    }

    static string Belongings()
    {
        QUserData record = Record;
        var furniture = Ledger.GroupsOf(record).Where(group => group.decorated).Select(group => $"{group.id}:{group.selectShowId}");
        var boosters =
            QTableManager.Instance.GetBooster().entries.Select(booster => $"{booster.Id}:{record.m3UserData.GetBoosterCount(booster.Id)}");
        return $"level {record.GetLevel()}, {record.GetCoins()} coins, {record.GetGems() + record.GetGemsDelay()} gems, "
            + $"{record.GetTickets()} tickets, "
            + $"beauty {record.ownedHouses.beautyValue}, {string.Join(' ', boosters)}, {string.Join(' ', furniture)}";
    }

    bool WaitFor(Func<bool> condition, double seconds = Patience)
    {
        for (double end = _world.Time.Total + seconds; _world.Time.Total < end && !condition();) Step();
        return condition();
    }

    /// <summary>Frames are as uneven as on a real machine.</summary>
    void Step()
    {
        double seconds = 1.0 / _random.Next(20, 60);
        _played += seconds;
        _world.WaitForBackgroundWork();
        _world.Step(seconds);
    }

    void Pass(double seconds)
    {
        for (double end = _world.Time.Total + seconds; _world.Time.Total < end;) Step();
    }

    // ---- the player

    /// <summary>Plays the next level until it is won, or the last one again, and spends at home what it has brought.</summary>
    public JourneyLevel PlayLevel()
    {
        World.Current = _world;
        _log.Enter();
        (_level, _tries, _moves) = (Record.GetLevel(), 0, 0);
        double begin = _played;
        int wins = _ledger.Wins;
        for (Settle(); _ledger.Wins == wins; Settle())
        {
            GoPlaying((QMainDialog)Ui.GetTop()!);
            Require(_played - begin < LongestLevel, "the level is never won");
        }
        QUserData record = Record;
        if (record.GetLevel() < _level || record.GetFinishedLevel() < _level)
            Note($"The level was won, but the record says {record.GetLevel()}, won {record.GetFinishedLevel()}");
        int furniture = Ledger.GroupsOf(record).Count(group => group.decorated);
        return new(_level, _tries, _moves, furniture, record.ownedHouses.beautyValue, _played - begin);
    }

    /// <summary>Does what the screens ask for until the home has nothing more to offer, and compares the accounts.</summary>
    public void Settle()
    {
        World.Current = _world;
        _seenSince = _restsSince = _world.Time.Total;
        for (double end = _played + LongestLevel; _world.Time.Total - _restsSince <= RestSeconds;)
        {
            ActOnce();
            Require(_played < end, "the way home never ends");
        }
        CheckAccounts();
    }

    /// <summary>Does one thing that the screen asks for, or waits.</summary>
    void ActOnce()
    {
        if (Slips(Quits) || _world.Get<Platform>().IsQuitting) Restart(TimeSpan.FromMinutes(1));
        else if (Slips(Kills)) Kill();
        if (Slips(Backs)) _finger.PressBack();
        QGameDialogBase? top = Ui.GetTop();
        if (top is not null) _dialogs.Add(top.dialogName);
        bool acted = React(top);
        if (!acted) Pass(Look);
        var seen = (Ui.GetTop(), QEraseManager.Instance.eraseController?.eraseRuntime.moveUsed ?? 0,
            Record.GetCoins() + Record.GetGems(), Place());
        if (seen != _seen) (_seen, _seenSince) = (seen, _world.Time.Total);
        double now = _world.Time.Total;
        Require(now - _seenSince < Patience, "nothing goes on");
        bool rests = !acted && Ui.GetTop() is QMainDialog home && !home.uiBackgroundPanelAll.ActiveSelf;
        if (!rests) _restsSince = now;
    }

    static string Place() =>
        $"{Record.ownedHouses.currentHouse?.currentRoom?.id} {QEraseManager.Instance.eraseController?.eraseRuntime.UUID}";

    void CheckAccounts()
    {
        CheckCounter("coinAmount", Record.GetCoins());
        CheckCounter("gemAmount", Record.GetGems());
        CheckCounter("energyCurValue", Energy.curValue);
        string fault = _ledger.Compare(Record);
        if (fault == "") return;
        Note(fault);
        _ledger.Accept(Record);
    }

    void CheckCounter(string name, long value)
    {
        string shown = Ui.GetTop()!.Node.FindDeep(name)!.Get<Label>()!.Text;
        if (shown != value.ToLocalizedString()) Note($"{name} shows {shown} instead of {value}");
    }

    void Require(bool holds, string fault)
    {
        if (holds) return;
        string stack = QUIManager.Instance.DumpUIStack().Trim().Replace("\n", " over ");
        throw new InvalidOperationException(string.Create(CultureInfo.InvariantCulture,
            $"Level {_level}, try {_tries}, after {_moves} moves: {fault}. Dialogs: {stack}. {string.Join('\n', Faults)}"));
    }
}
