using FernWick.Engine;
using FernWick.Game;

namespace FernWick.Bench;

/// <summary>The content that the benchmarks play with.</summary>
static class BenchContent
{
    static readonly ContentFiles Files = new(ContentFiles.FindRoot());

    public static string Folder => Files.Root;

    public static void LoadTables()
    {
        QTableManager.Instance.ReadText = path => Files.ReadText(path + ".json");
        QTableManager.Instance.ReloadTables("Tables", 0);
    }
}
