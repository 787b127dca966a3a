using System.Reflection;
using System.Text;
using System.Text.Json.Nodes;

namespace FernWick.Game.Tests;

public sealed class DialogLayoutTests : DialogSweep
{
    /// <summary>A language that isn't translated lends its column to the pseudo-language.</summary>
    const string Pseudo = "TR";

    static readonly (string Name, float Ratio)[] Shapes = [("16:9", 16 / 9f), ("21:9", 64 / 27f), ("4:3", 4 / 3f)];

    static TestGame StartWithPseudoLanguage() => new(new() { Tables = { ["string"] = AddPseudoLanguage } });

    [Theory]
    [MemberData(nameof(OverHome))]
    public void It_opens_fits_follows_the_language_and_closes(string id)
    {
        using TestGame game = StartWithPseudoLanguage();
        List<string> faults = [.. FindMissingSample(Open(game, id)), .. FindUntranslated(game)];
        game.CloseDialogs();
        foreach (string language in (string[])["EN", Pseudo])
        {
            QLocalizationManager.Instance.CurrentLang = language;
            foreach ((string shape, float ratio) in Shapes)
            {
                game.World.Root.SizeDelta = new(World.ReferenceHeight * ratio, World.ReferenceHeight);
                faults.AddRange(OpenAndClose(game, id).Select(fault => $"{shape} {language}: {fault}"));
            }
        }
        AssertNone(faults);
    }

    static List<string> OpenAndClose(TestGame game, string id)
    {
        QGameDialogBase dialog = Open(game, id);
        game.Wait(1);
        List<string> faults = dialog.IsAlive ? [.. LayoutCheck.FaultsOf(dialog.Node)] : [];
        game.Ui.PopDialog(dialog);
        if (!game.ComesTrue(() => !dialog.IsAlive, 3)) faults.Add("doesn't close");
        game.CloseDialogs();
        return faults;
    }

    /// <summary>A dialog that is handed data would be swept empty without a sample.</summary>
    static IEnumerable<string> FindMissingSample(QGameDialogBase dialog)
    {
        MethodInfo[] own = Array.FindAll(dialog.GetType().GetMethods(), method => method.DeclaringType != typeof(QGameDialogBase));
        bool needsData = Array.Exists(own, method => method.Name.ToUpperInvariant() is "INIT" or "INITIALIZE"
            && method.GetParameters().Any(given => !given.IsOptional));
        if (needsData && !Array.Exists(own, method => method.Name == nameof(dialog.ShowSample)))
            yield return $"{dialog.GetType().Name} is handed data and has no ShowSample";
    }

    static List<string> FindUntranslated(TestGame game)
    {
        HashSet<string> english = [.. game.Tables.GetString().entries.Select(row => row.En).Where(text => Accent(text) != text)];
        QLocalizationManager.Instance.CurrentLang = Pseudo;
        var labels = new List<Label>();
        game.Ui.contentTrans.GetAllBelow(labels);
        return [.. labels.Where(label => english.Contains(label.Text)).Select(label => $"{label.Node.Path} stays English: {label.Text}")];
    }

    /// <summary>English with accents, and two fifths more of it.</summary>
    static void AddPseudoLanguage(JsonArray rows)
    {
        foreach (JsonNode? row in rows)
            row!["tr"] = (string?)row["id"] == "TID_LANGUAGE_AVAILABLE" ? "1" : Lengthen((string)row["en"]!);
    }

    static string Accent(string text) => text.Replace('a', 'ä').Replace('e', 'é').Replace('o', 'ö').Replace('u', 'ü');

    static string Lengthen(string text)
    {
        var longer = new StringBuilder(Accent(text));
        for (int left = text.Length * 2 / 5; left > 0; left -= 4) longer.Append(left > 4 ? " ñöx" : "ñ");
        return longer.ToString();
    }
}
