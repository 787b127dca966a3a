using System.Text;
using FernWick.Engine;

namespace FernWick.Game.Tests;

/// <summary>Opens every dialog over the home, with sample data, in all shapes of the window and in a language of long words.</summary>
[Collection(nameof(WholeGame))]
public sealed class AllDialogsTests : IDisposable
{
    static readonly (string Name, Vector2 Pixels)[] Shapes = [("16:9", new(1920, 1080)), ("21:9", new(2560, 1080)), ("4:3", new(1024, 768))];

    readonly string _folder = Directory.CreateTempSubdirectory("dialogs").FullName;
    readonly World _world = new(new SetClock());
    readonly List<string> _log = [];

    public AllDialogsTests()
    {
        _world.Provide(GameContent.Files);
        _world.Provide(new DataFolder(_folder));
        _world.Provide(new Preferences(Path.Combine(_folder, "preferences.json")));
        _world.Provide(new GameSettings());
        _world.Provide<ITextIds>(new TextIds());
        Log.Written += Hear;
        _world.OpenScene("Main");
        _ = QGameRuntime.Instance;
        Assert.True(_world.StepUntil(() => QUIManager.Instance.FindDialogByName("Main_Dialog") is not null, 20));
        _world.StepUntil(() => false, 1);
    }

    public void Dispose()
    {
        Log.Written -= Hear;
        _world.Quit();
        GameContent.LoadTables();
        Directory.Delete(_folder, recursive: true);
    }

    void Hear(string text, string stack, LogKind kind)
    {
        if (World.IsRunning && World.Current == _world && kind == LogKind.Exception) _log.Add(text);
    }

    static IEnumerable<string> Dialogs => Directory.GetFiles(Path.Combine(GameContent.Files.Root, "Dialogs"), "*.xml")
        .Select(file => Path.GetFileNameWithoutExtension(file)).Order().Where(IsDialog);

    static bool IsDialog(string id)
    {
        var hidden = new Node("hidden", active: false);
        bool isDialog = Templates.Make("Dialogs/" + id, hidden).Get<QGameDialogBase>() is not (null or QMainDialog or QMainLoginDialog);
        hidden.DestroyNow();
        return isDialog;
    }

    [Fact]
    public void Each_one_opens_fits_and_closes()
    {
        var faults = new StringBuilder();
        Assert.True(Dialogs.Count() > 5);
        FillPseudoLanguage();
        foreach (string language in (string[])["EN", "TR"])
        {
            QLocalizationManager.Instance.CurrentLang = language;
            foreach ((string shape, Vector2 pixels) in Shapes)
            {
                _world.Root.SizeDelta = new(World.ReferenceHeight * pixels.X / pixels.Y, World.ReferenceHeight);
                foreach (string id in Dialogs)
                    foreach (string fault in Try(id)) faults.AppendLine($"{id} {shape} {language}: {fault}");
            }
        }
        Assert.True(faults.Length == 0, faults.ToString());
    }

    List<string> Try(string id)
    {
        _log.Clear();
        QUIManager ui = QUIManager.Instance;
        if (ui.PushDialog(id) is not { } dialog) return ["doesn't open"];
        dialog.ShowSample();
        _world.StepUntil(() => false, 1.5, 0.05);
        List<string> faults = dialog.IsAlive ? [.. LayoutCheck.FaultsOf(dialog.Node)] : [];
        ui.PopDialog(dialog);
        if (!_world.StepUntil(() => !dialog.IsAlive, 3, 0.05)) faults.Add("doesn't close");
        ui.ClearDialogsTillLevel(1);
        _world.StepUntil(() => false, 0.3, 0.05);
        return [.. faults, .. _log];
    }

    /// <summary>English with accents and two fifths more of it, in the place of a language that isn't translated yet.</summary>
    static void FillPseudoLanguage()
    {
        foreach (QTableString.Entry row in QTableManager.Instance.GetString().entries)
            row.strCol[(int)QTableString._ID.ID_TR] = Lengthen(row.strCol[(int)QTableString._ID.ID_EN]);
        QTableManager.Instance.GetStringByID("TID_LANGUAGE_AVAILABLE")!.strCol[(int)QTableString._ID.ID_TR] = "1";
        QLocalizationManager.Instance.Init();
    }

    static string Lengthen(string text)
    {
        var longer = new StringBuilder(text.Replace('a', 'ä').Replace('e', 'é').Replace('o', 'ö').Replace('u', 'ü'));
        for (int left = text.Length * 2 / 5; left > 0; left -= 4) longer.Append(left > 4 ? " ñöx" : "ñ");
        return longer.ToString();
    }
}
