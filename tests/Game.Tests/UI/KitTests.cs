namespace FernWick.Game.Tests;

/// <summary>The kit that all screens are made of.</summary>
public sealed class KitTests
{
    readonly World _world = GameContent.CreateBareWorld();

    [Fact]
    public void Has_no_faults()
    {
        Assert.Empty(Templates.Check("Kit"));
        Assert.NotNull(Templates.Make("Kit").Find("page"));
    }
}
