using System.Text.RegularExpressions;

namespace FernWick.Tools;

/// <summary>Every text that tables, templates and the program itself ask for is there in English and well formed.</summary>
sealed partial class TextRules : ContentRules
{
    const int LongestSpeech = 90;

    public override void Check()
    {
        foreach (var table in Tables.Tables)
            foreach (var row in table.Rows)
                for (int i = 0; i < row.strCol.Length; i++)
                    if (TextId().IsMatch(row.strCol[i]) && !IsThere(row.strCol[i]))
                        Fault(row, table.Columns.Keys[i], $"there is no text {row.strCol[i]}");

        foreach (string file in Directory.EnumerateFiles(Files.Root, "*.xml", SearchOption.AllDirectories))
            foreach (Match id in TextIds().Matches(File.ReadAllText(file)))
                if (!IsThere(id.Value)) Fault($"{Path.GetRelativePath(Files.Root, file)}: there is no text {id.Value}");

        foreach (string id in ProgramTexts.All.SelectMany(text => TextIds().Matches(text)).Select(id => id.Value).Distinct())
            if (!IsThere(id)) Fault($"string: the program asks for {id}, and there is no such text");

        foreach (var text in Tables.GetString().entries) CheckText(text);
        foreach (var step in Tables.GetStoryContent().entries)
            if (Tables.GetStringByID(step.Content)?.En is { Length: > LongestSpeech } speech)
                Fault(step, "content", $"{speech.Length} characters are too many for a speech bubble, {LongestSpeech} fit");
    }

    /// <summary>An id that ends with _ is the prefix of a series of ids.</summary>
    bool IsThere(string id) => id.EndsWith('_')
        ? Tables.GetString().entries.Any(text => text.Id.StartsWith(id, StringComparison.Ordinal))
        : Tables.GetStringByID(id) is not null;

    void CheckText(QTableString.Entry text)
    {
        if (text.En.Length == 0) Fault(text, "en", "empty: players would see the id");
        if (Placeholder().Replace(text.En, "").IndexOfAny(['{', '}']) >= 0) Fault(text, "en", "a loose brace");

        var open = new Stack<string>();
        foreach (Match tag in Tag().Matches(text.En))
        {
            string name = tag.Groups["name"].Value;
            if (tag.Groups["end"].Length == 0) open.Push(name);
            else if (!open.TryPop(out string? last) || last != name)
            {
                Fault(text, "en", $"</{name}> closes nothing");
                return;
            }
        }
        if (open.Count > 0) Fault(text, "en", $"<{open.Peek()}> is never closed");
    }

    [GeneratedRegex(@"^TID_\w+$")] private static partial Regex TextId();
    [GeneratedRegex(@"\bTID_\w+")] private static partial Regex TextIds();
    [GeneratedRegex(@"\{(\d(:\w+)?|_player_name)\}")] internal static partial Regex Placeholder();
    [GeneratedRegex(@"<(?<end>/?)(?<name>color|size|b|i)\b[^>]*>")] internal static partial Regex Tag();
}
