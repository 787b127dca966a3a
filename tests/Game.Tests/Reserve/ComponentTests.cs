using GameEvents;

namespace FernWick.Game.Tests;

/// <summary>The components that no screen carries. Each comes from a template, as it would on a screen.</summary>
public sealed class ComponentTests : IDisposable
{
    readonly string _content = Directory.CreateTempSubdirectory("components").FullName;
    readonly World _world = GameContent.CreateBareWorld();

    public ComponentTests()
    {
        _world.Provide(new Theme(GameContent.Files));
        _world.Provide(new ContentFiles(_content));
    }

    public void Dispose() => Directory.Delete(_content, recursive: true);

    void Write(string path, string text)
    {
        string file = Path.Combine(_content, path + ".xml");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    Node Make(string template)
    {
        Write("Sample", template);
        Assert.Empty(Templates.Check("Sample"));
        return Templates.Make("Sample");
    }

    void Wait(double seconds) => _world.StepUntil(() => false, seconds, 0.01);

    [Theory] // it waits for 1 s, then runs for 2 s
    [InlineData("Once", 0.9, 7)]
    [InlineData("Once", 2, 150)]
    [InlineData("Loop", 4, 200)]        // no second run
    public void An_object_moves_after_its_delay(string type, double seconds, float x)
    {
        Node node = Make($"""
            <TweenPostion pos="7 0" PostionFrom="100 0" PostionTo="200 0">
              <set.Tweener AnimType="{type}" DurationTime="2" DelayTime="1" />
            </TweenPostion>
            """);
        Wait(seconds);
        Assert.Equal(x, node.Position.X, tolerance: 2);
    }

    [Theory] // in 1 s, below a parent that is turned by 10 degrees
    [InlineData("Once", "Local", 0, 90, 3, 90)]
    [InlineData("Once", "World", 0, 90, 3, 80)]
    [InlineData("Loop", "Local", 0, 90, 1.25, 22.5)]
    [InlineData("PinpPong", "Local", 0, 90, 1.25, 67.5)]
    [InlineData("Once", "Local", 90, 0, 2, 270)]            // the long way round
    public void An_object_turns(string type, string space, int from, int to, double seconds, float degrees)
    {
        Node parent = Make($"""
            <Node rotation="10">
              <TweenRotation RotationFrom="{from}" RotationTo="{to}">
                <set.Tweener AnimType="{type}" AnimCoordType="{space}" DurationTime="1" />
              </TweenRotation>
            </Node>
            """);
        Wait(seconds);
        Assert.Equal(degrees, parent.Children[0].Rotation, tolerance: 3);
    }

    [Fact]
    public void A_clip_reaches_the_bus_the_code_and_the_template_through_relays()
    {
        Write("Clips/calls", """
            <Clip>
              <Call at="0.1" method="RaiseAniEvent" value="7" />
              <Call at="0.2" method="LinkEvent" value="3" />
              <Call at="0.3" method="LinkEvent" value="1" />
              <Call at="0.4" method="CallByIndex" value="2" />
              <Call at="0.5" method="CallByIndex" value="1" />
            </Clip>
            """);
        Node node = Make("""
            <Animator auto="calls">
              <with.QAniEventTrigger /><with.QAnimationEvent /><with.QAnimCallDeliver />
              <Node name="_events"><BoundCall action="RaiseAniEvent 8" /><BoundCall action="RaiseAniEvent 9" /></Node>
            </Animator>
            """);
        var heard = new List<int>();
        QEventManager.Instance.Listen<AniEvent>(e => heard.Add(e.valueInt));
        foreach (int number in (int[])[0, 1]) node.Get<QAnimationEvent>()!.AddEvent(() => heard.Add(number));
        Wait(1);
        Assert.Equal([7, 1, 9], heard);
    }

    [Fact]
    public void What_the_pointer_does_goes_on_the_bus()
    {
        Node node = Make("""<TouchArea size="400"><with.QViewEventHandler /></TouchArea>""");
        var heard = new List<string>();
        QEventManager.Instance.Listen<ViewPointerEvent>(e => heard.Add($"{e.eventType}"));
        _world.Get<Pointer>();
        var input = _world.Get<InputState>();
        Wait(0.1);
        foreach (float way in (float[])[0, 50])
        {
            input.Move(node.WorldRect.Center);
            input.Press();
            input.Move(node.WorldRect.Center + new Vector2(way, 0));
            input.Release();
            Wait(0.1);
        }
        Assert.Equal("PointerDown PointerUp PointerClick PointerDown BeginDrag Drag PointerUp", string.Join(' ', heard));
    }

    [Fact]
    public void A_long_list_makes_few_rows_and_scrolls_one_into_the_middle()
    {
        Node view = Make("""
            <ScrollView size="200 300">
              <with.QScrollRectLoop />
              <Node anchor="top" size="200 0"><Node name="row" size="200 50" /></Node>
            </ScrollView>
            """);
        QScrollRectLoop list = view.Get<QScrollRectLoop>()!;
        int made = 0;
        list.Init(1000, view.FindDeep("row"), MakeHolder,
            fillItem: holder => holder.Root.Name = $"item {holder.ItemIndex}", getHeight: index => 50 + index % 2 * 50);
        Assert.Null(list.GetItemViewsHolder(501));

        list.ScrollTo(501, immediately: true);
        Node row = list.GetItemViewsHolder(501)!.Root;
        Assert.Equal(("item 501", 100), (row.Name, row.Size.Y));
        Assert.Equal(view.WorldRect.Center.Y, row.WorldRect.Center.Y, tolerance: 0.1);
        Assert.InRange(made, 4, 8);

        list.Refresh(3);
        Assert.Null(list.GetItemViewsHolder(501));
        Assert.Equal("item 2", list.GetItemViewsHolder(2)!.Root.Name);

        QItemViewsHolder MakeHolder(Node root, int index)
        {
            made++;
            return new QItemViewsHolder(root);
        }
    }

    [Fact]
    public void An_effect_is_used_again_when_it_is_over()
    {
        Write("Spark", """<Node><Particles duration="1" startDelay="0.2" /><Particles duration="1.5" /></Node>""");
        var played = new List<QFxObject>();
        Play();
        Play();
        Wait(1.4);
        Assert.Equal([false, false], played.Select(fx => fx.IsDie));
        Wait(0.2);
        played[0].Node.Destroy();
        Play();
        Play();
        Wait(0.1);
        Assert.Same(played[1], played[2]);
        Assert.Equal(3, played.Distinct().Count());

        void Play() => QFXManager.Instance.PlayAsync("Spark", false, null, played.Add);
    }
}
