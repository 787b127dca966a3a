namespace FernWick.Game.Tests;

public sealed class PlayerNameTests
{
    [Theory]
    [InlineData("abcdefghijklmnopqrst", "abcdefghijklmno")]
    [InlineData("一二三四五六七八九十", "一二三四五六七八")] // each counts twice
    [InlineData("Ann😀a👩‍🍳 ❤️3️⃣🇫🇷", "Anna ")]
    [InlineData("さくら–ぼう", "さくら–ぼう")] // between the pictographs lie whole alphabets
    [InlineData("abcdefghijklmn𠮷x", "abcdefghijklmn𠮷")] // one character of two units
    public void Typed_text_loses_pictures_and_what_is_too_long(string typed, string kept) => Assert.Equal(kept, PlayerName.Clean(typed));

    [Theory]
    [InlineData("Mia 2", true)]
    [InlineData("", false)]
    [InlineData("Mia#", false)]
    [InlineData("Mia.", false)]
    [InlineData("Mia ", false)]
    [InlineData("M/ia", false)]
    public void Some_names_are_refused(string name, bool isAllowed) => Assert.Equal(isAllowed, PlayerName.InputValidation(name));

    [Fact]
    public void The_scene_behind_the_first_question_hides_the_home_all_the_time()
    {
        using var game = new TestGame();
        QMainNameChangeDialog naming = game.Ui.PushDialog(Dialogs.Main_Name_Change_Dialog)!;
        naming.InitForFTE("");
        for (int frame = 0; frame < 30; frame++)
        {
            Assert.Equal((1, 1), (naming.Node.Alpha, naming.scene.Node.Alpha));
            if (frame == 15) game.Ui.PushDialog(Dialogs.Main_Settings_Dialog); // as after a late login, a panel comes between
            game.Step();
        }
    }

    [Theory]
    [InlineData(1440)]
    [InlineData(1920)]
    [InlineData(2520)]
    public void The_story_asks_for_the_name_without_moving_its_scene(float width)
    {
        using var game = new TestGame(new() { Stories = true });
        game.World.Root.Size = new(width, 1080);
        game.Until(() =>
        {
            if (game.Top is QStoryDialogBase page) page.Delay(0, () => page.OnContinue(force: false));
            return game.Top is QMainNameChangeDialog;
        });
        Image told = game.Find<QStoryDialogBase>()!.imgBg, asked = game.Find<QMainNameChangeDialog>()!.scene;
        for (int frame = 0; frame < 20; frame++)
        {
            Assert.Equal((told.Picture!.Path, told.Node.WorldRect), (asked.Picture!.Path, asked.Node.WorldRect));
            game.Step();
        }
    }
}
