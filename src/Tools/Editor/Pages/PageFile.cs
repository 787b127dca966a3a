using System.Globalization;
using QMatch3;

namespace QMatch3Editor;

/// <summary>Pages and other texts as files anywhere on the disk. Every fault names its file.</summary>
static class PageFile
{
    public const string Extension = "json";

    const string ByteOrderMark = "\uFEFF";
    const long MostBytes = 1 << 20;

    /// <summary>Orders names as people count: 2 before 10.</summary>
    public static readonly StringComparer NameOrder = StringComparer.Create(CultureInfo.InvariantCulture, CompareOptions.NumericOrdering);

    /// <summary>Whether the exception comes of what the user typed or chose, not of a fault in the program.</summary>
    public static bool IsBadInput(Exception e) => e is FormatException or IOException or UnauthorizedAccessException;

    public static string[] ListIn(string folder, string extension) =>
        [.. Directory.GetFiles(folder, $"*.{extension}").OrderBy(Path.GetFileNameWithoutExtension, NameOrder)];

    /// <summary>The path of a file directly in the folder; a name that leads anywhere else is refused.</summary>
    public static string PathIn(string folder, string? name) =>
        name is not (null or "" or "." or "..") && name.IndexOfAny(['/', '\\', .. Path.GetInvalidFileNameChars()]) < 0
            ? Path.Combine(folder, name)
            : throw new FormatException($"'{name}' is no plain file name.");

    public static QEraseMapData Read(string path) => LevelPages.Read(ReadText(path), Path.GetFileName(path));

    public static string ReadText(string path) => new FileInfo(path).Length <= MostBytes
        ? File.ReadAllText(path)
        : throw new FormatException($"{Path.GetFileName(path)} is larger than {MostBytes / 1024} KB, which no page or script is.");

    /// <summary>Reads a page, and refuses one that the editor can't load to its end.</summary>
    public static QEraseMapData ReadForEditing(string path)
    {
        QEraseMapData page = Read(path);
        return Obstacle(page) is { } obstacle ? throw new FormatException($"{Path.GetFileName(path)}: {obstacle}") : page;
    }

    static string? Obstacle(QEraseMapData page)
    {
        const int mostPairs = QEditorEraseDialog.Default_WormHole_COUNT;
        if (page.wormHole.Count > mostPairs) return $"wormHole: {page.wormHole.Count} pairs, and the editor holds {mostPairs}";
        if (page.creators.FindIndex(creator => !Enum.IsDefined((CreatorType)creator.creatorType)) is >= 0 and int index)
            return $"creators[{index}].creatorType: neither 0 (default) nor 1 (special)";
        foreach (QCoordinate co in page.collectionTarget.genPos.Concat(page.collectionTarget.collectPos))
            if (!co.IsInBox(page.width, page.height)) return $"collectionTarget: {co} lies outside the board";
        return null;
    }

    /// <exception cref="IOException">Nothing was written; a file that was there is as it was.</exception>
    public static void WriteText(string path, string text)
    {
        if (!WholeFile.WriteText(path, ByteOrderMark + text)) throw new IOException($"{path} can't be written. Nothing was changed.");
    }
}
