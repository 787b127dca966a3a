using System.Runtime.CompilerServices;

namespace FernWick.Game.Tests;

/// <summary>The content of the game as it ships. All tests find the tables loaded.</summary>
static class GameContent
{
    public static string Folder { get; } = Find();

    public static string? ReadText(string path)
    {
        string file = Path.Combine(Folder, path + ".json");
        return File.Exists(file) ? File.ReadAllText(file) : null;
    }

    [ModuleInitializer]
    internal static void LoadTables()
    {
        QTableManager.Instance.ReadText = ReadText;
        QTableManager.Instance.ReloadTables("Tables", 0);
    }

    static string Find()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
            if (Directory.Exists(Path.Combine(folder.FullName, "content", "Tables"))) return Path.Combine(folder.FullName, "content");
        throw new DirectoryNotFoundException($"No content/Tables above {AppContext.BaseDirectory}.");
    }
}
