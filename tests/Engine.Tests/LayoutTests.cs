namespace FernWick.Engine.Tests;

/// <summary>Where rectangles lie in the world.</summary>
public sealed class LayoutTests
{
    readonly World _world = new(new SetClock());

    [Theory] // parent: 400 x 200 with its middle at (960, 540); the child's size is 100 x 50 or what it adds to the stretch
    [InlineData(0.5f, 0.5f, 0.5f, 0.5f, 0.5f, 0, 0, 910, 515, 100, 50)]    // in the middle
    [InlineData(0, 0, 0, 0, 0, 10, 10, 770, 450, 100, 50)]                 // from the lower left corner
    [InlineData(1, 1, 1, 1, 1, 0, 0, 1060, 590, 100, 50)]                  // in the upper right corner
    [InlineData(0, 0, 1, 1, 0.5f, 0, 0, 710, 415, 500, 250)]               // stretched, and 100 x 50 beyond
    public void Anchors_hold(float ax, float ay, float bx, float by, float pivot, float x, float y, float left, float bottom, float width, float height)
    {
        var parent = new Node("p") { SizeDelta = new(400, 200) };
        var child = new Node("c", parent) { AnchorMin = new(ax, ay), AnchorMax = new(bx, by), Pivot = new(pivot), Position = new(x, y), SizeDelta = new(100, 50) };
        Assert.Equal(new Rect(left, bottom, width, height), child.WorldRect);
    }

    [Fact]
    public void Keeps_its_place_on_the_screen_when_it_changes_its_parent()
    {
        var first = new Node("a") { Position = new(100, 50), Scale = new(2, 2), Rotation = 30 };
        var second = new Node("b") { Position = new(-300, 20), Scale = new(0.5f, 0.5f), Rotation = -45 };
        var moved = new Node("c", first) { Position = new(10, 20), SizeDelta = new(30, 40), Rotation = 10 };
        Vector2 corner = moved.ToWorldPoint(moved.Rect.Max);
        moved.SetParent(second, keepPlace: true);
        Assert.True(Vector2.Distance(corner, moved.ToWorldPoint(moved.Rect.Max)) < 0.01f);
    }

    [Fact]
    public void Follows_the_shape_of_the_window()
    {
        var corner = new Node("c") { AnchorMin = Vector2.One, AnchorMax = Vector2.One, Pivot = Vector2.One, SizeDelta = new(10, 10) };
        Assert.Equal(1920, corner.WorldRect.Max.X);
        _world.Root.SizeDelta = new(2520, 1080);
        Assert.Equal(2520, corner.WorldRect.Max.X);
    }
}
