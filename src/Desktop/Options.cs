/*
 * Reads the command line into an object whose properties tell Launch how to set up the world, or
 * whose Verb replaces playing. The table Known drives it all: Parse looks up each argument there
 * and calls the row's Set, while List and Help print the same rows. Read parses once to find the
 * script, and a second time if the script's first line brings options. The setters' converters
 * throw FormatException for bad values, which Parse turns into a fault for the user.
 */
using System.Globalization;
using FernWick.Engine;
using FernWick.Game;
using FernWick.Tools;

namespace FernWick.Desktop;

/// <summary>What the command line asks for.</summary>
sealed class Options
{
    /// <param name="Value">What the value is, in brackets when it may be left out; null for an option without one.</param>
    sealed record Option(string Name, string? Value, string Help, Action<Options, string> Set);

    /// <summary>A script that begins with such a line brings its own options.</summary>
    const string ScriptOptions = "# options:";

    /// <summary>A new option, or a verb that does something else than play, is a row here.</summary>
    static readonly Option[] Known =
    [
        new("--shot", "FILE", "save a picture of the window, then quit", (o, text) => o.Shot = text),
        new("--at", "SECONDS", "when to take the picture (2 if not told)", (o, text) => o.ShotSeconds = Number(text)),
        new("--show", "TEMPLATE", "open one template instead of the game, like Kit or Dialogs/Main_Shop_Dialog",
            (o, text) => o.Show = text),
        new("--level", "PAGE", "go straight into a level: its number, or a page alone, like 20_1, w3 or my.json",
            (o, text) => o.Level = text),
        new("--editor", "[PAGE]", "open the level editor, with a page like 12 or my.json", (o, text) => o.Editor = text),
        new("--script", "FILE", "play a list of inputs", (o, text) => o.Script = text),
        new("--from", "LINE", "begin the script at that line", (o, text) => o.FirstLine = Math.Max(1, (int)Number(text))),
        new("--data", "DIR", "keep the player's data there", (o, text) => o.Data = text),
        new("--seed", "N", "make chance repeat", (o, text) => o.Seed = int.Parse(text, CultureInfo.InvariantCulture)),
        new("--speed", "X", "let time pass so many times as fast", (o, text) => o.Speed = Number(text)),
        new("--time", "ISO", "begin at that local time, like 2026-12-24T18:00", (o, text) => o.Time = Date(text)),
        new("--language", "CODE", "speak that language this time, like DE or JP", (o, text) => o.Language = LanguageCode(text)),
        new("--size", "WxH", "open the window in that size", (o, text) => o.Size = Pair(text)),
        new("--silent", null, "play no sound", (o, _) => o.Silent = true),
        new("--no-window", null, "run without window and sound", (o, _) => o.NoWindow = true),
        new("--verbose", null, "print the whole log, not only its errors", (o, _) => o.Verbose = true),
        new("--developer", null, "show the developers' panels; the start asks who logs in", (o, _) => o.Developer = true),
        new("--bot", "PAGES", "let the bot play pages of content/Levels, like 1-60 or 20_1,w3",
            (o, text) => o.Verb = _ => BotCommand.Run(text, o.Runs, o.Seed ?? 1)),
        new("--runs", "N", "how often the bot plays each level (200 if not told)", (o, text) => o.Runs = (int)Number(text)),
        new("--check-content", null, "look for faults in all that the game loads",
            (o, _) => o.Verb = _ => ContentCheck.Run(ContentFiles.FindRoot())),
        new("--pack-content", "DIR", "write the bundles of tables, sounds and music there, with their list",
            (o, text) => o.Verb = _ => ContentPacker.Run(text, o.ContentVersion)),
        new("--content-version", "N", $"the version that is packed ({QOTAConfig.OTAVersion} if not told)",
            (o, text) => o.ContentVersion = (int)Number(text)),
        new("--help", null, "tell all this", (o, _) => o.Verb = _ => Help()),
    ];

    /// <summary>
    /// Launch makes steps of this and ShotSeconds and appends them to those of the script, if there
    /// is one; the last of them quits.
    /// </summary>
    public string? Shot { get; private set; }
    public float ShotSeconds { get; private set; } = 2;
    /// <summary>
    /// Takes precedence over Editor and Level when Launch begins. Without Data, it also makes
    /// Launch use a data folder apart from the player's.
    /// </summary>
    public string? Show { get; private set; }
    public string? Level { get; private set; }

    /// <summary>The page that the level editor begins with, empty for a new one; null to play the game.</summary>
    public string? Editor { get; private set; }
    public string? Script { get; private set; }
    /// <summary>
    /// Counts from 1; the setter lifts a 0 to 1.
    /// </summary>
    public int FirstLine { get; private set; } = 1;
    public string? Data { get; private set; }
    /// <summary>
    /// Null when none was given, which is not the same as 0: the bot then takes 1.
    /// </summary>
    public int? Seed { get; private set; }
    /// <summary>
    /// May be 0; when running without window, Launch reckons with at least 0.01, as it divides by
    /// it.
    /// </summary>
    public float Speed { get; private set; } = 1;
    /// <summary>
    /// In UTC, though it is typed as local time. If null, Launch looks for a beginning in the
    /// script, and then takes the system's clock.
    /// </summary>
    public DateTime? Time { get; private set; }
    public string? Language { get; private set; }
    public (int Width, int Height)? Size { get; private set; }
    public bool Silent { get; private set; }
    /// <summary>
    /// Also keeps the sound device closed and the browser out of reach. Launch refuses it together
    /// with Shot.
    /// </summary>
    public bool NoWindow { get; private set; }
    public bool Verbose { get; private set; }
    public bool Developer { get; private set; }
    /// <summary>
    /// The verb reads this only when it is called, so --runs may stand before or after --bot. The
    /// same goes for Seed and ContentVersion.
    /// </summary>
    public int Runs { get; private set; } = 200;
    public int ContentVersion { get; private set; } = QOTAConfig.OTAVersion;

    /// <summary>What to do instead of playing; gives the exit code.</summary>
    public Func<Options, int>? Verb { get; private set; }

    /// <summary>Null, and what is wrong, when the command line can't be obeyed.</summary>
    public static Options? Read(string[] arguments, out string fault)
    {
        // After a fault options is null, so no script is looked for and the fault of this first
        // pass is returned.
        Options? options = Parse(arguments, out fault);
        string? head = File.Exists(options?.Script) ? File.ReadLines(options.Script).FirstOrDefault() : null;
        if (head is null || !head.StartsWith(ScriptOptions, StringComparison.Ordinal)) return options;
        // The script's options go first, because a later option overwrites an earlier one: with "#
        // options: --speed 4" in the script, --speed 1 on the command line wins. The line is split
        // at spaces, so no value in it can contain one.
        return Parse([.. head[ScriptOptions.Length..].Split(' ', StringSplitOptions.RemoveEmptyEntries), .. arguments], out fault);
    }

    /// <summary>
    /// Stops at the first fault and returns null; otherwise fault is empty.
    /// </summary>
    static Options? Parse(string[] arguments, out string fault)
    {
        var options = new Options();
        fault = "";
        for (int i = 0; i < arguments.Length; i++)
        {
            string name = arguments[i];
            // Only two dashes mark an option, so "--seed -5" has a value.
            bool hasValue = i + 1 < arguments.Length && !arguments[i + 1].StartsWith("--", StringComparison.Ordinal);
            // A plain word after an option that takes no value isn't skipped. It comes up here in
            // the next round as an unknown option.
            if (Array.Find(Known, o => o.Name == name) is not { } option) fault = $"Unknown option '{name}'.";
            else if (option.Value is [not '[', ..] && !hasValue) fault = $"{name} needs a value: {option.Value}.";
            else
            {
                // Stepping i skips the value in the loop and lets the message below name it. An
                // option whose value is in brackets gets an empty text if there is none: --editor
                // alone sets Editor to "", not null.
                try { option.Set(options, option.Value is not null && hasValue ? arguments[++i] : ""); }
                catch (Exception e) when (e is FormatException or OverflowException)
                {
                    fault = $"{name} {arguments[i]}: expected {option.Value}.";
                }
            }
            if (fault.Length > 0) return null;
        }
        return options;
    }

    /// <summary>
    /// An option without a value would leave a space before the comma, hence the trimming.
    /// </summary>
    public static string List() => "Options: " + string.Join(", ", Known.Select(o => $"{o.Name} {o.Value}".TrimEnd()));

    static int Help()
    {
        Console.WriteLine("FernWick. Without options it plays the game.\n");
        foreach (Option option in Known) Console.WriteLine($"  {option.Name + " " + option.Value,-20} {option.Help}");
        return 0;
    }

    /// <summary>
    /// Refuses negative numbers, and NaN and infinity, which float.Parse lets through. Zero passes.
    /// Setters that need an integer cut off the fraction: "--runs 2.7" gives 2.
    /// </summary>
    static float Number(string text)
    {
        float number = float.Parse(text, NumberStyles.Float, CultureInfo.InvariantCulture);
        return number >= 0 && float.IsFinite(number) ? number : throw new FormatException();
    }

    /// <summary>
    /// A time without a zone counts as local and is converted: where clocks are an hour ahead of
    /// UTC, 18:00 becomes 17:00. A time that ends in Z or an offset keeps its own, as the one does
    /// that Launch passes on when it restarts.
    /// </summary>
    static DateTime Date(string text) =>
        DateTime.Parse(text, CultureInfo.InvariantCulture, DateTimeStyles.AssumeLocal | DateTimeStyles.AdjustToUniversal);

    /// <summary>
    /// Small letters will do: "de" becomes DE. A code that isn't in the list is a fault.
    /// </summary>
    static string LanguageCode(string text) =>
        QLocalizationManager.AllCodes.Contains(text.ToUpperInvariant()) ? text.ToUpperInvariant() : throw new FormatException();

    /// <summary>
    /// "1280x720" gives (1280, 720). Only digits are allowed around one small x, so signs, spaces
    /// and a capital X are faults.
    /// </summary>
    static (int, int) Pair(string text) => text.Split('x') is [var width, var height]
        ? (int.Parse(width, NumberStyles.None, CultureInfo.InvariantCulture),
            int.Parse(height, NumberStyles.None, CultureInfo.InvariantCulture))
        : throw new FormatException();
}
