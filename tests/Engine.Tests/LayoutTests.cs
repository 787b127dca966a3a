/*
 * Sets anchors, pivots, scales and layouts on nodes and reads back where they lie in the world.
 * Rectangles follow their parents at once, so several tests change the root's size and ask again
 * without a frame between. Those about Arrival do step the world, for its change takes time.
 */
namespace FernWick.Engine.Tests;

/// <summary>Where rectangles lie in the world.</summary>
public sealed class LayoutTests
{
    readonly World _world = Worlds.WithContent();

    [Theory] // parent: 400 x 200 with its middle at (960, 540); the child's size is 100 x 50 or what it adds to the stretch
    [InlineData(0.5f, 0.5f, 0.5f, 0.5f, 0.5f, 0, 0, 910, 515, 100, 50)]    // in the middle
    [InlineData(0, 0, 0, 0, 0, 10, 10, 770, 450, 100, 50)]                 // from the lower left corner
    [InlineData(1, 1, 1, 1, 1, 0, 0, 1060, 590, 100, 50)]                  // in the upper right corner
    [InlineData(0, 0, 1, 1, 0.5f, 0, 0, 710, 415, 500, 250)]               // stretched, and 100 x 50 beyond
    public void Anchors_hold(float ax, float ay, float bx, float by, float pivot, float x, float y,
        float left, float bottom, float width, float height)
    {
        var parent = new Node("p") { SizeDelta = new(400, 200) };
        var child = new Node("c", parent)
        {
            AnchorMin = new(ax, ay),
            AnchorMax = new(bx, by),
            Pivot = new(pivot),
            Position = new(x, y),
            SizeDelta = new(100, 50)
        };
        // The area between the anchors plus SizeDelta gives the size, and the pivot says which
        // point of the child is placed. Stretched: 400 + 100 by 200 + 50 round (960, 540), so the
        // left edge is 960 - 250 = 710 and the bottom 540 - 125 = 415.
        Assert.Equal(new Rect(left, bottom, width, height), child.WorldRect);
    }

    [Fact]
    public void Keeps_its_place_on_the_screen_when_it_changes_its_parent()
    {
        var first = new Node("a") { Position = new(100, 50), Scale = new(2, 2), Rotation = 30 };
        var second = new Node("b") { Position = new(-300, 20), Scale = new(0.5f, 0.5f), Rotation = -45 };
        var moved = new Node("c", first) { Position = new(10, 20), SizeDelta = new(30, 40), Rotation = 10 };
        // A corner moves with place, rotation and scale alike, while the pivot would show the
        // place alone. Both parents scale evenly, so the child can match its old shape without a
        // skew.
        Vector2 corner = moved.ToWorldPoint(moved.Rect.Max);
        moved.SetParent(second, keepPlace: true);
        Assert.True(Vector2.Distance(corner, moved.ToWorldPoint(moved.Rect.Max)) < 0.01f);
    }

    [Fact]
    public void Follows_the_shape_of_the_window()
    {
        var corner = new Node("c") { AnchorMin = Vector2.One, AnchorMax = Vector2.One, Pivot = Vector2.One, SizeDelta = new(10, 10) };
        // Anchors and pivot are all at the upper right, so the node's right edge is the window's.
        Assert.Equal(1920, corner.WorldRect.Max.X);
        _world.Root.SizeDelta = new(2520, 1080);
        Assert.Equal(2520, corner.WorldRect.Max.X);
    }

    [Theory] // a dialog of 1560 x 820 in windows of several shapes
    [InlineData(2560, 1)]
    [InlineData(1920, 1)]
    [InlineData(1440, 1376 / 1560f)]
    public void A_wide_dialog_fits_into_a_narrow_window(float width, float scale)
    {
        _world.Root.SizeDelta = new(width, 1080);
        var dialog = new Node("dialog") { SizeDelta = new(1560, 820) };
        dialog.Add<FitInside>();
        // At 1440 the dialog gets 1376, which leaves 64 beside it. Where there is enough room it
        // keeps the scale 1 and is not enlarged.
        Assert.Equal(scale, dialog.Scale.X, 0.001f);
        dialog.Add<Arrival>();
        _world.Step(0.02);
        _world.Root.SizeDelta = new(1920, 1080); // resized while the dialog opens
        // 60 frames of 0.02 are 1.2 seconds, enough for the opening to end. From 1440 the dialog
        // must arrive at 1 and not at the 0.882 that held when it began.
        for (int frame = 0; frame < 60; frame++) _world.Step(0.02);
        Assert.Equal(1, dialog.Scale.X);
    }

    [Theory] // how many frames after it was opened
    [InlineData(0)]
    [InlineData(3)]
    public void A_panel_that_is_closed_while_it_opens_gets_no_brighter(int frames)
    {
        var panel = new Node("panel") { SizeDelta = new(400, 300) };
        var arrival = panel.Add<Arrival>();
        for (int frame = 0; frame < frames; frame++) _world.Step(0.02);
        float alpha = panel.Alpha;
        arrival.Leave();
        for (int frame = 0; frame < 10; frame++)
        {
            // Checked before the step, so the first round sees what Leave itself does to the
            // opacity.
            Assert.InRange(panel.Alpha, 0, alpha);
            _world.Step(0.02);
        }
    }

    [Theory] // 100 x 40 and 60 x 40 in 400 x 200, with an inactive one between: x and y from the upper left corner
    [InlineData("Row", "0 80 100 40", "110 80 60 40")]
    [InlineData("Column", "150 40 100 40", "170 120 60 40")]
    [InlineData("Grid", "150 50 100 40", "170 110 60 40")]
    public void Children_stand_in_line(string layout, string first, string last)
    {
        // With the pivot in the upper left corner and that at the world's zero point, x and the
        // negated y count from this corner.
        var parent = new Node("p") { SizeDelta = new(400, 200), Pivot = new(0, 1) };
        parent.WorldPosition = Vector2.Zero;
        Node[] children = [new("a", parent) { SizeDelta = new(100, 40) }, new("b", parent, active: false),
            new("c", parent) { SizeDelta = new(60, 40) }];
        Layout group = layout switch
        {
            "Row" => new Row { Align = TextAlign.Left },
            "Column" => new Column { Gap = 40 },
            _ => new Grid { Columns = 1, Gap = 20 }
        };
        group.Gap = layout == "Row" ? 10 : group.Gap;
        parent.Add(group).Arrange();
        // The inactive child takes neither room nor a gap. Column: 40 + 40 + 40 = 120 of 200
        // leaves 40 above, and the last child starts at 40 + 40 + 40 = 120. Grid: 100 with its gap
        // of 20, so 50 and 110.
        Assert.Equal([first, last], new[] { children[0], children[2] }.Select(Corner));

        // y grows upwards in the world, so the upper edge is Max.Y and its sign is turned. The
        // invariant format keeps the text the same in every culture.
        static string Corner(Node node) =>
            FormattableString.Invariant($"{node.WorldRect.X} {-node.WorldRect.Max.Y} {node.Size.X} {node.Size.Y}");
    }
}
