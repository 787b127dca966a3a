using System.Globalization;
using System.Text;
using SkiaSharp;

namespace FernWick.Pack;

/// <summary>Writes the built files and the index, and removes what earlier builds left.</summary>
public sealed class Output(string folder)
{
    public const string IndexFile = "pictures.tsv";

    readonly HashSet<string> _written = [];
    readonly List<string> _sheets = [], _pictures = [];

    /// <summary>Pages that the game needs all the time, and therefore loads from the start.</summary>
    static readonly string[] Common = ["ui", "icons"];

    /// <summary>Adds a texture; the number that it returns stands for it in the index.</summary>
    public int AddSheet(string name, int width, int height, string? page)
    {
        string kind = page is null ? "alone"
            : Common.Contains(page) ? "common"
            : page.StartsWith(Gallery.StylesOfRoom, StringComparison.Ordinal) ? "styles" : "page";
        _sheets.Add($"sheet\t{name}\t{width}\t{height}\t{kind}");
        return _sheets.Count - 1;
    }

    public void AddPicture(Source source, int sheet, SKRectI place) => _pictures.Add(string.Join('\t',
        "picture", source.Name, sheet, place.Left, place.Top, place.Width, place.Height, Text(source.Scale),
        Text(source.Bleed), Text(source.Slice), Text(source.Padding), Text(source.Sink), source.IsAdditive ? "additive" : ""));

    /// <summary>A picture that stays alone goes over as it is.</summary>
    public void Copy(Source source)
    {
        string name = source.Name + Path.GetExtension(source.File);
        using SKCodec codec = SKCodec.Create(source.File) ?? throw new InvalidDataException($"{source.File} can't be read.");
        AddPicture(source, AddSheet(name, codec.Info.Width, codec.Info.Height, null), new(0, 0, codec.Info.Width, codec.Info.Height));
        CopyFile(source.File, name);
    }

    public void CopyFile(string file, string name)
    {
        string target = PathOf(name);
        var (old, source) = (new FileInfo(target), new FileInfo(file));
        if (!old.Exists || old.Length != source.Length || old.LastWriteTimeUtc < source.LastWriteTimeUtc) File.Copy(file, target, true);
    }

    /// <summary>Where to write that file.</summary>
    public string PathOf(string name)
    {
        string path = Path.Combine(folder, name);
        lock (_written) _written.Add(Path.GetFullPath(path));
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        return path;
    }

    public void Finish(List<(string Path, string Name)> aliases)
    {
        string index = PathOf(IndexFile);
        foreach (string file in Directory.GetFiles(folder, "*", SearchOption.AllDirectories))
            if (!_written.Contains(Path.GetFullPath(file))) File.Delete(file);

        var text = new StringBuilder();
        foreach (string line in _sheets.Concat(_pictures).Concat(aliases.Select(a => $"alias\t{a.Path}\t{a.Name}")))
            text.Append(line).Append('\n');
        File.WriteAllText(index + ".new", text.ToString());
        File.Move(index + ".new", index, true);
    }

    static string Text(float number) => number.ToString(CultureInfo.InvariantCulture);
    static string Text(Insets? insets) =>
        insets is null ? "" : string.Join(' ', Text(insets.Left), Text(insets.Top), Text(insets.Right), Text(insets.Bottom));
}
