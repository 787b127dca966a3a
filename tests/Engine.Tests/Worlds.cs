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
}
