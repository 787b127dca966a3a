using System.Diagnostics;

namespace FernWick.Engine.Tests;

static class Worlds
{
    /// <summary>A world with the pictures, fonts, sounds and theme that the game ships.</summary>
    public static World WithContent()
    {
        var world = new World(new SetClock());
        world.Provide(new ContentFiles(ContentFiles.FindRoot()));
        return world;
    }

    /// <summary>Steps the world while other threads work. The deadline is generous, because a busy machine must not fail a test.</summary>
    public static void WaitUntil(this World world, Func<bool> condition)
    {
        var waited = Stopwatch.StartNew();
        while (!condition())
        {
            Assert.True(waited.Elapsed.TotalSeconds < 60, "Still waiting after a minute.");
            Thread.Sleep(10);
            world.Step(0.01);
        }
    }
}
