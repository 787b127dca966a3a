using System.Runtime.CompilerServices;
using FernWick.Engine;

namespace FernWick.Game.Tests;

/// <summary>The content of the game as it ships. All tests find the tables loaded.</summary>
static class GameContent
{
    public static ContentFiles Files { get; } = new(ContentFiles.FindRoot());

    public static string? ReadText(string path) => Files.ReadText(path + ".json");

    [ModuleInitializer]
    internal static void LoadTables()
    {
        QTableManager.Instance.ReadText = ReadText;
        QTableManager.Instance.ReloadTables("Tables", 0);
    }
}
