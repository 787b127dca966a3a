namespace FernWick.Support;

/// <summary>The content of the game as it ships. All tests find the tables loaded.</summary>
public static class GameContent
{
    public static ContentFiles Files { get; } = new(ContentFiles.FindRoot());

    public static string? ReadText(string path) => Files.ReadText(path + ".json");

    public static void LoadTables()
    {
        QTableManager.Instance.ReadText = ReadText;
        QTableManager.Instance.ReloadTables("Tables", 0);
    }
}
