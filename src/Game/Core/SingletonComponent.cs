namespace FernWick.Game;

/// <summary>A component of which every running game has one, below an object shared with all others of this kind.</summary>
public abstract class SingletonComponent<T> : Component where T : SingletonComponent<T>, new()
{
    public const string ParentName = "Singletons";

    sealed class Holder
    {
        public T? Instance;
    }

    /// <summary>The instance; one that lies in the scene is adopted before a new one is made.</summary>
    public static T Instance
    {
        get
        {
            World world = World.Current;
            T instance = GetInstance() ?? world.Root.GetBelow<T>() ?? new Node(typeof(T).Name).Add<T>();
            if (instance.Node.Parent == world.ActiveScene)
                instance.Node.SetParent(world.Kept.Find(ParentName) ?? new Node(ParentName, world.Kept));
            return world.Get<Holder>().Instance = instance;
        }
    }

    /// <summary>The instance, without making one.</summary>
    public static T? GetInstance() => World.Current.Get<Holder>().Instance is { IsAlive: true } present ? present : null;

    public virtual void OnInit() { }

    public virtual void OnClear()
    {
        Holder holder = World.Get<Holder>();
        holder.Instance?.Node.Destroy();
        holder.Instance = null;
    }

    protected override void OnCreated() => World.Get<Holder>().Instance ??= (T)this;
    protected override void OnQuitting() => World.Get<Holder>().Instance = null;
}
