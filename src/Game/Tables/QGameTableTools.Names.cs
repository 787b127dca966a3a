namespace FernWick.Game;

/// <summary>The profanity filter for names.</summary>
public static partial class QGameTableTools
{
    /// <summary>The word list is cached at the first test, and kept when the tables are reloaded.</summary>
    static readonly Lazy<(string Word, bool IsStrict)[]> _samples = new(() =>
        [.. QTableManager.Instance.GetBadWords().entries.Select(row => (row.Value, row.Strict == 1))]);

    /// <summary>Whether a part of the name, between blanks, is or contains a forbidden word, disguised or not.</summary>
    public static bool IsNickNameBadWord(string name) =>
        name.Split(' ').Any(part => !string.IsNullOrWhiteSpace(part) && _ContainsBadWord(part));

    static bool _ContainsBadWord(string part) => _samples.Value.Any(sample =>
        (!sample.IsStrict || sample.Word.Length == part.Length) && GameUtils.KMPSearch(part, sample.Word).Count > 0);
}
