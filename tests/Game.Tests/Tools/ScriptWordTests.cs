using QMatch3;

namespace FernWick.Game.Tests;

public sealed class ScriptWordTests
{
    [Fact]
    public void Play_waits_for_the_level_and_goes_on_over_its_pages()
    {
        using var game = new TestGame(new() { Level = 20 });
        LevelShortcut.Start(game.World, "20");
        Assert.True(QEraseManager.Instance.eraseController!.eraseRuntime.HasNextPage());

        game.Run("play").Until(() => game.Top is QM3GameLevelCompleteDialog or QM3GameContinueDialog, 60);
    }

    [Fact]
    public void Play_gives_up_behind_a_lesson()
    {
        using var game = new TestGame(new() { Lessons = true });
        game.Press("uiMatch3").Until<QM3PregameDialog>();
        game.Press("playButton").Until(() => game.Shows("guideNode"));
        Assert.Contains("'guideNode' is there", Assert.ThrowsAny<Exception>(() => game.Run("play")).Message);
    }

    [Fact]
    public void Skipping_waits_for_the_record()
    {
        using var game = new TestGame(new() { Lessons = true, Stories = true, WaitsForHome = false });
        game.Run("skip stories\nskip lessons").Until<QMainDialog>(60);
        Assert.IsType<QMainDialog>(game.Wait(3).Top);
    }
}
