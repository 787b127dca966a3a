/*
 * Puts each text of a table into the one label of a template that shows it, and measures how far
 * the font must shrink. The theory's rows join a key of Texts to a template and to the name of a
 * label node in it. The template is built once per row under a hidden node, and its text is then
 * replaced for each language and id. Faults are gathered, so one run lists them together.
 */
namespace FernWick.Game.Tests;

/// <summary>
/// Labels that show many texts, one at a time: the sweep over the dialogs sees only one of them. Each text must fit, in each language.
/// </summary>
public sealed class TextRoomTests
{
    /// <summary>What a player may be called, at the longest.</summary>
    const string LongName = "Wilhelmina Woo";

    static readonly QTableManager Tables = QTableManager.Instance;

    /// <summary>
    /// The values are functions so that the tables are read when a test asks, after its game has
    /// been made, and not when the class is initialised.
    /// </summary>
    static readonly Dictionary<string, Func<IEnumerable<string?>>> Texts = new()
    {
        ["speeches"] = () => Tables.GetStoryContent().entries.Where(step => step.Type is 0).Select(step => step.Content),
        ["thoughts"] = () => Tables.GetStoryContent().entries.Where(step => step.Type is 1).Select(step => step.Content),
        ["answers"] = () => Tables.GetStoryContent().entries.SelectMany(step => step._Option),
        ["lessons"] = () => Tables.GetString().entries.Select(text => text.Id)
            .Where(id => id.StartsWith("TID_UI_INTRO_", StringComparison.Ordinal)),
        ["styles"] = () => Tables.GetFurniture().entries.Select(style => style.Title),
        ["places"] = () => Tables.GetFurnitureGroup().entries.Select(place => place.Title),
        ["quests"] = () => Tables.GetDailyQuest().entries.Select(quest => quest.Desc),
        ["items"] = () => Tables.GetItem().entries.Select(item => item.Title),
        ["presents"] = () => Tables.Get7daysLogin().entries.SkipLast(1) // the last one has a larger card
            .Select(day => Tables.GetItemByID(day.ItemId)?.Title),
    };

    [Theory]
    [InlineData("speeches", "Dialogs/Parts/Story_Speech", "txtContent")]
    [InlineData("thoughts", "Dialogs/Main_Story_Type_1_Dialog", "txtContent")]
    [InlineData("answers", "Dialogs/Main_Story_Type_2_Dialog", "txtOption1")]
    [InlineData("lessons", "Prefabs/Intro/IntroMaskLayer", "msg")]
    [InlineData("styles", "Dialogs/Parts/Style_Card", "title")]
    [InlineData("places", "Dialogs/Parts/Place_Offer", "furnitureGroupNameText")]
    [InlineData("quests", "Dialogs/Parts/Quest_Row", "txtTaskDesc")]
    [InlineData("items", "Dialogs/Parts/Chest_Card", "txtRewardName")]
    [InlineData("presents", "Dialogs/Parts/Seven_Day", "nameLabel")]
    public void Every_text_has_room(string texts, string template, string name)
    {
        using var game = new TestGame();
        // The hidden parent has the size of the screen, so that parts sized by their parent get a
        // realistic width.
        Node shown = Templates.Make(template, new Node("hidden", active: false) { Size = game.World.Root.Size });
        var labels = new List<Label>();
        // Inactive nodes must be included, because the parent is inactive.
        shown.GetAllBelow(labels, inactiveToo: true);
        Label label = labels.Find(label => label.Node.Name == name)!;
        // Empty cells and ids without a row in the string table are dropped, and an id used
        // several times is measured once.
        string[] ids = [.. Texts[texts]().OfType<string>().Where(id => Tables.GetStringByID(id) is not null).Distinct()];
        // Without this, a source that yields nothing would pass without measuring a text.
        Assert.NotEmpty(ids);

        var faults = new List<string>();
        foreach (string language in QLocalizationManager.AllCodes)
        {
            QLocalizationManager.Instance.CurrentLang = language;
            foreach (string id in ids)
            {
                // The placeholder stands in the translated text, so the name can only be put in
                // after translating.
                label.Text = QLocalizationManager.Instance.Translate(id, 100).Replace("{_player_name}", LongName, StringComparison.Ordinal);
                // The layout has to be arranged after the text is set and before the fitting size
                // is read, or the scale would belong to the text before.
                Layout.ArrangeBelow(shown);
                // A label of full size 30 that must shrink to 24 has a scale of 0.8, reported as
                // 80% if that is below the least scale.
                float scale = label.FittingSize / label.FullSize;
                if (scale < LayoutCheck.LeastScale) faults.Add($"{language} {id}: {scale:P0} in {label.Node.Size}: {label.Text}");
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }
}
