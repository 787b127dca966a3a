using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text.Json;

namespace FernWick.Engine;

/// <summary>
/// What is said when the game can't start or breaks down, in the system's language. The texts are part of the program, because its content
/// may be what is missing. <c>StartTexts.json</c> has them by the names of cultures, such as "de" or "zh-Hant".
/// </summary>
public static class StartTexts
{
    const string English = "en";

    public static string Title => Find();
    public static string Quit => Find();
    public static string Damaged => Find();
    public static string Failed => Find();
    public static string Running => Find();
    public static string NoHome => Find();
    public static string NoWindow => Find();
    public static string Incomplete => Find();
    public static string Crashed(string logFile) => string.Format(CultureInfo.InvariantCulture, Find(), logFile);
    public static string NoFolder(string folder) => string.Format(CultureInfo.InvariantCulture, Find(), folder);

    /// <summary>"zh-TW" takes the text of "zh-Hant", its parent.</summary>
    static string Find([CallerMemberName] string name = "")
    {
        using Stream file = typeof(StartTexts).Assembly.GetManifestResourceStream("StartTexts.json")!;
        using JsonDocument rows = JsonDocument.Parse(file);
        JsonElement row = rows.RootElement.EnumerateArray().First(row => row.GetProperty("text").GetString() == name);
        for (CultureInfo culture = CultureInfo.CurrentUICulture; culture.Name.Length > 0; culture = culture.Parent)
            if (row.TryGetProperty(culture.Name, out JsonElement text)) return text.GetString()!;
        return row.GetProperty(English).GetString()!;
    }
}
