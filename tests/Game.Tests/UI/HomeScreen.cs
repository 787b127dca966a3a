using FernWick.Engine;

namespace FernWick.Game.Tests;

/// <summary>The whole game without a window, started anew for a first player and waiting at its home.</summary>
sealed class HomeScreen : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("home").FullName;

    public HomeScreen()
    {
        World.Provide(GameContent.Files);
        World.Provide(new DataFolder(_folder));
        World.Provide(new Preferences(Path.Combine(_folder, "preferences.json")));
        World.Provide(new GameSettings());
        World.Provide<ITextIds>(new TextIds());
        Log.Written += Hear;
        World.OpenScene("Main");
        _ = QGameRuntime.Instance;
        Assert.True(World.StepUntil(() => Stack.FindDialogByName("Main_Dialog") is not null, 20));
        QEventManager.Instance.Send(GameEvents.StoryForceFinishAll.Create());
        Wait(1);
    }

    public World World { get; } = new(new SetClock());
    public static QUIManager Stack => QUIManager.Instance;

    /// <summary>What has failed so far.</summary>
    public List<string> Exceptions { get; } = [];

    /// <summary>All dialogs that can lie over the home.</summary>
    public static IReadOnlyList<string> Dialogs { get; } = FindDialogs();

    public void Wait(double seconds) => World.StepUntil(static () => false, seconds, 0.05);

    /// <summary>Closes all that lies over the home.</summary>
    public void GoBack()
    {
        Stack.ClearDialogsTillLevel(1);
        Wait(0.8);
    }

    /// <summary>Presses the place of the screen where the node lies, whatever lies over it.</summary>
    public void Press(Node node)
    {
        var input = World.Get<InputState>();
        input.Move(node.WorldRect.Center);
        input.Press();
        input.Release();
    }

    void Hear(string text, string stack, LogKind kind)
    {
        if (World.IsRunning && World.Current == World && kind == LogKind.Exception) Exceptions.Add(text);
    }

    static List<string> FindDialogs()
    {
        _ = new World(new SetClock());
        World.Current.Provide(GameContent.Files);
        return [.. Directory.GetFiles(Path.Combine(GameContent.Files.Root, "Dialogs"), "*.xml")
            .Select(file => Path.GetFileNameWithoutExtension(file)).Order(StringComparer.Ordinal).Where(IsDialog)];
    }

    static bool IsDialog(string id)
    {
        var hidden = new Node("hidden", active: false);
        bool isDialog = Templates.Make("Dialogs/" + id, hidden)
            .Get<QGameDialogBase>() is not (null or QMainDialog or QMainLoginDialog or QMatch3.QEraseGameDialog);
        hidden.DestroyNow();
        return isDialog;
    }

    public void Dispose()
    {
        Log.Written -= Hear;
        World.Current = World;
        World.Quit();
        GameContent.LoadTables();
        Directory.Delete(_folder, recursive: true);
    }
}
