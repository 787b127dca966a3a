using QMatch3;

namespace FernWick.Game.Tests;

public sealed class LevelScriptTests
{
    [Fact]
    public void Play_goes_on_over_the_pages_of_a_level()
    {
        using var game = new TestGame(new() { Level = 20 });
        game.StartLevel("20");
        QEraseRuntimeData run = QEraseManager.Instance.eraseController!.eraseRuntime;
        Assert.True(run.HasNextPage());

        game.Run("play");
        Assert.True(run.isInMainPage && (run.goal.IsTargetFinished() || run.IsLevelEnded()));
    }
}
