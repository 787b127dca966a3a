using System.Diagnostics;
using System.Globalization;

namespace FernWick.Game;

/// <summary>Reading texts: members of enumerations, table cells, forbidden words.</summary>
public static partial class GameUtils
{
    /// <summary>The member of this name or number. Any other text is an error.</summary>
    public static T ParseEnum<T>(string k, bool ignoreCase = false) where T : struct, Enum => Enum.Parse<T>(k, ignoreCase);

    /// <summary>The member of exactly this name, whatever the last argument says; for any other text the default.</summary>
    public static T TryParseEnum<T>(string? k, T defaultEnum, bool ignoreCase = false) where T : struct, Enum =>
        k is not null && Enum.IsDefined(typeof(T), k) ? Enum.Parse<T>(k, ignoreCase) : defaultEnum;

    /// <summary>Whether a table cell says that there is nothing.</summary>
    public static bool IsConfigStringNull(string? str) => string.IsNullOrWhiteSpace(str) || str.AsSpan().Trim() is "_null";

    public static string CarveEndNum(string str)
    {
        int end = str.Length;
        while (end > 0 && char.IsNumber(str[end - 1])) end--;
        return str[..end];
    }

    public static int CountChar(string str, char ch) => str.AsSpan().Count(ch);

    /// <summary>Splits "host:port".</summary>
    public static void ParseHost(string host, out string addr, out int port)
    {
        string[] parts = host.Split(':');
        if (parts.Length < 2) throw new FormatException($"'{host}' has no port. Expected: host:port");
        addr = parts[0];
        port = int.Parse(parts[1], CultureInfo.InvariantCulture);
    }

    public static string StackTrace() => string.Concat(new StackTrace(0, true).GetFrames().Select(frame =>
        $"\r\n FileName: {frame.GetFileName()} FullName: {frame.GetMethod()?.DeclaringType?.FullName}" +
        $" Function: {frame.GetMethod()?.Name} Line: {frame.GetFileLineNumber()}"));

    /// <summary>
    /// Whether two characters count as the same in a forbidden word: case, and look-alikes such as 1 and l, don't matter.
    /// </summary>
    public static bool SameCharForBadWord(char a, char b) => Plain(a) == Plain(b);

    /// <summary>Where the pattern begins in the text, overlaps included, by the measure of <see cref="SameCharForBadWord"/>.</summary>
    public static List<int> KMPSearch(string text, string pattern)
    {
        var found = new List<int>();
        if (pattern.Length == 0) return found;

        string plainText = Plain(text), plainPattern = Plain(pattern);
        var lpsArray = new int[pattern.Length];
        LongestPrefixSuffix(plainPattern, lpsArray);
        for (int i = 0, matched = 0; i < text.Length; i++)
        {
            matched = ExtendMatch(plainPattern, lpsArray, matched, plainText[i]);
            if (matched < pattern.Length) continue;
            found.Add(i + 1 - matched);
            matched = lpsArray[matched - 1];
        }
        return found;
    }

    /// <summary>Fills the Knuth-Morris-Pratt failure table: the length of the longest proper prefix that ends at each place.</summary>
    public static void LongestPrefixSuffix(string pattern, int[] lpsArray)
    {
        for (int i = 0; i < pattern.Length; i++) lpsArray[i] = i == 0 ? 0 : ExtendMatch(pattern, lpsArray, lpsArray[i - 1], pattern[i]);
    }

    /// <summary>How many characters of the pattern match once the next letter is read.</summary>
    static int ExtendMatch(string pattern, int[] lpsArray, int matched, char letter)
    {
        while (matched > 0 && pattern[matched] != letter) matched = lpsArray[matched - 1];
        return pattern[matched] == letter ? matched + 1 : 0;
    }

    static string Plain(string text) => string.Create(text.Length, text, static (plain, text) =>
    {
        for (int i = 0; i < plain.Length; i++) plain[i] = Plain(text[i]);
    });

    static char Plain(char letter) => char.ToLowerInvariant(letter) switch
    {
        '0' => 'o',
        '1' or 'i' or 'ı' or 'İ' => 'l',
        var other => other,
    };
}
