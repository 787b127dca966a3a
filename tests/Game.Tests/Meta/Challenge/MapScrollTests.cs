using static FernWick.Game.Tests.ChallengePlay;

namespace FernWick.Game.Tests;

/// <summary>How the challenge's map moves and fills the window.</summary>
public sealed class MapScrollTests
{
    [Theory]
    [InlineData(1440)] // 4:3
    [InlineData(2520)] // 21:9
    [InlineData(3840)] // wider than it is painted
    public void Every_layer_covers_the_window_at_both_ends_and_the_stones_keep_to_the_land(int width)
    {
        using var game = new TestGame(Begun()).OpenMap();
        float stoneOnLand = OnLand(game, "stage1");
        game.World.Root.SizeDelta = new(width, 1080);

        foreach (string pull in (string[])["drag 100 500 1400 500", "drag 1400 500 100 500"])
        {
            for (int i = 0; i < 5; i++) game.Run(pull);
            foreach (string name in (string[])["sky", "clouds", "farHills", "nearHills", "land"])
            {
                Rect[] pictures = [.. game.Find(name)!.Children.Where(n => n.Get<Image>() is not null).Select(n => n.WorldRect)];
                Assert.True(pictures.Min(r => r.X) < 0.5f && pictures.Max(r => r.Max.X) > width - 0.5f, $"{name} after {pull}");
            }
            Assert.Equal(stoneOnLand, OnLand(game, "stage1"), 0.5f);
        }
        Assert.InRange(game.Find("box3")!.WorldPosition.X, width / 2, width);
    }

    [Fact]
    public void The_wheel_moves_near_layers_further_than_far_ones()
    {
        using var game = new TestGame(Begun()).OpenMap();
        var input = game.World.Get<InputState>();

        input.Move(new(960, 700));
        input.Scroll(-2);
        game.Wait(1);

        Assert.Equal([-252, -336, -437, -560, -728],
            ((string[])["clouds", "farHills", "nearHills", "land", "foreground"]).Select(name => MathF.Round(game.Find(name)!.Position.X)));
    }

    [Fact]
    public void Dragging_from_a_stone_opens_nothing_and_allocates_nothing()
    {
        using var game = new TestGame(Begun(position: 8)).OpenMap();
        var input = game.World.Get<InputState>();
        Vector2 start = game.Find("stage8")!.WorldPosition;
        input.Move(start);
        input.Press();

        // The game's clocks write a text now and then; most frames must be free.
        int allocating = 0;
        for (int frame = 0; frame < 240; frame++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            input.Move(start - new Vector2(frame * 3, 0));
            game.World.Step(1 / 240.0);
            if (frame >= 40 && GC.GetAllocatedBytesForCurrentThread() > before) allocating++;
        }
        input.Release();

        Assert.InRange(allocating, 0, 3);
        Assert.True(game.Find("stage8")!.WorldPosition.X < start.X - 600);
        Assert.IsType<QMainWeeklyChallengeDialog>(game.Wait(1).Top);
    }

    [Theory]
    [InlineData(0, "")]
    [InlineData(1, "0")]                  // a lone stop stands at the start
    [InlineData(3, "0 100 400")]
    [InlineData(5, "0 31 100 256 400")]   // between the keys the line is smooth
    public void Stops_are_spread_evenly_over_the_time_of_the_path(int count, string places)
    {
        World world = GameContent.CreateBareWorld();
        var map = new Node("map", world.Root);
        QMapPath path = new Node("path", map).Add(new QMapPath { curveX = [0, 100, 400], curveY = [0, 0, 0] });

        Assert.Equal(places, string.Join(' ', path.GetNodePositions(count, map).Select(point => (int)MathF.Round(point.X))));
    }

    static float OnLand(TestGame game, string stop) => game.Find("land")!.FromWorld(game.Find(stop)!.WorldPosition).X;
}
