using System.Globalization;
using FernWick.Engine;
using FernWick.Game;
using GameEvents;
using QMatch3;

namespace FernWick.Bench;

/// <summary>
/// Nobody gets stuck in the tutorial: newcomers play from an empty folder through the first levels, and are disturbed in every way,
/// most of all while a lesson shows. The newcomer of seed 0 is left in peace.
/// </summary>
sealed class LessonTrial : IDisposable
{
    const int LastLevel = 10;

    // Seconds of the game.
    const double Look = 0.25, LongestStep = 30, LongestLock = 3, LongestLevel = 1800;

    /// <summary>How often something happens, as a share of all looks at the screen.</summary>
    const double MishapsInLessons = 0.15, MishapsElsewhere = 0.004;

    static readonly (string Name, Action<LessonTrial> Happen)[] Mishaps =
    [
        ("monkey", trial => trial._game.Run($"monkey {trial._random.Next(1, 25)}")),
        ("escape", trial => trial._game.Run("key Escape")),
        ("restart", trial => trial._game.Restart()),
        ("kill", trial => trial._game.Kill().Start()),
        ("next day", trial => trial._game.PassDays(1)),
        ("resize", trial => trial._game.World.Root.Size = new(trial._random.Next(1440, 2521), 1080)),
        ("quit question", trial => trial._game.Send(GameAskForQuit.Create())),
        ("merge question", _ => AskWhichRecord()),
        ("last move", _ => LeaveOneMove()),
        ("no coins", trial => trial._game.Record.SetCoins(0)),
        ("no energy", trial => trial._game.Record.energyData.DecreaseEnergy((int)trial._game.Record.energyData.curValue)),
    ];

    /// <summary>The piece that each of these steps says its swap will make.</summary>
    static readonly Dictionary<string, QElementName> Promises = new()
    {
        ["level_2_1"] = QElementName.LINE_V,
        ["level_3_1"] = QElementName.BOMB,
        ["level_5_1"] = QElementName.SQUARE_ERASE,
        ["level_7_1"] = QElementName.COLOR_ERASE,
    };

    readonly TestGame _game;
    readonly Random _random;
    readonly Pupil _pupil;
    readonly bool _isDisturbed;
    readonly RecordedAnalytics _analytics = new();
    readonly List<string> _diary = [];
    readonly Dictionary<string, double> _since = [];
    bool _isBoardLocked;
    int _mishaps;
    double _seconds;

    LessonTrial(int seed)
    {
        _random = new Random(seed);
        _isDisturbed = seed != 0;
        _game = new TestGame(TestOptions.Everything with { Seed = seed, Services = Watch });
        _pupil = new Pupil(_game, _random, patienceSeconds: seed % 2 == 0 ? 3 : 0);
    }

    public static int Run(string[] args)
    {
        int count = args.Length > 0 ? int.Parse(args[0], CultureInfo.InvariantCulture) : 50,
            first = args.Length > 1 ? int.Parse(args[1], CultureInfo.InvariantCulture) : 0;
        int faults = 0, mishaps = 0;
        var threads = new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) };
        Parallel.For(first, first + count, threads, seed =>
        {
            using var trial = new LessonTrial(seed);
            if (!trial.Passes(seed)) Interlocked.Increment(ref faults);
            Interlocked.Add(ref mishaps, trial._mishaps);
        });
        Console.WriteLine($"{count} newcomers, {mishaps} mishaps: {faults} faults");
        return faults == 0 ? 0 : 1;
    }

    public void Dispose() => _game.Dispose();

    void Watch(World world)
    {
        _analytics.Provide(world);
        _isBoardLocked = false;
        QEventManager events = QEventManager.Instance;
        events.Listen<EraseSetActionAllowed>(e => _isBoardLocked = e.mask != (uint)QEraseActionType.ALL);
        events.Listen<FteStart>(e => _diary.Add($"{_seconds:0.0} step of {e.fteId}"));
        events.Listen<FteEnd>(e => _diary.Add($"{_seconds:0.0} passed {e.fteId}"));
        events.Listen<IntroTrigger>(e => { if (e.trigger == QIntroManager.Trigger.StepFinished) CheckPromise(e.info ?? ""); });
        events.Listen<NewFeatureShown>(e => _diary.Add($"{_seconds:0.0} announced {e.entry.Id}"));
        events.Listen<QUIEvents.DialogPush>(e => _diary.Add($"{_seconds:0.0}   {e.dialogName}"));
    }

    bool Passes(int seed)
    {
        string file = Path.Combine(Path.GetTempPath(), $"lessons-{seed}.txt");
        try
        {
            while (_game.Record.GetLevel() <= LastLevel) TakeLook();
            int lessons = _diary.Count(line => line.Contains("passed"));
            Console.WriteLine($"{seed,4}: {lessons} lessons passed in {_seconds / 60:0} minutes, with {_mishaps} mishaps");
            if (!_isDisturbed) Console.WriteLine($"      Reported: {string.Join(' ', _analytics.Names.Distinct())}");
            return true;
        }
        catch (GameFailedException e)
        {
            File.WriteAllLines(file, [.. _diary, e.ToString()]);
            Console.WriteLine($"{seed,4}: {e.Message}\n      How it came about: {file}");
            return false;
        }
    }

    void TakeLook()
    {
        bool isInLesson = QGameRuntime.Instance.IsIntroRunning();
        if (_isDisturbed && _random.NextDouble() < (isInLesson ? MishapsInLessons : MishapsElsewhere)) Disturb();
        else if (_random.Next(2) == 0) _pupil.Act();
        _game.Wait(Look);
        _seconds += Look;
        CheckThatItGoesOn();
    }

    void Disturb()
    {
        (string name, Action<LessonTrial> happen) = Mishaps[_random.Next(Mishaps.Length)];
        _diary.Add($"{_seconds:0.0} {name.ToUpperInvariant()}");
        _mishaps++;
        happen(this);
    }

    static void AskWhichRecord()
    {
        QAccountManager account = QAccountManager.Instance;
        if (!account.IsDataUnstable) account.DealMergeCheckResult(QUserVersionMap.RecordMergeResult.Conflict);
    }

    static void LeaveOneMove()
    {
        if (QEraseManager.Instance.eraseController?.eraseRuntime is { moveLeft: > 1 } run) run.AddMove(1 - run.moveLeft);
    }

    /// <summary>Whatever boosters the newcomer has taken along: the swap has made what the lesson said.</summary>
    static void CheckPromise(string step)
    {
        if (!Promises.TryGetValue(step, out QElementName piece) || QEraseManager.Instance.eraseController is not { } level) return;
        if (level.eraseMap.CountElementOfName(piece, QElementLayer.OBJECT) == 0)
            Log.Error($"The step {step} has made no {piece}.");
    }

    void CheckThatItGoesOn()
    {
        QGameRuntime runtime = QGameRuntime.Instance;
        bool isInLesson = runtime.IsIntroRunning();
        (string What, bool Holds, double Longest)[] states =
        [
            ($"level {_game.Record.GetLevel()} isn't won", true, LongestLevel),
            ($"the step {runtime.GetIntroRunningStepName()} doesn't end", isInLesson, LongestStep),
            ("a lesson runs unseen", isInLesson && !runtime.IsIntroMaskActive(), LongestLock),
            ("the mask is left behind", !isInLesson && _game.Ui.Node.GetBelow<QIntroDialog>() is not null, LongestLock),
            ("the board stays locked", !isInLesson && _isBoardLocked, LongestLock),
            ("the back key stays dead", !isInLesson && QIntroManager.Instance.IsIntroRunning, LongestLock),
            ("a lesson covers the merge question", isInLesson && QAccountManager.Instance.IsDataUnstable, LongestLock),
        ];
        foreach (string over in _since.Keys.Except(states.Where(state => state.Holds).Select(state => state.What)).ToArray())
            _since.Remove(over);
        foreach ((string what, _, double longest) in states.Where(state => state.Holds))
            if (!_since.TryAdd(what, _seconds) && _seconds - _since[what] > longest)
                throw new GameFailedException($"For {longest} s {what}. Dialogs from the top:\n{_game.Ui.DumpUIStack()}");
    }
}
