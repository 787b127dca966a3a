namespace FernWick.Game.Tests;

/// <summary>The scene components that no screen uses, moved by the real pointer.</summary>
public sealed class SceneControlTests
{
    const double Frame = 0.02;

    readonly World _world = GameContent.CreateBareWorld();

    InputState Input => _world.Get<InputState>();

    void Pass(double seconds) => _world.StepUntil(static () => false, seconds, Frame);

    /// <summary>Presses in the middle of the window and pulls, without letting go.</summary>
    void Pull(Vector2 way, double seconds)
    {
        Vector2 start = _world.Root.WorldRect.Center;
        _world.Step(Frame);
        Input.Move(start);
        Input.Press();
        _world.Step(Frame);
        Input.Move(start + way);
        Pass(seconds);
    }

    [Fact]
    public void A_square_background_grows_until_it_covers_the_wide_screen()
    {
        var node = new Node();
        node.Add<Image>().SetPicture("Icons/coin");
        node.Add<QMatch3.QEraseMapBackground>();
        Pass(Frame);
        Assert.Equal(1920, node.WorldRect.Width, tolerance: 1);
        Assert.Equal(1920, node.WorldRect.Height, tolerance: 1);
    }

    static T Touchable<T>() where T : Component, new()
    {
        var node = new Node { SizeDelta = new(200) };
        node.Add<Image>();
        return node.Add<T>();
    }

    static QParallax Scene(Node near, Node far) => new Node().Add(new QParallax
    {
        touch = new Node().Add<TouchController>(),
        layers = [new() { tran = near, moveSpeed = 1 }, new() { tran = far, moveSpeed = 0.5f }],
        range = new() { reff = near, minX = -400, normalMinX = -300, normalMaxX = 300, maxX = 400 },
    });

    [Theory] // how far and how long it is pulled; where the near layer is at the release and at rest
    [InlineData(100, 0.5, 100, 100, 100)]   // a slow drag stops at once
    [InlineData(100, 0.16, 100, 130, 160)]  // a flick of about 500 a second glides on, 80 slower in each frame
    [InlineData(700, 0.5, 400, 300, 300)]   // the outer limit holds, and the scene springs back
    [InlineData(-700, 0.5, -400, -300, -300)]
    public void Layers_follow_a_drag_by_their_shares(float way, double seconds, float released, float leastAtRest, float mostAtRest)
    {
        Node near = new(), far = new();
        Scene(near, far);
        Pull(new(way, 30), seconds);
        Assert.Equal(new(released, 0), near.Position);
        Input.Release();
        Pass(1.2);
        Assert.InRange(near.Position.X, leastAtRest - 0.01f, mostAtRest + 0.01f);
        Assert.Equal(near.Position.X / 2, far.Position.X, 0.01f);
    }

    [Theory]
    [InlineData(100, -200)]
    [InlineData(250, -300)] // no further than the normal range
    public void A_grandchild_of_a_layer_comes_to_the_middle(float x, float nearX)
    {
        Node near = new(), far = new();
        Scene(near, far).CenterTo(new Node("tree", new Node("hill", far)) { Position = new(x, 0) });
        Assert.Equal(nearX, near.Position.X, 0.01f);
    }

    [Fact]
    public void Two_touches_raise_no_single_touch()
    {
        var touch = new Node().Add<TouchController>();
        List<string> heard = [];
        touch.OnSingleTouchMoved += (_, _, _) => heard.Add("single");
        touch.OnMultiTouchBegan += (_, _) => heard.Add("began");
        touch.OnMultiTouchMoved += (_, _) => heard.Add("moved");
        touch.Report([new(TouchController.Phase.Moved, default), new(TouchController.Phase.Began, default)]);
        touch.Report([new(TouchController.Phase.Ended, default), new(TouchController.Phase.Moved, default)]);
        Assert.Equal(["began", "moved"], heard);
    }

    [Fact]
    public void The_wheel_pinches_and_with_Shift_it_turns()
    {
        var gestures = Touchable<QGestureRecognizer>();
        List<string> heard = [];
        gestures.OnScaleGesture += (times, _, _) => heard.Add(times > 1 ? "larger" : "smaller");
        gestures.OnRotateGesture += (degrees, _) => heard.Add(degrees > 0 ? "left" : "right");
        Pull(Vector2.Zero, Frame);
        Input.Scroll(1);
        Input.KeyDown(Key.LeftShift);
        Input.Scroll(-1);
        Assert.Equal(["larger", "right"], heard);
    }

    [Fact]
    public void The_stick_stays_within_its_radius_and_returns()
    {
        var stick = Touchable<QJoyStick>();
        Vector2 last = default;
        stick.OnJoyStickTouchEnd += axis => last = axis;
        Pull(new(300, 400), Frame);
        Assert.Equal(0, Vector2.Distance(new(30, 40), stick.Node.Position), 0.01f);
        Input.Release();
        Assert.Equal(0, Vector2.Distance(new(0.6f, 0.8f), last), 0.01f);
        Assert.Equal(Vector2.Zero, stick.Node.Position);
    }

    [Theory]
    [InlineData(1, 5)]      // held, the push changes only once
    [InlineData(0.5f, 10)]  // smoothed, it takes two steps to arrive
    public void The_camera_takes_a_step_for_each_change_of_the_push(float smoothing, float degrees)
    {
        var pad = Touchable<SimpleTouchPad>();
        pad.smoothing = smoothing;
        var camera = new Node().Add(new AdCamera { touchPad = pad, target = new Node() });
        Pull(new(0, 80), 1);
        Assert.Equal(degrees, float.RadiansToDegrees(MathF.Atan2(camera.Forward.X, camera.Forward.Z)), 0.1f);
    }
}
