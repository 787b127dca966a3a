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

    /// <summary>Begins at the loading screen.</summary>
    public static void BeginWithoutLogo(World world)
    {
        Prepare(world);
        world.OpenScene(QMainSplashDialog.MainScene);
        _ = QGameRuntime.Instance;
    }

    internal static void Prepare(World world)
    {
        ContentFiles content = world.Get<ContentFiles>();
        QTableManager.Instance.ReadText = path => content.ReadText(path + ".json");
        QTableManager.Instance.LogError = Log.Error;
        RuleLog.OnError = Log.Error;
        RuleLog.OnInfo = Log.Info;
        if (world.Find<GameSettings>() is null) world.Provide(GameSettings.Read(world.Get<DataFolder>().Root));
        world.Provide<ITextIds>(new TextIds());
        if (world.Find<Random>() is { } seeded) QEraseRandom.SetSeed(seeded.Next());
    }
}
