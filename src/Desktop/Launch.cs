using FernWick.Engine;
using FernWick.Game;
using FernWick.Tools;

namespace FernWick.Desktop;

/// <summary>Makes the world with all that the machine offers, opens the window and starts the game in it.</summary>
static class Launch
{
    const string Name = "FernWick";
    const int Failed = 1, Refused = 2;

    public static int Refuse(string fault)
    {
        Console.Error.WriteLine(fault);
        Console.Error.WriteLine(Options.List());
        return Refused;
    }

    public static int Run(Options options)
    {
        if (options.Script is not null && !File.Exists(options.Script)) return Refuse($"There is no script '{options.Script}'.");

        try
        {
            // What is only shown must not touch the player's own record.
            string? data = options.Data ?? (options.Show is null ? null : Directory.CreateTempSubdirectory(Name).FullName);
            DataFolder folder = data is null ? DataFolder.OfUser(Name) : new DataFolder(data);
            using var claim = folder.Claim();
            return Run(options, folder);
        }
        catch (Exception e) when (e is DataFolderException or NoDisplayException or DirectoryNotFoundException)
        {
            Console.Error.WriteLine(e.Message);
            bool isWatched = options is { NoWindow: false, Script: null, Shot: null };
            if (isWatched) GameWindow.ShowFault(Name, e.Message);
            return Failed;
        }
    }

    static int Run(Options options, DataFolder folder)
    {
        using var log = new LogOutput(folder);
        World world = MakeWorld(options, folder);
        GameWindow? window = options.NoWindow
            ? null
            : new GameWindow(world, new WindowOptions { Title = Name, Icon = "Pictures/icon_256", Size = options.Size, Speed = options.Speed });
        using (window)
        {
            ScriptPlayer? script = MakeScript(options, world, window);
            if (options.Show is not null) Showcase.Begin(world, options.Show);
            else if (options.Level is not null) LevelShortcut.Begin(world, options.Level);
            else FernWickGame.Begin(world);
            if (window is not null) window.Describing += text => text.Append("Dialogs from the top:\n").Append(QUIManager.Instance.DumpUIStack());
            if (window is not null) window.Run();
            else RunWithoutWindow(options, world, script);
            return Judge(script, log);
        }
    }

    static World MakeWorld(Options options, DataFolder folder)
    {
        DateTime now = DateTime.UtcNow;
        var world = new World(new SystemClock { Shift = (options.Time ?? now) - now });
        var files = new ContentFiles(ContentFiles.FindRoot());
        world.Provide(files);
        world.Provide(folder);
        world.Provide(GameSettings.Read(folder.Root));
        world.Provide(new Preferences(folder.PathOf("preferences.json")));
        world.Provide(new Platform { Browser = options.NoWindow ? null : Platform.OpenInBrowser });
        if (options.Seed is { } seed) world.Provide(new Random(seed));
        world.Provide<IScriptWords>(new GameScript());
        ContentWatcher.Begin(world, files);
        if (!options.Silent && !options.NoWindow) SoundDevice.Open(world);
        world.Get<Pointer>();
        return world;
    }

    /// <summary>A picture at a certain time is a short script, too.</summary>
    static ScriptPlayer? MakeScript(Options options, World world, GameWindow? window)
    {
        string text = options.Script is null ? "" : File.ReadAllText(options.Script);
        if (options.Shot is not null) text += FormattableString.Invariant($"\nwait {options.ShotSeconds}\nshot {options.Shot}\nquit");
        if (text.Length == 0) return null;

        Action<string, Action>? takePicture = window is null ? null : (file, done) => window.TakePicture(file, done);
        var script = new ScriptPlayer(world, options.Script ?? "--shot", text) { TakePicture = takePicture };
        world.Stepped += _ => EndAfterFault();
        return script;

        void EndAfterFault()
        {
            if (script.Fault is null || takePicture is null) return;
            string picture = Path.Combine(Path.GetTempPath(), Path.GetFileNameWithoutExtension(options.Script) + "-failed.png");
            takePicture(picture, () =>
            {
                Log.Info($"How it looked then: {picture}");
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

    /// <summary>A script has failed when a step couldn't be done, and also when anything threw meanwhile.</summary>
    static int Judge(ScriptPlayer? script, LogOutput log)
    {
        if (script is null) return 0;
        if (script.Fault is not null) Console.Error.WriteLine(script.Fault);
        else if (log.Exceptions > 0) Console.Error.WriteLine($"The script went through, but {log.Exceptions} exceptions were logged.");
        else if (!script.IsOver) Console.Error.WriteLine("The program ended before the script.");
        else return 0;
        return Failed;
    }
}
