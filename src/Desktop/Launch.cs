using System.Diagnostics;
using System.Runtime.InteropServices;
using FernWick.Engine;
using FernWick.Game;
using FernWick.Tools;
using QMatch3Editor;

namespace FernWick.Desktop;

/// <summary>Makes the world with all that the machine offers, opens the window and starts the game in it.</summary>
static class Launch
{
    public const int Failed = 1, Refused = 2;

    const string Name = "FernWick", EditorName = "FernWick Editor";

    public static int Refuse(string fault)
    {
        Console.Error.WriteLine(fault);
        Console.Error.WriteLine(Options.List());
        return Refused;
    }

    public static int Run(Options options)
    {
        if (options.Script is not null && !File.Exists(options.Script)) return Refuse($"There is no script '{options.Script}'.");
        if (options is { Shot: not null, NoWindow: true }) return Refuse("--shot needs the window that --no-window leaves out.");

        try
        {
            int code = Run(options, ChooseFolder(options), out string[]? restart);
            return code == 0 && restart is not null ? StartAgain(restart) : code;
        }
        catch (Exception e) when (e is DataFolderException or NoDisplayException or DirectoryNotFoundException)
        {
            // There is no log in a folder that can't be written, so the console gets the system's reason.
            if (e is DataFolderException { InnerException: { } reason }) Console.Error.WriteLine(reason.Message);
            Tell(options, e.Message);
            return Failed;
        }
    }

    static DataFolder ChooseFolder(Options options)
    {
        if (options.Data is not null) return new DataFolder(options.Data);
        if (options.Show is not null) return new DataFolder(); // a preview must not touch the player's own record
        return DataFolder.OfUser(options.Editor is null ? Name : EditorName);
    }

    /// <summary>
    /// Shows a fault in a message box, because a player may have no console; but not in a script, where nobody would close the box.
    /// </summary>
    static void Tell(Options options, string fault)
    {
        Console.Error.WriteLine(fault);
        if (options is { NoWindow: false, Script: null, Shot: null }) GameWindow.ShowFault(Name, fault);
    }

    /// <param name="restart">When the script asks for a new start: the options with which that goes on.</param>
    static int Run(Options options, DataFolder folder, out string[]? restart)
    {
        using var claim = folder.Claim();
        using var log = new LogOutput(folder, options.Verbose);
        Log.Info($"{Name} {new Platform().Version}, {RuntimeInformation.RuntimeIdentifier}, {RuntimeInformation.OSDescription}");
        using var crashes = new CrashReport(log.FilePath, fault => Tell(options, fault));
        string steps = ReadSteps(options);
        DateTime? begin = options.Time ?? (options.Script is null ? null : ScriptTime.BeginOf(steps));
        SystemClock clock = begin is { } date ? SystemClock.From(date) : new SystemClock();
        ScriptPlayer? script = Play(options, MakeWorld(options, folder, clock), steps);
        restart = script?.Restart is (var away, var line)
            ? ["--data", folder.Root, "--time", $"{clock.UtcNow + away:O}", "--from", $"{line}"]
            : null;
        return Judge(script, log);
    }

    /// <summary>Restarts in a new process, because MonoGame can open only one window per process.</summary>
    static int StartAgain(string[] moreOptions)
    {
        string program = Environment.ProcessPath!;
        bool isHosted = Path.GetFileNameWithoutExtension(program) == "dotnet"; // then the game's library is the first argument
        using Process next = Process.Start(program, [.. Environment.GetCommandLineArgs().Skip(isHosted ? 0 : 1), .. moreOptions]);
        next.WaitForExit();
        return next.ExitCode;
    }

    /// <summary>A picture at a certain time is a short script, too. With --show the time counts from when the template stands.</summary>
    static string ReadSteps(Options options)
    {
        string steps = options.Script is null ? "" : File.ReadAllText(options.Script);
        if (options.Shot is null) return steps;
        return steps + FormattableString.Invariant($"\nuntil no {nameof(Showcase)}\nwait {options.ShotSeconds}\nshot {options.Shot}\nquit");
    }

    static World MakeWorld(Options options, DataFolder folder, IClock clock)
    {
        var setup = new GameSetup(QAssetBundleDesc.OpenContent(ContentFiles.FindRoot()), folder)
        {
            Clock = clock,
            Seed = options.Seed,
            Platform = new Platform
            {
                Browser = options.NoWindow ? null : Platform.OpenInBrowser,
                PicturesFolder = options is { Script: null, Show: null, Shot: null } ? UsersPictures() : null,
                LanguageOfRun = options.Language,
                IsDeveloper = options.Developer,
                IsEditor = options.Show is not null,
            },
        };
        World world = setup.CreateWorld();
        world.Provide<IScriptWords>(new GameScript());
        ContentWatcher.Begin(world, setup.Content);
        if (!options.Silent && !options.NoWindow) SoundDevice.Open(world);
        return world;
    }

    static string? UsersPictures() =>
        Environment.GetFolderPath(Environment.SpecialFolder.MyPictures,
            Environment.SpecialFolderOption.DoNotVerify) is { Length: > 0 } folder ? folder : null;

    static ScriptPlayer? Play(Options options, World world, string steps)
    {
        using var signals = new QuitSignals(world.Get<Platform>());
        GameWindow? window = options.NoWindow ? null : OpenWindow(options, world);
        ScriptPlayer? script = steps.Length == 0 ? null : MakeScript(options, steps, world, window);
        if (options.Editor is null) DeveloperPanels.Begin(world);
        if (options.Show is not null) Showcase.Begin(world, options.Show);
        else if (options.Editor is not null) LevelEditor.Begin(world, options.Editor);
        else if (options.Level is not null) LevelShortcut.Begin(world, options.Level);
        else FernWickGame.Begin(world);

        if (window is not null) window.Run();
        else RunWithoutWindow(options, world, script);
        world.Close();
        return script;
    }

    /// <summary>The window is one of the world's services, and closes with it.</summary>
    static GameWindow OpenWindow(Options options, World world)
    {
        string title = options.Editor is null ? Name : EditorName;
        var looks = new WindowOptions
        {
            Title = title,
            Icon = "Pictures/icon_256",
            Size = options.Size,
            Speed = options.Speed,
            PlaysByItself = options is not { Script: null, Shot: null },
        };
        var window = new GameWindow(world, looks);
        window.Describing += text => text.Append("Dialogs from the top:\n").Append(QUIManager.Instance.DumpUIStack());
        return window;
    }

    static ScriptPlayer MakeScript(Options options, string steps, World world, GameWindow? window)
    {
        Action<string, Action>? takePicture = window is null ? null : (file, done) => window.TakePicture(file, done);
        var script = new ScriptPlayer(world, options.Script ?? "--shot", steps)
        {
            TakePicture = takePicture,
            FirstLine = options.FirstLine,
        };
        world.Stepped += _ =>
        {
            if (script.Fault is not null && takePicture is not null) EndWithPicture();
        };
        return script;

        void EndWithPicture()
        {
            string picture = Path.Combine(Path.GetTempPath(), Path.GetFileNameWithoutExtension(options.Script) + "-failed.png");
            takePicture(picture, () =>
            {
                Console.Error.WriteLine($"How it looked then: {picture}");
                world.Get<Platform>().Quit();
            });
            takePicture = null;
        }
    }

    /// <summary>In real time, as requests and loading need theirs, or as fast as asked for.</summary>
    static void RunWithoutWindow(Options options, World world, ScriptPlayer? script)
    {
        const double frame = 1 / 60.0;
        while (!world.Get<Platform>().IsQuitting && script is not { IsOver: true })
        {
            world.Step(frame);
            Thread.Sleep(TimeSpan.FromSeconds(frame / Math.Max(options.Speed, 0.01f)));
        }
        world.Quit();
    }

    /// <summary>A script has failed when a step couldn't be done, and also when an error was logged meanwhile.</summary>
    static int Judge(ScriptPlayer? script, LogOutput log)
    {
        if (script is null) return 0;
        if (script.Fault is not null) Console.Error.WriteLine(script.Fault);
        else if (log.Errors > 0) Console.Error.WriteLine($"The script went through, but {log.Errors} errors were logged.");
        else if (!script.IsOver) Console.Error.WriteLine("The program ended before the script.");
        else return 0;
        return Failed;
    }
}
