using System.Collections;
using System.Diagnostics;
using System.Globalization;

namespace FernWick.Engine;

/// <summary>
/// Plays a list of inputs the way a player would give them, through pointer and keyboard. Each line is one step; empty lines and those
/// that begin with # count for nothing. Places are in world units: the window is 1080 high, and 0 0 is its lower left corner.
/// </summary>
public sealed class ScriptPlayer
{
    /// <summary>How long "until" waits at least, in real time: loading and requests don't speed up with the world's clock.</summary>
    const double PatienceSeconds = 60;

    /// <summary>
    /// How many frames "until" waits at least, and "click" for a target that is covered or moves. A busy machine has fewer in a second.
    /// </summary>
    const int PatienceFrames = 1800, ClickPatienceFrames = 900;

    /// <summary>What moves less in a frame is at rest.</summary>
    const float RestDistance = 1;

    /// <summary>A dialog stands still for a frame or two before it begins to open.</summary>
    const int FramesAtRest = 4;
    const float DragSeconds = 0.3f;

    static readonly string[] Steps =
    [
        "wait SECONDS", "until NAME", "until no NAME", "expect NAME", "expect no NAME", "expect NAME = TEXT", "click NAME", "click X Y",
        "drag X Y X Y", "key NAME", "type TEXT", "shot FILE", "tree FILE", "date ISO (as the first step)", "pass 3 hours", "restart",
        "restart after 2 days", "measure NAME", "quit",
    ];

    readonly World _world;
    readonly InputState _input;
    readonly string _name;
    readonly string[] _lines;
    readonly IEnumerator _play;
    int _line;

    /// <param name="name">What faults name it by.</param>
    public ScriptPlayer(World world, string name, string script)
    {
        (_world, _input, _name) = (world, world.Get<InputState>(), name);
        _lines = script.ReplaceLineEndings("\n").Split('\n');
        _play = Play();
        world.Stepped += Advance;
    }

    /// <summary>Saves a picture of the window as a file and calls back then. Without it, pictures are left out.</summary>
    public Action<string, Action>? TakePicture { get; init; }

    /// <summary>The line at which playing begins.</summary>
    public int FirstLine { get; init; } = 1;

    public bool IsOver { get; private set; }

    /// <summary>The step that couldn't be done, with file and line; null as long as all went well.</summary>
    public string? Fault { get; private set; }

    /// <summary>Set when the script has quit the program and wants it started again.</summary>
    public ScriptRestart? Restart { get; private set; }

    void Advance(float dt)
    {
        try { IsOver = !_play.MoveNext(); }
        catch (StepException e)
        {
            Fault = $"{_name}, line {_line}: {e.Message}";
            IsOver = true;
        }
        if (IsOver) _world.Stepped -= Advance;
    }

    /// <summary>Yields to let a frame pass.</summary>
    IEnumerator Play()
    {
        for (_line = FirstLine; _line <= _lines.Length; _line++)
        {
            string line = _lines[_line - 1].Trim();
            if (line.Length == 0 || line[0] == '#') continue;
            foreach (string plain in _world.Find<IScriptWords>()?.Read(line) ?? [line])
            {
                IEnumerator step = Do(plain);
                while (step.MoveNext()) yield return null;
            }
        }
    }

    IEnumerator Do(string line)
    {
        int blank = line.IndexOf(' ');
        (string verb, string rest) = blank < 0 ? (line, "") : (line[..blank], line[blank..].Trim());
        switch (verb)
        {
            case "wait" when Numbers(rest) is [var seconds]:
                // As much as tweens move on: after a long frame that is less than the time gone by.
                for (double time = 0; time < seconds; time += _world.Time.RealDelta) yield return null;
                break;
            case "until" when rest.Length > 0:
                long start = Stopwatch.GetTimestamp();
                for (int frames = 0; Missing(rest) is { } fault; frames++)
                {
                    if (frames > PatienceFrames && Stopwatch.GetElapsedTime(start).TotalSeconds > PatienceSeconds)
                        throw new StepException($"{fault}, even after {PatienceSeconds} s");
                    yield return null;
                }
                break;
            case "expect" when rest.Length > 0:
                if (Missing(rest) is { } missing) throw new StepException(missing);
                break;
            case "click" when rest.Length > 0:
                if (Numbers(rest) is [var x, var y])
                {
                    MoveTo(new(x, y));
                    yield return null;
                }
                else
                {
                    for (IEnumerator aim = AimAt(rest); aim.MoveNext();) yield return null;
                }
                _input.Press();
                yield return null;
                yield return null;
                _input.Release();
                yield return null;
                break;
            case "drag" when Numbers(rest) is [var fromX, var fromY, var toX, var toY]:
                MoveTo(new(fromX, fromY));
                yield return null;
                _input.Press();
                yield return null;
                for (float time = 0; time < DragSeconds; time += _world.Time.RealDelta)
                {
                    _input.Move(Vector2.Lerp(new(fromX, fromY), new(toX, toY), time / DragSeconds));
                    yield return null;
                }
                MoveTo(new(toX, toY));
                yield return null;
                _input.Release();
                yield return null;
                break;
            case "key" when Enum.TryParse(rest, ignoreCase: true, out Key key) && Enum.IsDefined(key):
                _input.KeyDown(key);
                yield return null;
                _input.KeyUp(key);
                yield return null;
                break;
            case "type" when rest.Length > 0:
                _input.Type(rest);
                yield return null;
                break;
            case "shot" when rest.Length > 0:
                bool isTaken = TakePicture is null;
                TakePicture?.Invoke(rest, () => isTaken = true);
                while (!isTaken) yield return null;
                break;
            case "tree" when rest.Length > 0:
                if (!WholeFile.WriteText(rest, TreeText.Of(_world))) throw new StepException($"'{rest}' can't be written");
                break;
            case "measure" when rest.Length > 0:
                for (IEnumerator meter = FrameMeter.Measure(_world, rest); meter.MoveNext();) yield return null;
                break;
            case "date" when ScriptTime.DateOf(_lines) is not null && ScriptTime.IndexOfFirstStep(_lines) == _line - 1:
                break; // read already, when the world was made
            case "pass" when ScriptTime.ParseSpan(rest) is { } span:
                _world.Clock.Pass(span.TotalSeconds);
                yield return null;
                break;
            case "restart" when ScriptTime.ParseAbsence(rest) is { } away:
                Restart = new ScriptRestart(away, _line + 1);
                Quit();
                break;
            case "quit" when rest.Length == 0:
                Quit();
                break;
            default:
                throw new StepException($"'{verb} {rest}' is no step. Steps: {string.Join(", ", Steps)}");
        }
    }

    /// <summary>Follows the named object with the pointer until that rests on it. Yields to let a frame pass.</summary>
    IEnumerator AimAt(string name)
    {
        Vector2 last = new(float.NaN);
        for (int frames = 0, atRest = 0; ; frames++)
        {
            string? hindrance = Hindrance(name);
            if (hindrance is null)
            {
                Vector2 place = NodeSearch.Find(_world.Root, name)!.WorldRect.Center;
                atRest = Vector2.Distance(place, last) < RestDistance ? atRest + 1 : 0;
                if (atRest == FramesAtRest) yield break;
                MoveTo(last = place);
                hindrance = $"'{name}' doesn't come to rest";
            }
            if (frames > ClickPatienceFrames) throw new StepException(hindrance);
            yield return null;
        }
    }

    void Quit()
    {
        _world.Get<Platform>().Quit();
        _line = _lines.Length;
    }

    void MoveTo(Vector2 place)
    {
        if (!_world.Root.WorldRect.Contains(place)) throw new StepException($"{place.X} {place.Y} lies outside the window");
        _input.Move(place);
    }

    string? Hindrance(string name) => Missing(name) ?? NodeSearch.Hindrance(NodeSearch.Find(_world.Root, name)!, name);

    /// <summary>The fault when the named object is missing or, with "no" before its name, is there.</summary>
    string? Missing(string name)
    {
        bool wanted = !name.StartsWith("no ", StringComparison.Ordinal);
        if (!wanted) name = name[3..].Trim();
        if (name.Split(" = ", 2) is [var label, var text]) return WrongText(label, text, wanted);
        Node? node = NodeSearch.Find(_world.Root, name);
        if (!wanted) return node is { IsActive: true } ? $"'{name}' is there" : null;
        return node is null ? $"there is no '{name}'" : node.IsActive ? null : $"'{name}' isn't active";
    }

    /// <summary>The fault when a check like "coins = 800" or "no coins = 800" fails.</summary>
    string? WrongText(string name, string text, bool wanted)
    {
        if (NodeSearch.Find(_world.Root, name)?.GetBelow<Label>() is not { } label) return $"there is no text at '{name}'";
        return Plain(label.Text) == Plain(text) == wanted ? null : $"'{name}' says '{label.Text}'";

        // Texts hold their last words together by a no-break space, which looks like any other.
        static string Plain(string text) => text.Replace(LineBreaks.NoBreakSpace, ' ');
    }

    static float[]? Numbers(string text)
    {
        string[] words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        float[] numbers = new float[words.Length];
        for (int i = 0; i < words.Length; i++)
            if (!float.TryParse(words[i], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i])) return null;
        return numbers;
    }

    sealed class StepException(string message) : Exception(message);
}
