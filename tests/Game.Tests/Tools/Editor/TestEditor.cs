using QMatch3;
using QMatch3Editor;

namespace FernWick.Game.Tests;

/// <summary>The level editor without a window, with an empty folder as the one that it used last.</summary>
sealed class TestEditor : IDisposable
{
    public TestEditor()
    {
        App = new TestGame(new() { WaitsForHome = false, Begin = world => Screen = LevelEditor.Begin(world) });
        Folder = Directory.CreateDirectory(Path.Combine(App.Folder, "pages")).FullName;
        App.World.Get<Preferences>().Set("LEVEL_PATHS", Folder);
        App.Wait(0.1);
    }

    public TestGame App { get; }
    public QEditorEraseDialog Screen { get; private set; } = null!;
    public string Folder { get; }

    /// <summary>What the tip window says; null while it is closed.</summary>
    public string? Tip => App.Shows("tip") ? App.Text("tip/message") : null;

    public static string ShippedPage(string name) => Path.Combine(GameContent.Files.Root, LevelFiles.PathOf(name));

    /// <summary>Plays the steps of a script, parted by "; ".</summary>
    public TestEditor Do(string steps)
    {
        App.Run(steps.Replace("; ", "\n")).Wait(0.2);
        return this;
    }

    public string Write(string name, string text)
    {
        string path = Path.Combine(Folder, name);
        File.WriteAllText(path, text);
        return path;
    }

    public QEraseMapData Page() => Screen.Save();
    public string PageText() => LevelPages.Write(Page());

    public void Dispose() => App.Dispose();
}
