namespace FernWick.Game;

/// <summary>Begins the game in a world that a <see cref="GameSetup"/> has made.</summary>
public static class FernWickGame
{
    public static void Begin(World world)
    {
        world.OpenScene("Splash");
        Templates.Make("Dialogs/Splash");
    }

    /// <summary>Begins at the loading screen.</summary>
    public static void BeginWithoutLogo(World world)
    {
        world.OpenScene(QMainSplashDialog.MainScene);
        _ = QGameRuntime.Instance;
    }
}
