namespace FernWick.Engine;

/// <summary>Where a line may end, apart from blanks.</summary>
static class LineBreaks
{
    /// <summary>A place to break that takes no room: Thai has no blanks between words.</summary>
    public const char Place = '\u200B';

    /// <summary>A place to break that shows a hyphen at the line's end.</summary>
    public const char SoftHyphen = '\u00AD';

    public const char NoBreakSpace = '\u00A0', NarrowNoBreakSpace = '\u202F';

    const string Opening = "([{“‘«¿¡（［｛「『【〈《〔〖〝￥＄";
    const string Closing = "!?,.:;%)]}”’»…—·、。，．！？：；％）］｝」』】〉》〕〗〟℃々〻ー〜～・‥"
        + "ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶ";

    /// <summary>Neither letters nor signs: they part the pieces of a text.</summary>
    public static bool IsGap(char c) => char.IsWhiteSpace(c) || c is Place or SoftHyphen;

    /// <summary>
    /// Whether a line may end between that letter and the one before: after a hyphen within a word, and beside each East Asian letter
    /// unless a bracket or a sentence would be torn. A number stays with what it counts.
    /// </summary>
    public static bool IsAllowed(string text, int at)
    {
        char last = text[at - 1], next = text[at];
        if (IsGap(next)) return false; // the gap itself is the place
        if (last == '-') return char.IsLetter(next);
        if (!IsEastAsian(last) && !IsEastAsian(next)) return false;
        return !char.IsAsciiDigit(last) && !Opening.Contains(last) && !Closing.Contains(next) && !IsLastLetter(text, at);
    }

    /// <summary>The same for the letter after a blank.</summary>
    public static bool IsAllowedAfterBlank(string text, int at) =>
        text[at - 1] is not (NoBreakSpace or NarrowNoBreakSpace) && !IsLastLetter(text, at);

    /// <summary>Whether this East Asian letter ends its paragraph: it would look lost on a line of its own.</summary>
    static bool IsLastLetter(string text, int at)
    {
        if (at == text.Length || !IsEastAsian(text[at])) return false;
        for (at++; at < text.Length && text[at] != '\n'; at++)
            if (char.IsLetterOrDigit(text[at])) return false;
        return true;
    }

    static bool IsEastAsian(char c) =>
        c is (>= '\u2E80' and <= '\u9FFF') or (>= '\uF900' and <= '\uFAFF') or (>= '\uFF00' and <= '\uFFEF');
}
