namespace FernWick.Game;

/// <summary>
/// Chooses the implementation of each service outside the game. This is the only place that does: the features know the interfaces alone,
/// and a test provides its own in their place afterwards.
/// </summary>
static class OutsideServices
{
    /// <summary>The world has its content, data folder, settings and preferences by now, but no tables and no record yet.</summary>
    public static void Provide(World world)
    {
        if (world.Get<GameSettings>().PracticeStore) world.Provide<IStore>(new PracticeStore(world.Get<Preferences>()));
        if (world.Get<GameSettings>().PracticeAds) world.Provide(AdNetworks.Practice());
        world.Provide<IAnalyticsService>(new AnalyticsFile(world.Get<DataFolder>(), world.Clock));

        // The practice network's people live on the server inside the game; an outside server doesn't know them.
        if (world.Get<GameSettings>() is { PracticeNetwork: true, MainServers: [] })
            world.Provide<ISocialNetwork>(new PracticeNetwork(world.Get<Preferences>()));

        string pictures = world.Get<Platform>().PicturesFolder ?? world.Get<DataFolder>().PathOf("Pictures");
        world.Provide<IGallery>(new FolderGallery(world, pictures));
    }
}
