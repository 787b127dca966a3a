namespace FernWick.Game;

/// <summary>Begins the game in a world that has its content, data folder, preferences and platform.</summary>
public static class FernWickGame
{
    public static void Begin(World world)
    {
        ContentFiles content = world.Get<ContentFiles>();
        QTableManager.Instance.ReadText = path => content.ReadText(path + ".json");
        QTableManager.Instance.LogError = Log.Error;
        world.Provide<ITextIds>(new TextIds());
        world.OpenScene("Splash");
        Templates.Make("Dialogs/Splash");
    }
}
