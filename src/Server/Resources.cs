/*
 * Loads files embedded in this assembly, whole, as text or as bytes; both readers go through Open,
 * which finds a file by its exact, case-sensitive manifest resource name.
 */
namespace FernWick.Server;

/// <summary>The files that are built into the server.</summary>
static class Resources
{
    public static string ReadText(string name)
    {
        using var reader = new StreamReader(Open(name));
        return reader.ReadToEnd();
    }

    public static byte[] Read(string name)
    {
        using Stream file = Open(name);
        byte[] bytes = new byte[file.Length];
        file.ReadExactly(bytes);
        return bytes;
    }

    static Stream Open(string name) => typeof(Resources).Assembly.GetManifestResourceStream(name)!;
}
