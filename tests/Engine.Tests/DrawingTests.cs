/*
 * Builds small node trees in a world and checks what reaches the screen. Box makes coloured
 * squares. DrawOrder then gives the sorted graphics, fills a DrawList with quads or answers which
 * graphic lies under a point, while Snapshot.Take paints a tree into pixels that At reads back.
 * Tests of batching call Begin, Draw and End in that order before they count the calls. Changes to
 * a node are asked about straight afterwards, mostly without a frame between.
 */
namespace FernWick.Engine.Tests;

/// <summary>What lies over what, and what of it can be seen. The pictures are drawn without a window.</summary>
public sealed class DrawingTests
{
    static readonly Color Red = new(255, 0, 0), Green = new(0, 255, 0), Blue = new(0, 0, 255);

    /// <summary>
    /// The nodes below are not handed a world and still turn up in this one's DrawOrder, so it has
    /// to exist before the first of them. xUnit makes a new instance of the class for each test, so
    /// no nodes carry over.
    /// </summary>
    readonly World _world = Worlds.WithContent();

    [Fact]
    public void Layer_comes_before_order_number_and_that_before_the_tree()
    {
        Box("late", Red);
        Node front = Box("front", Red);
        front.SortingLayer = SortingLayer.UI;
        Node below = Box("below", Red);
        below.SortingOrder = -5;
        Node child = Box("child", Red, below);
        Node raised = Box("raised", Red, below);
        raised.SortingOrder = 3;
        Node last = Box("last", Red);
        // child takes over the -5 of its parent, while the 3 of raised replaces it: added up it
        // would be -2 and come before late. front comes last through its layer, though its order
        // number is 0.
        Assert.Equal(["below", "child", "late", "last", "raised", "front"], Order());

        // Now front and last share layer and number, so their places in the tree decide.
        last.SortingLayer = SortingLayer.UI;
        child.SetActive(false);
        Assert.Equal(["below", "late", "raised", "front", "last"], Order());

        string[] Order() => [.. _world.Get<DrawOrder>().Graphics.Select(g => g.Node.Name)];
    }

    [Fact]
    public void A_panel_that_arrives_loads_the_pictures_that_it_will_show_later()
    {
        List<Sheet> asked = [];
        _world.Get<Pictures>().Loading = (sheet, _) => asked.Add(sheet);
        Node panel = Box("panel", Red);
        Image later = new Node("later", panel).Add<Image>().SetPicture("Cast/cat_smile");
        // Switched off, it is not drawn, so drawing can't be what asks for its sheet.
        later.Node.SetActive(false);

        panel.Add<Arrival>().Arrive();

        Assert.Contains(later.Picture!.Sheet, asked);
    }

    [Fact]
    public void Opacity_clips_and_holes_reach_down_the_tree()
    {
        Node ground = Box("ground", Red);                                       // 100 x 100 round the middle
        var window = new Node("window", ground) { Size = new(60, 60) };
        window.Add<Clip>();
        Node wide = Box("wide", Green, window);                                 // shows only inside the window
        wide.Alpha = 0.5f;
        Box("small", Blue, wide).Size = new(20, 20);
        var cut = new Node("cut", ground).Stretch().Add<CutOut>();
        (cut.Color, cut.Softness, cut.CornerRadius) = (Color.White, 1, 0);
        // Holes count from the middle with y upwards, pixels from the upper left corner. This one
        // spans y from -50 to 10, which is rows 40 to 100 of the picture; the next one opens
        // columns 0 to 30.
        cut.Holes.Add(new(-50, -50, 100, 60));
        cut.Holes.Add(new(-50, -50, 30, 100));                                  // both leave the upper right corner covered

        Pixels picture = Snapshot.Take(ground, 100, 100);
        Assert.Equal(Red, At(picture, 5, 95));                                  // outside the clip
        Assert.Equal(new Color(127, 128, 0), At(picture, 30, 75));              // half green over red
        // The 0.5 of wide also holds for its child small: half of (127, 128, 0) plus half of blue.
        Assert.Equal(new Color(63, 64, 128), At(picture, 50, 50));              // half blue over that
        Assert.Equal(Color.White, At(picture, 80, 20));                         // covered
        Assert.Equal(Red, At(picture, 10, 10));                                 // through the second hole
    }

    [Fact]
    public void A_group_fades_as_one_picture()
    {
        Node ground = Box("ground", Red);
        Node screen = Box("screen", Green, ground), over = Box("over", Blue, screen);
        over.Size = new(60, 60);
        // over and inner have order numbers of their own and must still fade with the screen, not
        // be drawn apart from it.
        over.SortingOrder = 1;
        screen.Add<FadeGroup>();
        screen.Alpha = 0.5f;
        Node inner = new Node("inner", screen) { Alpha = 0.5f, Size = new(20, 20), SortingOrder = 2 };
        inner.Add<FadeGroup>();
        Box("lower", Green, inner).Size = new(20, 20);
        Box("upper", Red, inner).Size = new(20, 20);

        Pixels picture = Snapshot.Take(ground, 100, 100);
        AssertNear(new(128, 128, 0), At(picture, 5, 5));                        // half the screen over the ground
        // Were each box faded by itself, the green would leave about 64 here.
        AssertNear(new(128, 0, 128), At(picture, 30, 30));                      // no green shows through
        // Inside inner, red hides green. Half of that over blue is (128, 0, 128), and half of this
        // over the red ground is (192, 0, 64).
        AssertNear(new(192, 0, 64), At(picture, 50, 50));                       // a group in the group

        screen.Alpha = 1;
        // With full opacity nothing is mixed, so the colour has to match exactly.
        Assert.Equal(Blue, At(Snapshot.Take(ground, 100, 100), 30, 30));

        // Each group that is blended may round, so the three channels together may be off by up to
        // 4.
        static void AssertNear(Color expected, Color found) => Assert.True(
            Math.Abs(expected.R - found.R) + Math.Abs(expected.G - found.G) + Math.Abs(expected.B - found.B) < 5, $"{expected} {found}");
    }

    [Fact]
    public void The_pointer_meets_what_lies_on_top_and_lets_it()
    {
        Node ground = Box("ground", Red);
        Node clip = new Node("clip", ground) { Size = new(40, 40) };
        clip.Add<Clip>();
        Node over = Box("over", Green, clip);
        var order = _world.Get<DrawOrder>();
        Vector2 middle = ground.WorldPosition;
        Assert.Equal("over", order.TopmostAt(middle)?.Node.Name);
        // The clip reaches 20 from the middle and the ground 50, so 30 lies outside the one and
        // inside the other.
        Assert.Equal("ground", order.TopmostAt(middle + new Vector2(30, 0))?.Node.Name); // cut off there
        Assert.Null(order.TopmostAt(middle + new Vector2(51, 0)));
        ground.Scale = Vector2.Zero;
        Assert.Null(order.TopmostAt(middle + new Vector2(51, 0)));                       // shrunk to nothing, it isn't everywhere
        ground.Scale = Vector2.One;
        // Set on the clip, this also takes the pointer away from its child over.
        clip.Touchable = false;
        Assert.Equal("ground", order.TopmostAt(middle)?.Node.Name);
        over.Destroy();
        ground.Get<Image>()!.Touchable = false;
        Assert.Null(order.TopmostAt(middle));
    }

    [Fact]
    public void Rows_of_a_list_share_their_draw_calls_and_overlapping_pictures_keep_their_order()
    {
        for (int i = 0; i < 20; i++)
        {
            // Rows are 40 high and 40 apart, so they touch without overlapping. That allows 60
            // graphics to be regrouped into three calls.
            var row = new Node("row") { Position = new(0, 400 - i * 40), Size = new(400, 40) };
            row.Add<Image>().SetPicture("UI/glyph_back");
            new Node("icon", row) { Size = new(30, 30) }.Add<Image>().SetPicture("Icons/coin");
            new Node("text", row) { Size = new(100, 30), Position = new(100, 0) }.Add<Label>().Text = $"{i}";
        }
        Assert.Equal(["ui_", "icons_", "texts"], Calls());

        _world.OpenScene("pile");
        // These cards lie on the same spot. Joining the third with the first would put it below
        // the coin, so three calls must remain.
        foreach (string picture in new[] { "UI/glyph_back", "Icons/coin", "UI/glyph_back" })
            new Node("card") { Size = new(100, 100) }.Add<Image>().SetPicture(picture);
        _world.Step(0.1);
        Assert.Equal(["ui_", "icons_", "ui_"], Calls());

        string[] Calls()
        {
            var list = new DrawList(new TextPages());
            list.Begin(1);
            _world.Get<DrawOrder>().Draw(list, new(0, 0, 1920, 1080));
            list.End();
            // TrimEnd takes a set of characters, not an ending: a name such as ui_0.png shrinks to
            // ui_, so pages of one family compare as equal.
            return [.. list.Calls.Select(c => c.Sheet.Name.TrimEnd('0', '1', '2', '3', '.', 'p', 'n', 'g'))];
        }
    }

    [Fact]
    public void Batching_never_changes_the_order_of_pictures_that_overlap()
    {
        // The fixed seed gives the same cards in each run, so a failure can be repeated.
        var random = new Random(1);
        string[] pictures = ["UI/glyph_back", "Icons/coin", "Board/BOMB", "Icons/gems_1", "Icons/gems_2", "Cast/mia_happy"];
        for (int i = 0; i < 600; i++)
        {
            var node = new Node("card") { Position = new(random.Next(-900, 900), random.Next(-500, 500)) };
            node.Size = new(random.Next(10, 200));
            // The colour carries the card's number: 599 becomes red 87 and green 2, and the low 16
            // bits of the vertex colour give 87 + 2 * 256 = 599 again.
            node.Add<Image>().SetPicture(pictures[random.Next(pictures.Length)]).Color = new Color((byte)i, (byte)(i >> 8), 0);
        }
        var list = new DrawList(new TextPages());
        list.Begin(1);
        _world.Get<DrawOrder>().Draw(list, new(0, 0, 1920, 1080));
        list.End();

        // Four vertices make a quad, with corner 0 at the upper left and corner 2 at the lower
        // right. Take leaves out whatever lies in the buffer beyond QuadCount.
        var drawn = list.Vertices.Chunk(4).Take(list.QuadCount)
            .Select(quad => (Number: quad[0].Color & 0xFFFF, Left: quad[0].X, Right: quad[2].X, Bottom: quad[2].Y, Top: quad[0].Y))
            .ToList();
        Assert.Equal(600, drawn.Count);
        // Looks for a pair where the card drawn later has the lower number and both overlap. The
        // comparisons are strict, so cards that merely touch may change places.
        Assert.Empty(drawn.SelectMany((first, i) => drawn.Skip(i).Where(then => then.Number < first.Number
            && then.Left < first.Right && first.Left < then.Right && then.Bottom < first.Top && first.Bottom < then.Top)));
        // The upper bound shows that batching happens at all: 600 cards drawn one by one would
        // need up to 600 calls.
        Assert.InRange(list.Calls.Count, 6, 100);
    }

    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 2)] // or a cover would be missing while what it hides is loaded
    public void Plain_colour_shares_the_call_of_a_page_only_once_that_is_loaded(bool isLoaded, int calls)
    {
        Sheet page = new Node("coin") { Size = new(100, 100) }.Add<Image>().SetPicture("Icons/coin").Picture!.Sheet;
        page.Texture = new(page) { IsReady = isLoaded };
        Box("cover", Red);

        var list = new DrawList(new TextPages());
        list.Begin(1);
        _world.Get<DrawOrder>().Draw(list, new(0, 0, 1920, 1080));
        list.End();

        Assert.Equal(calls, list.Calls.Count);
    }

    [Fact]
    public void Texts_that_change_all_the_time_use_their_place_again()
    {
        // Pages and list outlive the loop on purpose; new ones in each round could never fill up.
        var pages = new TextPages();
        var list = new DrawList(pages);
        Label label = new Node("counter") { Size = new(400, 100) }.Add<Label>();
        label.Style = "display";
        for (int i = 0; i < 2000; i++)
        {
            label.Text = $"{i} points";
            list.Begin(1);
            _world.Get<DrawOrder>().Draw(list, new(0, 0, 1920, 1080));
        }
        Assert.Single(pages.Pages);
    }

    [Fact]
    public void A_text_taller_than_a_page_is_painted_smaller()
    {
        var pages = new TextPages();
        var list = new DrawList(pages);
        new Node("log") { Size = new(400, 100) }.Add<Label>().Text = string.Join('\n', Enumerable.Range(1, 100));
        list.Begin(1);
        _world.Get<DrawOrder>().Draw(list, new(0, 0, 1920, 1080));
        // A scale below 1 shows the shrinking, and the two Single calls that the hundred lines
        // stay one piece on one page.
        Assert.InRange(Assert.Single(Assert.Single(pages.Pages).Spots).Scale, 0.1f, 0.9f);
    }

    [Fact]
    public void Particles_come_live_and_go()
    {
        var node = new Node("fx");
        var burst = node.Add(new Particles { Burst = 5, Life = new(0.3f), PlaysAtOnce = false });
        var later = new Node("child", node)
            .Add(new Particles { Rate = 10, StartDelay = 0.5f, Duration = 1, Life = new(0.2f), PlaysAtOnce = false });
        // The condition never holds, so this just lets 0.2 seconds pass.
        _world.StepUntil(() => false, 0.2);
        Assert.Equal(0, burst.Count);

        burst.Play();
        _world.StepUntil(() => false, 0.2);
        // Play on the parent starts the child too, whose delay of 0.5 still runs.
        Assert.Equal((5, 0), (burst.Count, later.Count));
        _world.StepUntil(() => false, 0.6);
        Assert.Equal(0, burst.Count);
        // Ten a second that live 0.2 seconds make about two at a time.
        Assert.InRange(later.Count, 1, 3);
        burst.Clear();
        Assert.Equal((0, false), (later.Count, later.IsPlaying));
        // The burst lasts as long as its particles, the other one its delay and duration, 0.5 + 1.
        // A loop has no end, hence the -1 below.
        Assert.Equal((0.3f, 1.5f), (burst.Length, later.Length));
        later.Loop = true;
        Assert.Equal(-1, later.Length);
    }

    static Node Box(string name, Color color, Node? parent = null)
    {
        var node = new Node(name, parent) { Size = new(100, 100) };
        node.Add<Image>().Color = color;
        return node;
    }

    /// <summary>From the upper left corner.</summary>
    static Color At(Pixels picture, int x, int y)
    {
        // Rows follow one another from the top. x is not checked, so one beyond the width would
        // read from the next row.
        uint pixel = picture.Data[y * picture.Width + x];
        // Red sits in the lowest byte and alpha in the highest: 0xFF0000FF is opaque red.
        return new((byte)pixel, (byte)(pixel >> 8), (byte)(pixel >> 16), (byte)(pixel >> 24));
    }
}
