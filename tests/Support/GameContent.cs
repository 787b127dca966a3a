namespace FernWick.Support;

/// <summary>The content of the game as it ships.</summary>
public static class GameContent
{
    public static ContentFiles Files { get; } = new(ContentFiles.FindRoot());

    public static string? ReadText(string path) => Files.ReadText(path + ".json");

    /// <summary>A world with this content and no game in it, for single components.</summary>
    public static World CreateBareWorld()
    {
        var world = new World(new SetClock());
        world.Provide(Files);
        return world;
    }

    /// <summary>Loads the tables that all code outside a whole game reads. Nobody changes them: a whole game has its own.</summary>
    public static void LoadTables()
    {
        QTableManager.Shared.ReadText = ReadText;
        QTableManager.Shared.ReloadTables(QGameConfig.TABLE_ROOT_PATH, 0);
    }
}
