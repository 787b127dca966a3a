namespace FernWick.Game;

/// <summary>
/// A component of which every running game has one. The first use makes it, on an object named after its type; it lives on across
/// scenes. Several worlds each have their own.
/// </summary>
public abstract class Singleton<T> : QComponentBase where T : Singleton<T>, new()
{
    sealed class Holder
    {
        public T? Instance;
        public bool IsDestroyed;
    }

    protected Singleton()
    {
        Holder holder = World.Current.Get<Holder>();
        if (IsThere(holder.Instance)) Log.Error($"Singleton {typeof(T).Name} duplicated");
        holder.Instance = (T)this;
    }

    /// <summary>Null once the instance was destroyed: code that may run during shutdown must check for that.</summary>
    public static T Instance
    {
        get
        {
            Holder holder = World.Current.Get<Holder>();
            if (holder.IsDestroyed) return null!;
            if (!IsThere(holder.Instance)) new Node(NameOf(typeof(T)), World.Current.Kept).Add(new T());
            return holder.Instance!;
        }
    }

    /// <summary>Whether there is an instance, without making one.</summary>
    public static bool Exists => IsThere(World.Current.Get<Holder>().Instance);

    /// <summary>Adds another component to the singleton's own object.</summary>
    public static U Create<U>() where U : Component, new() => Instance.Node.Add<U>();

    protected override void OnDestroyed()
    {
        Holder holder = World.Get<Holder>();
        if (holder.Instance == this) holder.IsDestroyed = true;
    }

    /// <summary>An instance that is still being constructed has no node yet.</summary>
    static bool IsThere(T? instance) => instance is not null && (instance.Node is null || instance.IsAlive);

    static string NameOf(Type type) => type.Namespace == typeof(QComponentBase).Namespace ? type.Name : type.FullName!;
}
