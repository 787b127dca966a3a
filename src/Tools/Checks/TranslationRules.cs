using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace FernWick.Tools;

/// <summary>Each language that players can choose has all texts, with all that the English ones hold besides their words.</summary>
sealed partial class TranslationRules : ContentRules
{
    const QTableString._ID English = QTableString._ID.ID_EN, Thai = QTableString._ID.ID_TH;

    /// <summary>Shorter texts may be the same in two languages.</summary>
    const int LeastBlanks = 3;

    const string Headlines = "Baloo2_800ExtraBold", Sentences = "Nunito_700Bold";

    readonly HashSet<int> _shown = [];
    Fonts _fonts = null!;

    public override void Check()
    {
        _fonts = new Fonts(Files);
        QTableString.Entry? available = Tables.GetStringByID("TID_LANGUAGE_AVAILABLE");
        foreach (QTableString.Entry text in Tables.GetString().entries)
        {
            CheckLetters(text, English);
            for (QTableString._ID language = English + 1; language < QTableString._ID.MAX_RECORD; language++)
                if (text.strCol[(int)language].Length > 0) CheckTranslation(text, language);
                else if (available?.strCol[(int)language] != "0") Fault(text, language, "empty: players would see the id");
            foreach (string code in text.Status.Split(' ', StringSplitOptions.RemoveEmptyEntries)) CheckWaiting(text, code);
        }
    }

    void CheckTranslation(QTableString.Entry text, QTableString._ID language)
    {
        string english = text.strCol[(int)English], translated = text.strCol[(int)language];
        Compare("places for values", TextRules.Placeholder(), distinct: true);
        Compare("tags", TextRules.Tag());
        Compare("line breaks", LineBreak());
        CheckLetters(text, language);
        if (language == Thai && UnbrokenThai().Match(translated) is { Success: true } run)
            Fault(text, language, $"no place to break in '{run.Value}': put U+200B between the words");
        string code = Tables.GetString().Columns.Keys[(int)language];
        if (translated == english && english.Count(' ') >= LeastBlanks && !text.Status.Split(' ').Contains(code))
            Fault(text, language, $"still English: translate it, or list '{code}' in the status");

        void Compare(string what, Regex part, bool distinct = false)
        {
            string[] wanted = Find(english), found = Find(translated);
            if (!wanted.SequenceEqual(found))
                Fault(text, language, $"the {what} are not those of English: {List(found)} for {List(wanted)}");

            string[] Find(string from)
            {
                IEnumerable<string> parts = part.Matches(from).Select(match => match.Value.Replace("\n", "\\n", StringComparison.Ordinal));
                return [.. (distinct ? parts.Distinct() : parts).Order(StringComparer.Ordinal)];
            }
        }
    }

    static string List(string[] parts) => parts.Length == 0 ? "none" : string.Join(' ', parts);

    /// <summary>A computer without fonts of its own shows an empty box for a letter that the game's faces lack.</summary>
    void CheckLetters(QTableString.Entry text, QTableString._ID language)
    {
        foreach (Rune letter in text.strCol[(int)language].EnumerateRunes())
            if (!Rune.IsWhiteSpace(letter) && !Rune.IsControl(letter) && Rune.GetUnicodeCategory(letter) != UnicodeCategory.Format
                && !_shown.Contains(letter.Value) && !TryShow(letter.Value))
                Fault(text, language, $"no typeface of the game has '{letter}' (U+{letter.Value:X4}): art/ui/script_fonts.py cuts them");
    }

    bool TryShow(int letter) =>
        _fonts.IsPackaged(Headlines, letter) && _fonts.IsPackaged(Sentences, letter) && _shown.Add(letter);

    /// <summary>The status lists the languages in which the English text still stands in for a translation.</summary>
    void CheckWaiting(QTableString.Entry text, string code)
    {
        if (!Enum.TryParse("ID_" + code, ignoreCase: true, out QTableString._ID language) || language <= English)
            Fault(text, "status", $"'{code}' is no language: list those that still hold the English text, like 'de fr'");
        else if (text.strCol[(int)language] != text.En)
            Fault(text, "status", $"'{code}' is translated, or its English text is an old one");
    }

    void Fault(QTableString.Entry text, QTableString._ID language, string what) =>
        Fault(text, Tables.GetString().Columns.Keys[(int)language], what);

    [GeneratedRegex(@"\n|\\n")] private static partial Regex LineBreak();

    /// <summary>Thai words have up to about twenty letters, and no blanks between them.</summary>
    [GeneratedRegex(@"[\u0E01-\u0E5B]{25,}")] private static partial Regex UnbrokenThai();
}
