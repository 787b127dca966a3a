using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;

namespace FernWick.Tools;

/// <summary>The string literals of the compiled game: what it asks for by name can be checked without a list of its own.</summary>
static class ProgramTexts
{
    static readonly Lazy<string[]> Literals = new(() => [.. Of(typeof(FernWickGame).Assembly)]);

    public static IReadOnlyList<string> All => Literals.Value;

    /// <summary>The paths in such a folder that are written out in full, not put together.</summary>
    public static IEnumerable<string> PathsIn(string folder) =>
        All.Where(text => text.StartsWith(folder, StringComparison.Ordinal) && text.Length > folder.Length && text[^1] is not ('/' or '_'));

    public static IEnumerable<string> Of(Assembly assembly)
    {
        using var program = new PEReader(File.OpenRead(assembly.Location));
        var metadata = program.GetMetadataReader();
        for (var literal = metadata.GetNextHandle(default(UserStringHandle)); !literal.IsNil; literal = metadata.GetNextHandle(literal))
            yield return metadata.GetUserString(literal);
    }
}
