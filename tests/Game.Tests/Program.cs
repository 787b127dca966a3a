using System.Runtime.CompilerServices;

namespace FernWick.Game.Tests;

static class Program
{
    [ModuleInitializer]
    internal static void LoadTables() => GameContent.LoadTables();

    static int Main(string[] args) => args is [RecordWriter.Verb, var folder] ? RecordWriter.Run(folder) : 1;
}
