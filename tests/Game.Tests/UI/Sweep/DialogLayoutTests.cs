/*
 * Opens dialogs and screens in each language and screen shape, and collects layout faults instead
 * of stopping at the first. InEachShapeAndLanguage drives the sweep and calls back for the faults
 * of each combination. For dialogs, OpenAndClose is that callback, after a first opening has been
 * checked for sample data and untranslated labels. The language belongs to a shared manager and
 * stays as last set, so each check sets its own.
 */
using System.Reflection;

namespace FernWick.Game.Tests;

public sealed class DialogLayoutTests : DialogSweep
{
    /// <summary>Hardly any of its texts are those of English.</summary>
    const string Foreign = "RU";

    /// <summary>
    /// The ratio 64/27 is about 2.37, a little wider than 21/9, which is about 2.33.
    /// </summary>
    static readonly (string Name, float Ratio)[] Shapes = [("16:9", 16 / 9f), ("21:9", 64 / 27f), ("4:3", 4 / 3f)];

    [Theory]
    [MemberData(nameof(OverHome))]
    public void It_opens_fits_follows_the_language_and_closes(string id)
    {
        using var game = new TestGame();
        // The order matters: the first spread opens the dialog, and the second reads the labels
        // that are then on screen.
        List<string> faults = [.. FindMissingSample(Open(game, id)), .. FindUntranslated(game)];
        game.CloseDialogs();
        faults.AddRange(InEachShapeAndLanguage(game, () => OpenAndClose(game, id)));
        AssertNone(faults);
    }

    [Theory]
    [InlineData("")]        // the home
    [InlineData("3")]
    [InlineData("w1")]      // a weekly stage tells its moves
    public void A_screen_fits_while_the_language_changes(string level)
    {
        using var game = new TestGame(new() { Level = 30 });
        if (level != "") game.StartLevel(level);
        AssertNone([.. InEachShapeAndLanguage(game, () =>
        {
            game.Wait(0.1);
            return LayoutCheck.TextFaultsOf(game.Ui.GetTop()!.Node);
        })]);
    }

    /// <summary>
    /// Runs lazily: a language and shape are set only when the caller asks for the next fault, so
    /// the result must be enumerated to the end for the sweep to happen.
    /// </summary>
    static IEnumerable<string> InEachShapeAndLanguage(TestGame game, Func<IEnumerable<string>> findFaults)
    {
        foreach (string language in QLocalizationManager.AllCodes)
        {
            QLocalizationManager.Instance.CurrentLang = language;
            foreach ((string shape, float ratio) in Shapes)
            {
                // The height stays fixed and only the width follows the ratio.
                game.World.Root.SizeDelta = new(World.ReferenceHeight * ratio, World.ReferenceHeight);
                foreach (string fault in findFaults()) yield return $"{shape} {language}: {fault}";
            }
        }
    }

    static List<string> OpenAndClose(TestGame game, string id)
    {
        QGameDialogBase dialog = Open(game, id);
        game.Wait(1);
        // A dialog may have closed by itself within the second, and then there is no layout left
        // to measure.
        List<string> faults = dialog.IsAlive ? [.. LayoutCheck.FaultsOf(dialog.Node)] : [];
        game.Ui.PopDialog(dialog);
        if (!game.ComesTrue(() => !dialog.IsAlive, 3)) faults.Add("doesn't close");
        game.CloseDialogs();
        return faults;
    }

    /// <summary>A dialog that is handed data would be swept empty without a sample.</summary>
    static IEnumerable<string> FindMissingSample(QGameDialogBase dialog)
    {
        // An override of ShowSample counts as the dialog's own, because its declaring type is the
        // derived class.
        MethodInfo[] own = Array.FindAll(dialog.GetType().GetMethods(), method => method.DeclaringType != typeof(QGameDialogBase));
        bool needsData = Array.Exists(own, method => method.Name.ToUpperInvariant() is "INIT" or "INITIALIZE"
            && method.GetParameters().Any(given => !given.IsOptional));
        if (needsData && !Array.Exists(own, method => method.Name == nameof(dialog.ShowSample)))
            yield return $"{dialog.GetType().Name} is handed data and has no ShowSample";
    }

    static List<string> FindUntranslated(TestGame game)
    {
        // Rows that read the same in Russian and English are left out, since a label showing them
        // would look untranslated either way.
        HashSet<string> english = [.. game.Tables.GetString().entries.Where(row => row.Ru != row.En).Select(row => row.En)];
        QLocalizationManager.Instance.CurrentLang = Foreign;
        var labels = new List<Label>();
        game.Ui.contentTrans.GetAllBelow(labels);
        return [.. labels.Where(label => label.Tags && english.Contains(label.Text))
            .Select(label => $"{label.Node.Path} stays English: {label.Text}")];
    }
}
