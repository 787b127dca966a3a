/*
 * Turns its two phrases into input lines that are made lazily, so each is chosen from the screen
 * as it stands when the next one is asked for. The random run draws from the world's Random, while
 * the way home has its own with a fixed seed. Both look for buttons through a Finger that is used
 * only to find spots, and clicks are given as coordinates.
 */
using System.Globalization;

namespace FernWick.Tools;

/// <summary>
/// Lets scripts say "monkey 300": that many random clicks, drags and keys, the same ones for the same --seed; and "go home", which gets
/// back to the room from wherever that has led.
/// </summary>
public sealed class MonkeyScript : IScriptWords
{
    const string Word = "monkey ";
    const int Patience = 300, RestLooks = 8;
    static readonly Vector2 Cell = new(0, 100);

    static readonly string[] Keys = ["Escape", "Escape", "Enter", "Tab", "Space", "Left", "Right", "Up", "Down"];

    public IEnumerable<string>? Read(string line)
    {
        if (line == "go home") return GoHome();
        // NumberStyles.None takes digits alone, so "monkey -5" gives null, as does a number too
        // large for an int.
        return line.StartsWith(Word, StringComparison.Ordinal)
            && int.TryParse(line.AsSpan(Word.Length), NumberStyles.None, CultureInfo.InvariantCulture, out int times) ? Play(times) : null;
    }

    static IEnumerable<string> Play(int times)
    {
        World world = World.Current;
        var random = world.Get<Random>();
        for (int i = 0; i < times; i++)
        {
            foreach (string input in Anything(world, random)) yield return input;
            if (random.Next(3) == 0) yield return FormattableString.Invariant($"wait {random.NextSingle() * 0.8f:0.##}");
        }
    }

    static string[] Anything(World world, Random random)
    {
        // Confirming the quit dialog would end the program.
        if (QUIManager.Instance.GetTop() is QMainAndroidQuitDialog) return ["key Escape"];
        // Drawn before the case is chosen, even if a key is pressed instead; moving it would
        // change the run that a seed gives.
        Vector2 place = Somewhere(world, random);
        switch (random.Next(10))
        {
            case 0: return [$"key {Keys[random.Next(Keys.Length)]}"];
            case 1: return [$"drag {Text(place)} {Text(Somewhere(world, random))}"];
            case 2: return [$"click {Text(place)}"];
            // When the end of the drag would lie off the screen, these two cases fall to the
            // default, a click on a button.
            case 3 or 4 when world.Root.WorldRect.Contains(place + Cell): return [$"drag {Text(place)} {Text(place + Cell)}"];
            default:
                string click = $"click {Text(AnyButton(world, random) ?? place)}";
                return random.Next(3) == 0 ? [click, click] : [click];
        }
    }

    static Vector2 Somewhere(World world, Random random) => new Vector2(random.NextSingle(), random.NextSingle()) * world.Root.Size;

    static Vector2? AnyButton(World world, Random random)
    {
        var finger = new Finger(world, static () => { });
        var buttons = new List<Button>();
        world.Root.GetAllBelow(buttons);
        // FindSpot gives null for a button that is hidden or covered, and OfType drops those, so
        // only reachable ones are drawn from.
        Vector2[] spots = [.. buttons.Select(button => finger.FindSpot(button.Node)).OfType<Vector2>()];
        return spots.Length == 0 ? null : spots[random.Next(spots.Length)];
    }

    static string Text(Vector2 place) => FormattableString.Invariant($"{place.X:0.#} {place.Y:0.#}");

    static IEnumerable<string> GoHome()
    {
        var random = new Random(1);
        // Ends after 8 looks at home in a row, 0.25 s apart; one look elsewhere sets the count
        // back to 0, since something may still open over the home.
        for (int quiet = 0, tries = 0; quiet < RestLooks; tries++)
        {
            QGameDialogBase? top = QUIManager.Instance.GetTop();
            // Comes once, after 300 tries, and names the dialog that is still on top.
            if (tries == Patience) yield return $"expect no {top?.GetType().Name ?? "World"}";
            quiet = IsHome(top) ? quiet + 1 : 0;
            if (quiet == 0) yield return NextStep(top, tries, random);
            yield return "wait 0.25";
        }
    }

    /// <summary>
    /// The main dialog on top isn't enough: its background panel must be inactive, no decoration
    /// panel open and no lesson running.
    /// </summary>
    static bool IsHome(QGameDialogBase? top) => top is QMainDialog { uiBackgroundPanelAll.ActiveSelf: false } home
        && home.uiDecorationParent.GetBelow<QDecorationPanelBase>() is null && !QIntroManager.Instance.IsIntroRunning;

    /// <summary>The back key, and every third time any button: a lesson or a question may want one.</summary>
    static string NextStep(QGameDialogBase? top, int tries, Random random) => top switch
    {
        QM3GameSettingsDialog { isPushed: true } => ClickOn(top, "home"),
        QM3EndGameDialog { isPushed: true } => ClickOn(top, "end"),
        not QMainAndroidQuitDialog when tries % 3 == 2 && AnyButton(World.Current, random) is { } spot => $"click {Text(spot)}",
        _ => "key Escape",
    };

    /// <summary>Clicks the place, for a click on the name fails when the level ends before it.</summary>
    static string ClickOn(QGameDialogBase dialog, string button) =>
        new Finger(World.Current, static () => { }).FindSpot(dialog.Node.FindDeep(button)) is { } spot ? $"click {Text(spot)}" : "wait 0.1";
}
