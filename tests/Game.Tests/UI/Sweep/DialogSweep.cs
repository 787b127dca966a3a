using QMatch3;

namespace FernWick.Game.Tests;

/// <summary>
/// The base of tests that have a row for each dialog: it opens over the home of a game of its own, with its sample data. A new template
/// in content/Dialogs is swept by being there.
/// </summary>
public abstract class DialogSweep
{
    protected const string Home = "Main_Dialog";

    static readonly Lazy<string[]> Ids = new(FindDialogs);

    /// <summary>All dialogs that can lie over the home.</summary>
    public static TheoryData<string> OverHome => [.. Ids.Value];

    public static TheoryData<string> WithHome => [Home, .. Ids.Value];

    protected static QGameDialogBase Open(TestGame game, string id)
    {
        if (id == Home) return game.Home;
        QGameDialogBase dialog = game.Ui.PushDialog(id) ?? throw new GameFailedException($"{id} doesn't open.");
        dialog.ShowSample();
        game.Wait(0.5);
        return dialog;
    }

    /// <summary>Those that can be pressed now, but for the furniture; of rows that are alike the first speaks for all.</summary>
    protected static IEnumerable<Button> ButtonsOf(QGameDialogBase dialog)
    {
        var buttons = new List<Button>();
        dialog.Node.GetAllBelow(buttons);
        return buttons.Where(button => button is { IsActive: true, Node.Touchable: true } && button.Node.GetAbove<QRoomView>() is null)
            .Where(button => dialog.World.Root.WorldRect.Contains(button.Node.WorldRect.Center))
            .DistinctBy(button => button.Node.Path);
    }

    protected static void AssertNone(List<string> faults) => Assert.True(faults.Count == 0, string.Join('\n', faults));

    static string[] FindDialogs()
    {
        using var game = new TestGame(new() { WaitsForHome = false });
        game.Tables.ReloadTables(QGameConfig.TABLE_ROOT_PATH, 0);
        string[] files = Directory.GetFiles(Path.Combine(GameContent.Files.Root, "Dialogs"), "*.xml");
        return [.. files.Select(file => Path.GetFileNameWithoutExtension(file)).Where(CanLieOverHome).Order(StringComparer.Ordinal)];
    }

    static bool CanLieOverHome(string id) =>
        Templates.Make($"Dialogs/{id}", new Node("hidden", active: false)).Get<QGameDialogBase>()
            is not (null or QMainDialog or QMainLoginDialog or QEraseGameDialog);
}
