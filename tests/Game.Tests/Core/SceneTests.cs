/*
 * Checks the helpers that work on the node tree: searching, ordering, emptying, timing effects,
 * counting references, pooling and loading pictures. Tree builds small trees from paths for the
 * first few, and the tests step the world where a result is due only later. The picture test also
 * runs a local web server and has to wait in real time.
 */
namespace FernWick.Game.Tests;

public sealed class SceneTests
{
    readonly World _world = GameContent.CreateBareWorld();

    /// <summary>Makes nodes of names such as "a/x": a with a child x.</summary>
    Node Tree(params string[] paths)
    {
        var top = new Node("top");
        foreach (string path in paths)
        {
            Node node = top;
            // A node that exists already is used again, so "a/x" and "a/y" share one a.
            foreach (string name in path.Split('/')) node = node.Find(name) ?? new Node(name, node);
        }
        return top;
    }

    [Theory]
    [InlineData("top/x", "a/x", "x")]           // a direct child wins, though it is found later
    [InlineData("top/x", "x", "b/x")]
    [InlineData("top/a/x", "a/x", "b/x")]
    [InlineData(null, "a", "b/y")]
    public void Finds_a_child_by_name(string? path, params string[] paths) =>
        Assert.Equal(path, GameUtils.FindChildRecursive(Tree(paths), "x")?.Path["World/Scene/".Length..]);

    /// <summary>
    /// A parent comes before what lies below it, and otherwise the order of the branches decides,
    /// not the depth: a/b/c comes before d because a does.
    /// </summary>
    [Theory]
    [InlineData("a", "a", 0)]
    [InlineData("a", "a/b/c", -1)]
    [InlineData("a/b/c", "a", 1)]
    [InlineData("a/b/c", "d", -1)]
    [InlineData("d", "a/b/c", 1)]
    public void Orders_nodes_as_the_tree_does(string a, string b, int sign)
    {
        Node top = Tree("a/b/c", "d");
        Assert.Equal(sign, Math.Sign(GameUtils.CompareHierarchy(top.Find(a)!, top.Find(b)!)));
    }

    [Fact]
    public void Children_stay_until_the_end_of_the_frame()
    {
        Node top = Tree("a", "b");
        GameUtils.RemoveAllChildren(top);
        Assert.Equal(2, top.Children.Count);
        _world.Step(0.02);
        Assert.Empty(top.Children);
    }

    [Fact]
    public void Effects_last_as_long_as_the_longest()
    {
        Node top = Tree("a", "b");
        // This effect ends after its delay and its life, 1 + 2 = 3 seconds.
        top.Children[0].Add(new Particles { StartDelay = 1, Life = new(2) });
        var endless = top.Children[1].Add(new Particles { Loop = true });
        // A single looping effect makes the whole length endless, told as -1; once it is stopped
        // only the 3 seconds count.
        Assert.Equal(-1, GameUtils.ParticleSystemLength(top));
        GameUtils.StopParticalSystem(endless.Node);
        Assert.Equal(3, GameUtils.ParticleSystemLength(top));
    }

    [Fact]
    public void References_are_counted_until_the_object_is_released()
    {
        var target = new MyObject();
        var first = new WeakRef();
        first.SetObject("A", target);
        // Copying a reference counts as one more holder.
        var second = new WeakRef(first);
        Assert.Equal(2, WeakRef.GetRefCount(target));
        Assert.Same(target, second.GetObject());

        first.Clear();
        Assert.Equal(1, WeakRef.GetRefCount(target));
        WeakRef.ObjectReleased(target);
        Assert.Null(second.GetObject());
        // IsAlive tells whether the reference is still held, not whether its object exists: it
        // stays true after the release until Clear.
        Assert.True(second.IsAlive());
        second.Clear();
        Assert.False(second.IsAlive());
    }

    [Fact]
    public void A_pool_takes_back_only_its_own()
    {
        Node template = Templates.Make("Kit/Button");
        var pool = new QSimpleObjectPool(new Node("store"), template);
        Node copy = pool.GetObject();
        pool.ReturnObject(copy);
        Assert.False(copy.IsActive);
        Assert.Same(copy, pool.GetObject());
        Assert.True(copy.IsActive);

        // The template never came out of GetObject, so the pool destroys it at once instead of
        // storing it.
        pool.ReturnObject(template);
        Assert.False(template.IsAlive);
    }

    [Fact]
    public void Of_two_pictures_for_one_image_the_latest_shows()
    {
        byte[] picture = new Pixels(1, 1).ToJpeg();
        using var server = new WebServer(context => context.Response.OutputStream.Write(picture));
        Image image = new Node().Add<Image>();
        GameUtils.OverrideSpriteByURL(image, image, server.Url + "/first");
        GameUtils.OverrideSpriteByURL(image, image, server.Url + "/second");
        // The download takes real time while the world moves only by steps, so both are driven
        // together. The wait ends at the first picture shown, which would betray the earlier
        // address if it won.
        RealTime.WaitUntil(() => _world.StepUntil(() => image.Picture is not null, seconds: 0.01));
        Assert.EndsWith("second", image.Picture!.Path);

        Image other = new Node().Add<Image>();
        GameUtils.OverrideSpriteByURL(null, other, server.Url + "/second"); // kept, so nothing needs to be loaded
        // No step lies between the request and this check, so a kept picture must be set within
        // the call.
        Assert.Same(image.Picture, other.Picture);
        GameUtils.OverrideSpriteByURL(other, other, "Icon/coin");
        // The folder "Icon" in the request is read as "Icons".
        Assert.Equal("Icons/coin", other.Picture!.Path);
    }
}
