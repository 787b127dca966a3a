using QMatch3;

namespace FernWick.Game;

/// <summary>All that one run of the game depends on. The program, the benchmarks and the tests make their worlds here.</summary>
public sealed record GameSetup(ContentFiles Content, DataFolder Data)
{
    public const string PreferencesFile = "preferences.json";

    static GameSetup() => QTableManager.OfRunningGame = static () => World.IsRunning ? World.Current.Find<QTableManager>() : null;

    public IClock Clock { get; init; } = new SystemClock();

    /// <summary>Makes all random numbers repeatable.</summary>
    public int? Seed { get; init; }

    /// <summary>Null takes those of the data folder.</summary>
    public GameSettings? Settings { get; init; }

    public Platform Platform { get; init; } = new();

    /// <summary>Where the game loads its tables into. Games that run side by side each need their own.</summary>
    public QTableManager Tables { get; init; } = QTableManager.Shared;

    /// <summary>Makes the world, ready for <see cref="FernWickGame.Begin"/>, and leaves it the current one of this thread.</summary>
    public World CreateWorld()
    {
        var world = new World(Clock);
        world.Provide(Content);
        world.Provide(Data);
        world.Provide(Platform);
        world.Provide(Settings ?? GameSettings.Read(Data.Root));
        world.Provide(new Preferences(Data.ClearPathOf(PreferencesFile)));
        world.Provide<ITextIds>(new TextIds());
        world.Get<Pictures>().OptionalPrefix = "Bundle/"; // downloadable pictures lie in the same place as the rest
        world.Get<Pointer>();
        ProvideTables(world);
        ProvideChance(world);
        RuleLog.OnError = Log.Error;
        RuleLog.OnInfo = Log.Info;
        OutsideServices.Provide(world);
        return world;
    }

    void ProvideTables(World world)
    {
        // Tools that show one thing run without the bundle manager.
        Tables.ReadText = path =>
            QResourceManager.HasBundles ? QResourceManager.Instance.CreateSync<string>(path) : Content.ReadText(path + ".json");
        Tables.LogError = Log.Error;
        world.Provide(Tables);
    }

    void ProvideChance(World world)
    {
        if (Seed is not { } seed) return;
        var random = new Random(seed);
        world.Provide(random);
        QEraseRandom.SetSeed(random.Next());
    }
}
