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

    /// <summary>Shows one template alone, with all tables loaded, and anew when it is built otherwise.</summary>
    public static void Show(World world, string template)
    {
        Prepare(world);
        QTableManager.Instance.ReloadTables("Tables", 0);
        Node shown = Templates.Make(template);
        world.Get<TemplateStore>().Outdated += path =>
        {
            if (path != template) return;
            shown.Destroy();
            shown = Templates.Make(template);
        };
    }

    static void Prepare(World world)
    {
        ContentFiles content = world.Get<ContentFiles>();
        QTableManager.Instance.ReadText = path => content.ReadText(path + ".json");
        QTableManager.Instance.LogError = Log.Error;
        if (world.Find<GameSettings>() is null) world.Provide(GameSettings.Read(world.Get<DataFolder>().Root));
        world.Provide<ITextIds>(new TextIds());
    }
}
