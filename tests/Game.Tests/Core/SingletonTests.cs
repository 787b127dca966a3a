/*
 * Checks the life of the three kinds of singleton. Keeper and Host are components that belong to a
 * world, so a new world or a destroyed node changes what Instance gives. Plain is an ordinary
 * object that begins with Init and ends with UnInit through DestroyInstance.
 */
namespace FernWick.Game.Tests;

public sealed class SingletonTests
{
    sealed class Keeper : Singleton<Keeper>;

    sealed class Plain : SingletonNew<Plain>
    {
        public int Inits, UnInits;
        public override void Init() => Inits++;
        public override void UnInit() => UnInits++;
    }

    sealed class Host : SingletonComponent<Host>;

    readonly World _world = new(new SetClock());

    [Fact]
    public void Comes_into_being_once_for_each_world_and_outlives_a_scene()
    {
        Keeper keeper = Keeper.Instance;
        _world.OpenScene("Main");
        _world.Step(0.1);
        Assert.Same(keeper, Keeper.Instance);

        _ = new World(new SetClock());
        Assert.NotSame(keeper, Keeper.Instance);
    }

    [Fact]
    public void The_newest_counts_and_only_its_end_is_the_end()
    {
        Keeper old = Keeper.Instance;
        // A component placed by hand takes over from the instance made on demand.
        Keeper fromScene = new Node("placed").Add<Keeper>();
        Assert.Same(fromScene, Keeper.Instance);

        old.Node.DestroyNow();
        Assert.Same(fromScene, Keeper.Instance);

        fromScene.Node.DestroyNow();
        Assert.Null(Keeper.Instance);
        // Asked twice, because reading Instance after the end must not make a new one.
        Assert.Null(Keeper.Instance);
    }

    [Fact]
    public void A_plain_one_can_be_ended_and_made_anew()
    {
        // Asking must not create the instance. This holds at the start because no other test uses
        // Plain.
        Assert.False(Plain.HasInstance());
        Plain first = Plain.Instance;
        Assert.Same(first, Plain.GetInstance());
        Plain.DestroyInstance();
        Assert.Equal((1, 1), (first.Inits, first.UnInits));
        Assert.NotSame(first, Plain.Instance);
    }

    [Fact]
    public void One_that_lies_in_the_scene_is_adopted_and_kept()
    {
        Host placed = new Node("placed").Add<Host>();
        Assert.Same(placed, Host.Instance);
        // Instance has moved the placed component out of the scene's reach, so opening another
        // scene doesn't destroy it.
        _world.OpenScene("Main");
        _world.Step(0.1);
        Assert.Same(placed, Host.Instance);
    }
}
