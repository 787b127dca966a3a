namespace FernWick.Game.Tests;

static class Program
{
    static int Main(string[] args) => args is [RecordWriter.Verb, var folder] ? RecordWriter.Run(folder) : 1;
}
