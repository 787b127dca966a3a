/*
 * Plays clips written as XML on an Animator, steps the world by hand and checks the nodes and the
 * calls that result. xUnit makes a new instance for each case, so no state passes between them.
 * The Listener sits on the animator's node, where clips reach its methods by name; its list also
 * takes the completion callbacks, so one string shows the order of both.
 */
namespace FernWick.Engine.Tests;

public sealed class ClipTests
{
    readonly World _world = Worlds.WithContent();
    readonly Node _node = new("dialog");
    readonly Animator _animator;
    readonly Listener _listener;

    public ClipTests()
    {
        _animator = _node.Add<Animator>();
        _listener = _node.Add<Listener>();
    }

    sealed class Listener : Component
    {
        public readonly List<string> Calls = [];

        void OnOpened() => Calls.Add("opened");
        void LinkEvent(int index) => Calls.Add($"event {index}");
        void Fail() => throw new InvalidOperationException("on purpose");
        void PlayNext() => Node.Get<Animator>()!.Play("next");
    }

    void Add(string name, string content) => _animator.AddClip(new ClipReader(_world, name).Read(name, content));

    /// <summary>
    /// Clears the list first, so the result holds only the calls of this span; 0.75 s makes 15
    /// steps of 0.05 s.
    /// </summary>
    string Pass(double seconds)
    {
        _listener.Calls.Clear();
        for (int i = 0; i < Math.Round(seconds * 20); i++) _world.Step(0.05);
        return string.Join(", ", _listener.Calls);
    }

    [Fact]
    public void Changes_the_object_and_its_children_and_calls_its_methods()
    {
        var panel = new Node("panel", _node) { Position = new(100, 50) };
        var glow = new Node("glow", panel);
        var image = glow.Add<Image>();
        Add("open", """
            <Clip seconds="1">
              <Scale of="panel" keys="0: 0.5 | 0.5: 1.5 Linear | 1: 1 2 Linear"/>
              <Shift of="panel" keys="0: 0 -200 | 1: 0 0 Linear"/>
              <Alpha keys="0.2: 0 | 0.6: 1 Linear"/>
              <Active of="panel/glow" keys="0: false | 0.5: true"/>
              <Color of="panel/glow" keys="0: #000 | 1: #FFF Linear"/>
              <Call at="1" method="OnOpened"/>
              <Call at="0.3" method="Fail"/>
              <Call at="0.4" method="LinkEvent" value="3"/>
            </Clip>
            """);
        Assert.Equal(1, _animator.Play("open", () => _listener.Calls.Add("done")));
        // The first keys apply at once, before any step: the shift puts Y at 50 - 200 = -150, and
        // alpha is 0 although its key comes at 0.2 s.
        Assert.Equal((new(0.5f), new(100, -150), 0f, false), (panel.Scale, panel.Position, _node.Alpha, glow.ActiveSelf));

        // The method called at 0.3 s throws, yet the call at 0.4 s still comes.
        Assert.Equal("event 3", Pass(0.5));
        panel.Position += new Vector2(7, 0);            // somebody else moves it meanwhile
        // Halfway through a step from 0.2 to 0.6 s would be 0.4 s; at 0.5 s alpha is 0.3 / 0.4 =
        // 0.75.
        Assert.Equal(0.75f, _node.Alpha, 3);
        Assert.True(glow.ActiveSelf);
        Assert.Equal(1.5f, panel.Scale.X, 3);

        // The call at the clip's very end comes before the completion callback.
        Assert.Equal("opened, done", Pass(0.75));
        Assert.Equal(new(1, 2), panel.Scale);
        // Shift works relative to the node's place, so the 7 added from outside survives: 100 + 7
        // = 107.
        Assert.True(Vector2.Distance(new(107, 50), panel.Position) < 0.001f);
        Assert.Equal(Color.White, image.Color);
        Assert.Null(_animator.Current);
    }

    [Fact]
    public void Without_that_clip_it_is_done_at_once()
    {
        // An unknown clip has length 0 and calls back within Play, without a step of the world.
        Assert.Equal(0, _animator.Play("none", () => _listener.Calls.Add("done")));
        Assert.Equal(["done"], _listener.Calls);
    }

    [Fact]
    public void Loops_and_gives_way_to_the_next_clip()
    {
        Add("idle", """<Clip loop="true"><Rotation keys="0: 0 | 0.5: 50 Linear"/><Call at="0.2" method="OnOpened"/></Clip>""");
        Add("first", """<Clip seconds="1"><Call at="0.5" method="PlayNext"/><Call at="0.5" method="OnOpened"/></Clip>""");
        Add("next", """<Clip seconds="0.2"><Alpha keys="0: 0.5"/></Clip>""");

        _animator.Play("idle");
        // Without a seconds attribute the round lasts until the last key, 0.5 s, so the call comes
        // at 0.2 and 0.7 s; 0.3 s into the second round the rotation is 50 * 0.3 / 0.5 = 30.
        Assert.Equal("opened, opened", Pass(0.8));
        Assert.Equal(30, _node.Rotation, 2);

        _animator.Play("first");
        // PlayNext replaces the clip in the midst of its calls, so the OnOpened due at the same
        // moment is dropped.
        Assert.Equal("", Pass(0.6));
        Assert.Equal(0.5f, _node.Alpha);
        Pass(0.2);
        Assert.Null(_animator.Current);
        // The loop doesn't resume after the later clips; the rotation stays where it was
        // interrupted.
        Assert.Equal(30, _node.Rotation, 2);
    }

    [Theory]
    [InlineData("<Clip>\n<Scale keys='0: 1 | 0: 2'/></Clip>", "line 2: the key at 0 s must come after")]
    [InlineData("<Clip><Scale keys='0: big'/></Clip>", "'big' is no number")]
    [InlineData("<Clip><Alpha keys='0: 1 2'/></Clip>", "'1 2' should be one number")]
    [InlineData("<Clip><Position keys='0: 1 2 OutWhatever'/></Clip>", "'1 2 OutWhatever' should be two numbers")]
    [InlineData("<Clip><Alpha to='x' keys='0: 1'/></Clip>", "unknown attribute 'to'. Known here: of, keys")]
    [InlineData("<Clip><Size keys='0: 1'/></Clip>", "unknown track 'Size'. Known tracks: Position")]
    [InlineData("<Clip seconds='1'><Alpha keys='0: 1 | 2: 1'/></Clip>", "its last key comes at 2 s")]
    [InlineData("<Clip loop='true'><Alpha keys='0: 1'/></Clip>", "must take time")]
    [InlineData("<Clip><Picture keys='0: no/such'/></Clip>", "there is no picture 'no/such'")]
    [InlineData("<Clip>", "clip.xml: ")]
    public void Faults_are_told_with_their_line(string content, string expected)
    {
        // The message must begin with the name given to the reader and contain the expected part,
        // so rewording a fault means changing its case here.
        var fault = Assert.Throws<FormatException>(() => new ClipReader(_world, "clip.xml").Read("clip", content));
        Assert.StartsWith("clip.xml", fault.Message);
        Assert.Contains(expected, fault.Message);
    }
}
