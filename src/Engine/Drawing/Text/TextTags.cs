using System.Globalization;

namespace FernWick.Engine;

/// <summary>A piece of text in one look; null means that of the whole text.</summary>
readonly record struct TextRun(string Text, Color? Color, float? Size, bool IsBold);

/// <summary>
/// Reads the rich-text tags that texts may carry: &lt;color=#…&gt;, &lt;size=…&gt; and &lt;b&gt;. Any others are shown as they stand.
/// </summary>
static class TextTags
{
    static readonly Dictionary<string, Color> Names = new(StringComparer.OrdinalIgnoreCase)
    {
        ["white"] = Color.White,
        ["black"] = Color.Black,
        ["red"] = new(255, 0, 0),
        ["green"] = new(0, 128, 0),
        ["blue"] = new(0, 0, 255),
        ["yellow"] = new(255, 235, 4),
        ["orange"] = new(255, 165, 0),
        ["purple"] = new(128, 0, 128),
        ["brown"] = new(165, 42, 42),
        ["grey"] = new(128, 128, 128),
        ["gray"] = new(128, 128, 128),
        ["cyan"] = new(0, 255, 255),
        ["magenta"] = new(255, 0, 255),
    };

    public static List<TextRun> Read(string text)
    {
        List<TextRun> runs = [];
        List<Color> colors = [];
        List<float> sizes = [];
        int bold = 0, from = 0, at = 0;
        while ((at = text.IndexOf('<', at)) >= 0)
        {
            int end = text.IndexOf('>', at);
            if (end < 0) break;
            int start = at;
            TextRun look = Look("");
            at = end + 1;
            if (!Apply(text.AsSpan(start + 1, end - start - 1)))
            {
                at = start + 1;
                continue;
            }
            if (start > from) runs.Add(look with { Text = text[from..start] });
            from = at;
        }
        if (from < text.Length) runs.Add(Look(text[from..]));
        return runs;

        TextRun Look(string part) => new(part, colors.Count > 0 ? colors[^1] : null, sizes.Count > 0 ? sizes[^1] : null, bold > 0);

        bool Apply(ReadOnlySpan<char> tag)
        {
            switch (tag)
            {
                case "b": bold++; return true;
                case "/b": bold = Math.Max(bold - 1, 0); return true;
                case "/color": if (colors.Count > 0) colors.RemoveAt(colors.Count - 1); return true;
                case "/size": if (sizes.Count > 0) sizes.RemoveAt(sizes.Count - 1); return true;
            }
            int equals = tag.IndexOf('=');
            if (equals < 0) return false;
            ReadOnlySpan<char> value = tag[(equals + 1)..].Trim("\"' ");
            if (tag[..equals] is "color" && (Color.TryParse(value, out Color color) || Names.TryGetValue(value.ToString(), out color)))
                colors.Add(color);
            else if (tag[..equals] is "size" && float.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out float size)
                && size > 0) sizes.Add(size);
            else return false;
            return true;
        }
    }
}
