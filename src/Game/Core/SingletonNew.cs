namespace FernWick.Game;

/// <summary>A plain object of which every running game has one. It can be ended and made anew.</summary>
public abstract class SingletonNew<T> where T : SingletonNew<T>, new()
{
    sealed class Holder
    {
        public T? Instance;
    }

    static Holder Own => World.Current.Get<Holder>();

    public static T Instance
    {
        get
        {
            CreateInstance();
            return Own.Instance!;
        }
    }

    public static T GetInstance() => Instance;
    public static bool HasInstance() => Own.Instance is not null;

    public static void CreateInstance()
    {
        if (Own.Instance is not null) return;
        Own.Instance = new T();
        Own.Instance.Init();
    }

    public static void DestroyInstance()
    {
        Own.Instance?.UnInit();
        Own.Instance = null;
    }

    public virtual void Init() { }
    public virtual void UnInit() { }
}
