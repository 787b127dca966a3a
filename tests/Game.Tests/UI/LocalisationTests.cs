namespace FernWick.Game.Tests;

public sealed class LocalisationTests : IDisposable
{
    const string Id = "TID_UI_OK", Available = "TID_LANGUAGE_AVAILABLE";

    readonly TestGame _game = new();

    static QLocalizationManager Texts => QLocalizationManager.Instance;

    public LocalisationTests()
    {
        Write(Available, QTableString._ID.ID_DE, "1");
        Write(Available, QTableString._ID.ID_CH, "1");
        Write(Available, QTableString._ID.ID_CHS, "1");
        Texts.Init();
    }

    public void Dispose() => _game.Dispose();

    static void Write(string id, QTableString._ID language, string text) =>
        QTableManager.Instance.GetStringByID(id)!.strCol[(int)language] = text;

    [Theory]
    [InlineData("Level {0}", "Level 5")]
    [InlineData("{0} of {1}", "{0} of {1}")]    // too few values
    [InlineData("one\\ntwo", "one\ntwo")]
    [InlineData("", Id)]                        // not translated yet
    public void Writes_the_value_into_the_text(string text, string shown)
    {
        Write(Id, QTableString._ID.ID_EN, text);
        QLocalizationManager.UpdateStringTable();
        Assert.Equal(shown, Texts.Translate(Id, 5));
    }

    [Fact]
    public void A_label_takes_the_typeface_of_a_language_that_has_one()
    {
        DirectoryInfo content = Directory.CreateTempSubdirectory("fonts");
        File.Create(Path.Combine(content.CreateSubdirectory("Built/Fonts").FullName, "GodoB.ttf")).Dispose();
        _game.World.Provide(new Fonts(new ContentFiles(content.FullName)));
        Write(Available, QTableString._ID.ID_KR, "1");
        Texts.Init();
        Label label = new Node("text").Add<Label>();
        QLocalizeLabel.SetText(label, Id);

        var faces = new List<string?>();
        foreach (string code in (string[])["KR", "DE"])
        {
            Texts.CurrentLang = code;
            faces.Add(label.Face);
        }
        content.Delete(recursive: true);
        Assert.Equal(["GodoB", null], faces);
    }

    [Fact]
    public void The_player_changes_the_language_in_a_level_and_finds_it_again_after_a_restart()
    {
        _game.StartLevel("3");
        _game.Ui.PushDialog(Dialogs.Main_Language_Dialog);
        _game.Wait(1).Press("JP").Wait(1);
        string home = QTableManager.Instance.GetStringByID("TID_UI_ROOMS")!.Jp;
        Assert.True(_game.Restart().ComesTrue(() => _game.Shows("uiHome"), 10));
        Assert.Equal(home, _game.Text("uiHome/label"));
    }

    [Fact]
    public void A_language_that_is_switched_off_becomes_English()
    {
        Write(Available, QTableString._ID.ID_DE, "0");
        Texts.Init();
        var told = new List<string>();
        Texts.LanguangeChangeEvent += told.Add;
        foreach (string code in (string[])["DE", "XX", "CH"]) Texts.CurrentLang = code;
        Assert.Equal(["EN", "EN", "CH"], told);
        Assert.Equal("TID_THAT_IS_MISSING", Texts.Translate("TID_THAT_IS_MISSING"));
    }

    [Fact]
    public void Labels_follow_the_language_unless_somebody_wrote_over_them()
    {
        Write(Id, QTableString._ID.ID_EN, "Level {0}");
        Write(Id, QTableString._ID.ID_DE, "Stufe {0}");
        Label follows = new Node("a").Add<Label>(), overwritten = new Node("b").Add<Label>(),
            hidden = new Node("c", active: false).Add<Label>();
        foreach (Label label in (Label[])[follows, overwritten, hidden]) QLocalizeLabel.SetText(label, Id, 5);
        overwritten.Text = hidden.Text = "Moss";

        Texts.CurrentLang = "DE";
        hidden.Node.SetActive(true);
        Assert.Equal(("Stufe 5", "Moss", "Moss"), (follows.Text, overwritten.Text, hidden.Text));
    }

    [Theory]
    [InlineData("CHS_title CH_title EN_title", "CH", "CH_title")]
    [InlineData("ch_title chs_title EN_title", "CHS", "chs_title")]
    [InlineData("EN_title CH_title", "DE", "EN_title CH_title")]    // none for it: all stay as they are
    public void Shows_the_picture_of_the_language(string children, string language, string shown)
    {
        var root = new Node("root");
        foreach (string name in children.Split(' ')) _ = new Node(name, root);
        root.Add<QLocalizationImageRoot>();
        Texts.CurrentLang = language;
        _game.Step();
        Assert.Equal(shown, string.Join(' ', root.Children.Where(child => child.ActiveSelf).Select(child => child.Name)));
    }
}
