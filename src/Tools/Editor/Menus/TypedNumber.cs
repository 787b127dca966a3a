using System.Globalization;

namespace QMatch3Editor;

/// <summary>What is typed into the editor stays a text until it is used.</summary>
static class TypedNumber
{
    /// <summary>The rules add weights up in 32 bits.</summary>
    public const int MostWeight = 1_000_000;

    public static int OrZero(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out int number) ? number : 0;

    /// <param name="field">The caption by which the message names the field.</param>
    /// <exception cref="FormatException">The text is no whole number in that range.</exception>
    public static int Strict(string text, string field, int least, int most) =>
        int.TryParse(text, CultureInfo.InvariantCulture, out int number) && number >= least && number <= most
            ? number
            : throw new FormatException(ToolGui.WrongNumber(field, text, least, most));
}
