using QMatch3;

namespace FernWick.Support;

// What the player sees and does. Names are those of scripts: an object, its component, or a path like "row[2]/buy".
public sealed partial class TestGame
{
    /// <summary>After a press, so much is played that a dialog has opened or closed.</summary>
    const double ReactionSeconds = 0.6;

    /// <summary>The topmost dialog.</summary>
    public QGameDialogBase? Top => Ui.GetTop();

    public QMainDialog Home => Find<QMainDialog>() ?? throw Failure("The home isn't open.");

    /// <summary>The first active component of that type anywhere; null when there is none.</summary>
    public T? Find<T>() where T : Component
    {
        var all = new List<T>();
        World.Root.GetAllBelow(all);
        return all.Find(component => component is { IsAlive: true, Node.IsActive: true });
    }

    /// <summary>The active object of that name, in the topmost dialog first; null when there is none.</summary>
    public Node? Find(string name)
    {
        if (Top is { } top && NodeSearch.Find(top.Node, name) is { IsActive: true } inTop) return inTop;
        return NodeSearch.Find(World.Root, name) is { IsActive: true } elsewhere ? elsewhere : null;
    }

    public bool Shows(string name) => Find(name) is not null;

    /// <summary>What the label at or below that object says.</summary>
    public string Text(string name) => Find(name)?.GetBelow<Label>()?.Text ?? throw Failure($"There is no text at '{name}'.");

    /// <summary>Plays until a dialog of that class is the topmost and has opened.</summary>
    public T Until<T>(double seconds = PatienceSeconds) where T : QGameDialogBase
    {
        Until(() => Top is T { isPushed: true, isClosing: false }, seconds, $"{typeof(T).Name} is on top");
        return (T)Top!;
    }

    /// <summary>Clicks the object with the pointer as soon as it is there and nothing covers it, and lets the game react.</summary>
    public TestGame Press(string name) => Press(() => Find(name), name);

    public TestGame Press(Node node) => Press(() => node, node.Name);

    TestGame Press(Func<Node?> find, string name)
    {
        string? Hindrance() => find() is { IsActive: true } node ? NodeSearch.Hindrance(node, name) : $"there is no '{name}'";
        if (!ComesTrue(() => Hindrance() is null, PatienceSeconds)) throw Failure($"'{name}' can't be pressed: {Hindrance()}.");
        return Click(find()!.WorldRect.Center).Wait(ReactionSeconds);
    }

    /// <summary>Clicks that place within one frame, whatever lies there: twice in a row is a double click.</summary>
    public TestGame Click(Vector2 place)
    {
        var input = World.Get<InputState>();
        input.Move(place);
        input.Press();
        input.Release();
        Step();
        return this;
    }

    public TestGame PressBack() => Run("key Escape").Wait(ReactionSeconds);

    /// <summary>Closes all that lies over the home, without pressing anything.</summary>
    public TestGame CloseDialogs()
    {
        Ui.ClearDialogsTillLevel(1);
        return Wait(0.3);
    }

    /// <summary>Goes straight into a level, by its number or the name of a page, and returns when it is the player's turn.</summary>
    public TestGame StartLevel(string level)
    {
        LevelShortcut.Start(World, level);
        return Until(() => QEraseManager.Instance.eraseController is { } board && LevelScript.IsPlayersTurn(board), 30);
    }

    /// <summary>Plays the steps of a script, one on each line: "play", "read", "type Robin", "drag 0 0 9 9" and all the others.</summary>
    public TestGame Run(string steps) => Run(steps, firstLine: 1);

    TestGame Run(string steps, int firstLine)
    {
        var script = new ScriptPlayer(World, "steps", steps) { FirstLine = firstLine };
        while (!script.IsOver) Step();
        if (script.Fault is { } fault) throw Failure(fault);
        return script.Restart is { } restart ? Restart(restart.Away).Run(steps, restart.NextLine) : this;
    }
}
