namespace FernWick.Game.Tests;

/// <summary>What a frame costs with every feature on. Memory needs the real window: the bench "evening" measures it.</summary>
public sealed class FrameCostTests : IDisposable
{
    const int MostDrawCalls = 60;

    /// <summary>Frames in which something may begin while the player does nothing: a hint, or a save.</summary>
    const int Eventful = 2;

    // On a Friday, so that the weekly challenge is open.
    readonly TestGame _game = new(new() { Level = 16, Date = ScriptTime.UsualDate.AddDays(4) });

    public void Dispose() => _game.Dispose();

    [Fact]
    public void No_main_screen_takes_too_many_draw_calls_or_allocates_in_most_frames()
    {
        string[][] ways =
        [
            [], ["uiShop"], ["uiShop", "more"], ["quests"], ["goLevelChestOpenable"], ["sevenDays"], ["calendar"], ["uiHome"],
            ["uiSettings"], ["fold", "mail"], ["uiMatch3"], ["challenge", "start"],
        ];
        foreach (string[] way in ways)
        {
            _game.CloseDialogs();
            foreach (string button in way) _game.Press(button);
            _game.Wait(2);
            int calls = new FrameDrawer(_game.World).Draw();
            Assert.True(calls <= MostDrawCalls, $"After [{string.Join(", ", way)}] there are {calls} draw calls.");
            // On a busy machine more may begin in these frames, but not each time.
            List<long> allocations;
            int tries = 0;
            do allocations = AllocationsOfQuietFrames(30);
            while (allocations.Count > Eventful && ++tries < 5);
            Assert.True(allocations.Count <= Eventful,
                $"After [{string.Join(", ", way)}] frames allocate {string.Join(", ", allocations)} bytes.");
        }
    }

    [Fact]
    public void Frames_at_home_allocate_nothing_between_the_ticks_of_its_countdowns()
    {
        _game.Record.energyData.DecreaseEnergy(20);
        _game.CloseDialogs().Wait(5);
        foreach (string button in (string[])["sevenDays", "quests", "calendar", "challenge", "uiBeginnerPack", "uiChest", "cdValue"])
            Assert.True(_game.Shows(button), button);

        Assert.InRange(AllocationsOfQuietFrames().Count, 0, Eventful);
    }

    [Fact]
    public void Frames_allocate_nothing_while_the_player_thinks()
    {
        _game.StartLevel("16").Wait(10);

        Assert.InRange(AllocationsOfQuietFrames().Count, 0, Eventful);
    }

    /// <summary>The bytes of each frame that has allocated, though all texts have stayed as they were.</summary>
    List<long> AllocationsOfQuietFrames(int frames = 300)
    {
        List<Label> labels = [];
        World world = _game.World;
        world.Root.GetAllBelow(labels, inactiveToo: true);
        var drawer = new FrameDrawer(world);
        List<long> allocations = [];
        for (int frame = -60; frame < frames; frame++)
        {
            string[] texts = [.. labels.Select(label => label.Text)];
            long before = GC.GetAllocatedBytesForCurrentThread();
            world.Step(1 / 60.0);
            drawer.Draw();
            long bytes = GC.GetAllocatedBytesForCurrentThread() - before;
            if (frame >= 0 && bytes > 0 && labels.Select(label => label.Text).SequenceEqual(texts)) allocations.Add(bytes);
        }
        return allocations;
    }
}
