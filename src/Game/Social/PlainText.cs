namespace FernWick.Game;

/// <summary>Sanitises texts that other players wrote. The labels that show them don't read tags.</summary>
static class PlainText
{
    /// <summary>Names in lists are cut to this length.</summary>
    public const int NameLength = 15;

    const string Dots = "...";

    /// <summary>A text of that length or more ends in three dots, which count towards the length.</summary>
    public static string Shorten(string text, int length)
    {
        if (text.Length < length) return text;
        int kept = Math.Max(length - Dots.Length, 0);
        if (kept > 0 && char.IsHighSurrogate(text[kept - 1])) kept--;
        return text[..kept] + Dots;
    }

    /// <summary>Shortens the text, and replaces line breaks and other control characters by blanks.</summary>
    public static string Line(string text, int length) =>
        string.Concat(Shorten(text, length).Select(letter => char.IsControl(letter) || letter is '\u2028' or '\u2029' ? ' ' : letter));
}
