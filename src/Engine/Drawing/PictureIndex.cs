using System.Collections.Concurrent;
using System.Globalization;

namespace FernWick.Engine;

/// <summary>What the content build wrote down of each picture. Read once for each content folder, then shared.</summary>
sealed class PictureIndex
{
    public const string File = "Built/pictures.tsv";

    /// <param name="Kind">
    /// "alone" for a single picture. Pages of several are "common" when they are needed all the time, and "styles" when their pictures are
    /// drawn about as large as they are; each other "page" has two pixels for each unit.
    /// </param>
    public readonly record struct SheetEntry(string File, int Width, int Height, string Kind);
    public sealed record Entry(int Sheet, int X, int Y, int Width, int Height, float Scale, Insets Bleed,
        Insets Slice, Insets Padding, float Sink, bool Additive);

    static readonly ConcurrentDictionary<string, Lazy<PictureIndex>> Known = new();

    public List<SheetEntry> Sheets { get; } = [];
    public Dictionary<string, Entry> Entries { get; } = [];

    /// <summary>Aliases: further paths of the same pictures.</summary>
    public Dictionary<string, string> Aliases { get; } = [];

    public static PictureIndex Of(ContentFiles files) => Known.GetOrAdd(files.Root, _ => new(() => Read(files))).Value;

    static PictureIndex Read(ContentFiles files)
    {
        var index = new PictureIndex();
        if (files.Find(File) is not { } path)
        {
            Log.Error($"{files.Root}/{File} is missing: the content was not built.");
            return index;
        }
        foreach (string line in System.IO.File.ReadLines(path)) index.Add(line.Split('\t'));
        return index;
    }

    void Add(string[] cells)
    {
        switch (cells[0])
        {
            case "sheet": Sheets.Add(new(cells[1], Int(cells[2]), Int(cells[3]), cells[4])); break;
            case "alias": Aliases[cells[1]] = cells[2]; break;
            case "picture":
                Entries[cells[1]] = new(Int(cells[2]), Int(cells[3]), Int(cells[4]), Int(cells[5]), Int(cells[6]), Float(cells[7]),
                    Insets(cells[8]), Insets(cells[9]), Insets(cells[10]), Float(cells[11]), cells[12] == "additive");
                break;
        }
    }

    static int Int(string cell) => int.Parse(cell, CultureInfo.InvariantCulture);
    static float Float(string cell) => float.Parse(cell, CultureInfo.InvariantCulture);

    static Insets Insets(string cell)
    {
        if (cell.Length == 0) return default;
        string[] parts = cell.Split(' ');
        return new(Float(parts[0]), Float(parts[1]), Float(parts[2]), Float(parts[3]));
    }
}
