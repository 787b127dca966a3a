using GameEvents;
using QMatch3;

namespace FernWick.Game;

/// <summary>Begins the game in a world that has its content, data folder, preferences and platform.</summary>
public static class FernWickGame
{
    public static void Begin(World world)
    {
        Prepare(world);
        world.OpenScene("Splash");
        Templates.Make("Dialogs/Splash");
    }

    /// <summary>Begins without the logo, and goes from the home straight into a level: by its number, or by the name of one page.</summary>
    public static void BeginLevel(World world, string page)
    {
        Prepare(world);
        world.OpenScene(QMainSplashDialog.MainScene);
        _ = QGameRuntime.Instance;
        var events = QGameEventComponent.Create(new Node("Level", world.Kept));
        events.Listen<FirstEnterMain>(_ => world.Post(() => StartLevel(world, page)));
    }

    static void StartLevel(World world, string page)
    {
        int number = int.TryParse(page, out int id) ? id : 0;
        string[] names = QTableManager.Instance.GetM3LevelByID(number) is { } row
            ? [.. row._TutorialLevelFile.Where(file => !string.IsNullOrEmpty(file))!, row.LevelFile]
            : [page];
        QEraseMapData[] pages = Array.ConvertAll(names, name => ReadPage(world, name));
        QEventManager.Instance.Send(EraseStartGame.Create(Math.Max(number, 1), pages, new QEraseMapExtraData(pages[^1]), []));
    }

    static QEraseMapData ReadPage(World world, string name)
    {
        string path = $"Levels/{name}.json";
        var page = LevelPages.Read(world.Get<ContentFiles>().ReadText(path) ?? throw new FileNotFoundException($"There is no page '{path}'."), path);
        page.limit += QM3StartBaseDialog.ExtraLimit;
        return page;
    }

    /// <summary>Shows one template: a dialog over the home and with sample data, all else alone. It shows anew when it is built otherwise.</summary>
    public static void Show(World world, string template)
    {
        Prepare(world);
        QTableManager.Instance.ReloadTables("Tables", 0);
        if (IsDialog(world, template))
        {
            world.OpenScene(QMainSplashDialog.MainScene).Add<Showcase>().dialog = template["Dialogs/".Length..];
            return;
        }
        if (template.StartsWith(QEraseElementPool.FX_PATH, StringComparison.Ordinal))
        {
            new Node("stage").Add<EffectStage>().effect = template;
            return;
        }
        Node shown = Templates.Make(template);
        world.Get<TemplateStore>().Outdated += path =>
        {
            if (path != template) return;
            shown.Destroy();
            shown = Templates.Make(template);
        };
    }

    static bool IsDialog(World world, string template)
    {
        if (!template.StartsWith("Dialogs/", StringComparison.Ordinal) || !Templates.Exists(template)) return false;
        var hidden = new Node("hidden", world.ActiveScene, active: false);
        bool isDialog = Templates.Make(template, hidden).Get<QGameDialogBase>() is not (null or QMainDialog or QMainLoginDialog);
        hidden.DestroyNow();
        return isDialog;
    }

    static void Prepare(World world)
    {
        ContentFiles content = world.Get<ContentFiles>();
        QTableManager.Instance.ReadText = path => content.ReadText(path + ".json");
        QTableManager.Instance.LogError = Log.Error;
        RuleLog.OnError = Log.Error;
        RuleLog.OnInfo = Log.Info;
        if (world.Find<GameSettings>() is null) world.Provide(GameSettings.Read(world.Get<DataFolder>().Root));
        world.Provide<ITextIds>(new TextIds());
        world.Provide<IScriptWords>(new GameScript());
        if (world.Find<Random>() is { } seeded) QEraseRandom.SetSeed(seeded.Next());
    }
}
