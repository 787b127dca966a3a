/*
 * Runs small text scripts through ScriptPlayer, which clicks, drags, types and checks nodes in a
 * world, and compares the outcome with what that world noticed. The constructor builds a shop
 * whose buttons and input events write into _calls. Play steps the world until the script is over.
 * The tests then read _calls and the player's Fault, which is null when the script ran through.
 */
namespace FernWick.Engine.Tests;

public sealed class ScriptTests
{
    readonly World _world = Worlds.WithContent();
    readonly DataFolder _folder = new();
    readonly List<string> _calls = [];

    public ScriptTests()
    {
        _world.Get<Pointer>();
        Node shop = new("shop"), list = new("list", shop);
        // The buttons stand at x 300, 600 and 900; the third lies exactly under the cover made
        // below.
        for (int i = 0; i < 3; i++)
        {
            // A copy for each turn: the loop has a single i, so without it the handlers would all
            // see 3.
            int row = i;
            Node buy = Area("buy", new Node("row", list), 300 + i * 300, 500);
            buy.Add<Button>().Clicked += () => _calls.Add($"buy {row}");
        }
        Node cover = Area("cover", shop, 900, 500), late = new("late", shop, active: false), far = Area("far", shop, 5000, 5000);
        // late stays inactive for the first half second, so a script that needs it has to wait.
        _world.Post(() => shop.Add<Delayer>().Delay(0.5f, () => late.SetActive(true)));
        _world.Get<InputState>().Happened += input =>
        {
            if (input.Kind is InputKind.KeyDown or InputKind.Text) _calls.Add(input.Text + input.Key);
        };
    }

    sealed class Delayer : Component;

    static Node Area(string name, Node parent, float x, float y)
    {
        var node = new Node(name, parent) { SizeDelta = new(100) };
        node.WorldPosition = new(x, y);
        node.Add<TouchArea>();
        return node;
    }

    ScriptPlayer Play(string script)
    {
        var player = new ScriptPlayer(_world, "test.txt", script);
        Assert.True(_world.StepUntil(() => player.IsOver, seconds: 20));
        return player;
    }

    [Fact]
    public void Plays_inputs_the_way_a_player_gives_them()
    {
        string tree = _folder.PathOf("tree.txt");
        ScriptPlayer player = Play($"""
            # wait for the shop
            until late
            click buy
            click list/Button[1]

            click 300 500
            drag 300 500 300 900
            key escape
            type Hello there
            expect no nothing
            tree {tree}
            quit
            """);
        Assert.Null(player.Fault);
        // Button[1] is the second button, as indices start at 0, and the drag leaves no entry.
        // Text input has the key None, which the log puts behind the text.
        Assert.Equal(["buy 0", "buy 1", "buy 0", "Escape", "Hello thereNone"], _calls);
        // The area is 100 wide and high around 300 500, so its corner is at 250 450.
        Assert.Contains("          buy  250 450 100 100  TouchArea, Button\n", WholeFile.ReadText(tree));
        Assert.True(_world.Get<Platform>().IsQuitting);
    }

    [Theory]
    [InlineData(1 / 60.0)]
    [InlineData(1.0)] // on a busy machine, where a tween moves on by a tenth of a second in such a frame
    public void Clicks_what_slides_in_when_it_has_come_to_rest(double frame)
    {
        Node slider = Area("slider", _world.ActiveScene, -500, 800);
        slider.Add<Button>().Clicked += () => _calls.Add("slider");
        slider.MoveWorldTo(new(1000, 800), seconds: 1);
        var player = new ScriptPlayer(_world, "test.txt", "click slider");
        // With frames of 1 s the tween needs about ten of them for its one second, so the limit
        // has to be far above its length.
        Assert.True(_world.StepUntil(() => player.IsOver, seconds: 60, frame));
        Assert.Null(player.Fault);
        Assert.Equal(["slider"], _calls);
    }

    [Fact]
    public void A_text_is_known_by_its_looks()
    {
        new Node("line").Add<Label>().Text = "I counted them\u00A0twice.";
        Assert.Null(Play("expect line = I counted them twice.").Fault);
        Assert.NotNull(Play("expect no line = I counted them twice.").Fault);
    }

    [Theory]
    [InlineData("jump", "'jump ' is no step. Steps: wait SECONDS")]
    [InlineData("wait long", "'wait long' is no step")]
    [InlineData("key Nothing", "'key Nothing' is no step")]
    [InlineData("expect nothing", "there is no 'nothing'")]
    [InlineData("expect late", "'late' isn't active")]
    [InlineData("expect no shop", "'shop' is there")]
    [InlineData("click row[3]/buy", "there is no 'row[3]/buy'")]
    [InlineData("click row[2]/buy", "'row[2]/buy' is covered by 'World/Scene/shop/cover'")]
    [InlineData("click far", "5000 5000 lies outside the window")]
    [InlineData("click 10 2000", "10 2000 lies outside the window")]
    public void A_step_that_cant_be_done_ends_it(string step, string reason)
    {
        string fault = Play($"wait 0.1\n\n{step}\nclick buy").Fault!;
        Assert.StartsWith("test.txt, line 3: " + reason, fault);
        Assert.Empty(_calls);
    }
}
