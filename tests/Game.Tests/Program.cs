using System.Runtime.CompilerServices;

namespace FernWick.Game.Tests;

static class Program
{
    [ModuleInitializer]
    internal static void LoadTables() => GameContent.LoadTables();

    static int Main(string[] args) => args switch
    {
        [RecordWriter.Verb, var folder] => RecordWriter.Run(folder),
        [SchemaMessageTests.StartVerb] => SchemaMessageTests.ListStartAssemblies(),
        _ => 1,
    };
}
