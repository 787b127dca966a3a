using System.Text;
using System.Text.RegularExpressions;

namespace FernWick.Game;

/// <summary>Which names players may give themselves.</summary>
public static partial class PlayerName
{
    /// <summary>Wide characters, like those of Chinese, count as two.</summary>
    const int MAX_LENGTH = 15;

    const string Forbidden = "*?|\\/:\"'<>#{}%~&[]\t";

    /// <summary>Matches emoji: pictographs, flags, keycaps, and their joiners and modifiers.</summary>
    [GeneratedRegex(
        @"[#*0-9]\uFE0F?\u20E3|[\uD83C-\uD83E][\uDC00-\uDFFF]|"
        + @"[\u00A9\u00AE\u203C\u2049\u2122\u2139\u2190-\u21FF\u2300-\u27BF\u2900-\u297F\u2B00-\u2BFF"
        + @"\u3030\u303D\u3297\u3299\u200D\uFE0F]")]
    private static partial Regex emojiPattern { get; }

    /// <summary>Filters a name as it is typed: removes emoji, and cuts it to the longest allowed.</summary>
    public static string Clean(string text) => LimitStringLen(emojiPattern.Replace(text, ""), MAX_LENGTH);

    /// <summary>Cuts the text after the character with which its width reaches the limit.</summary>
    public static string LimitStringLen(string text, int maxLen)
    {
        int width = 0, length = 0;
        foreach (Rune rune in text.EnumerateRunes())
        {
            length += rune.Utf16SequenceLength;
            width += rune.Value is > 0xFEFF or (>= 0x4E00 and <= 0x9FFF) ? 2 : 1;
            if (width >= maxLen) return text[..length];
        }
        return text;
    }

    /// <summary>Whether the name is allowed.</summary>
    public static bool InputValidation(string name)
    {
        if (name.Length == 0 || QGameTableTools.IsNickNameBadWord(name)) return false;
        if (name.AsSpan().IndexOfAny(Forbidden) < 0 && name[^1] is not ('.' or ' ')) return true;
        Log.Info("含有非法字符");
        return false;
    }
}
