namespace FernWick.Pack;

/// <summary>
/// The paths that tables use for pictures. In the list the first line that fits a path counts; * stands for the same on both sides.
/// </summary>
public static class Aliases
{
    readonly record struct Line(string Path, string Source);

    public static List<(string Path, string Name)> Read(string file, string art, List<Source> sources)
    {
        Line[] lines =
            [.. File.ReadLines(file).Skip(1).Where(l => l.Length > 0).Select(l => l.Split('\t')).Select(c => new Line(c[0], c[1]))];
        List<(string, string)> aliases = [];
        foreach (Source source in sources)
        {
            string own = Path.GetRelativePath(art, source.File).Replace('\\', '/');
            foreach (Line line in lines)
                if (Match(line.Source, own) is { } part)
                {
                    string path = line.Path.Replace("*", part);
                    if (path != source.Name && lines.First(l => Match(l.Path, path) is not null) == line) aliases.Add((path, source.Name));
                }
        }
        return aliases;
    }

    /// <summary>What * stands for; empty for a pattern without one that is the path itself; null when it doesn't fit.</summary>
    static string? Match(string pattern, string path)
    {
        int star = pattern.IndexOf('*');
        if (star < 0) return pattern == path ? "" : null;
        string start = pattern[..star], end = pattern[(star + 1)..];
        return path.Length > start.Length + end.Length && path.StartsWith(start, StringComparison.Ordinal)
            && path.EndsWith(end, StringComparison.Ordinal)
            ? path[start.Length..^end.Length] : null;
    }
}
