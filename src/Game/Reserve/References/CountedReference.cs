using System.Runtime.CompilerServices;

namespace FernWick.Game;

/// <summary>
/// Points at an object by its id. The game counts who points where, by labels that the owners of the references choose, and an
/// object that is reported as released can't be reached any more.
/// </summary>
public abstract class CountedReference<TObject, TItem, TSelf>
    where TObject : class
    where TItem : CountedItem<TObject>, new()
    where TSelf : CountedReference<TObject, TItem, TSelf>
{
    /// <summary>All objects of the running game that are pointed at.</summary>
    sealed class Registry
    {
        public readonly Dictionary<int, TItem> Referents = [];
        public readonly ConditionalWeakTable<TObject, object> Ids = [];
        public int LastId;
    }

    int objID;
    string type = "";

    protected CountedReference() { }
    protected CountedReference(TSelf other) => Copy(other);

    static Registry All => World.Current.Get<Registry>();

    public int ObjID => objID;

    public void SetObject(string type, TObject? obj)
    {
        Clear();
        if (obj is null || IsDestroyed(obj)) return;
        (objID, this.type) = (IdOf(obj), type);
        IncRef(obj);
    }

    public TObject? GetObject() => GetItem(objID)?.obj;
    public T? GetObject<T>() where T : class => GetObject() as T;

    public TSelf Copy(TSelf other)
    {
        var (id, label) = (other.objID, other.type);
        Clear();
        (objID, type) = (id, label);
        IncRef();
        return (TSelf)this;
    }

    public void Clear()
    {
        DecRef();
        (objID, type) = (0, "");
    }

    /// <summary>Whether it was pointed at something, even if that has been released since.</summary>
    public bool IsAlive() => objID != 0;

    public bool Equal(TSelf other) => objID == other.objID;
    public static bool Equal(TSelf left, TSelf right) => left.Equal(right);

    public void IncRef(TObject? obj = null)
    {
        if (objID == 0) return;
        if (GetItem(objID) is not { } item) All.Referents[objID] = item = new TItem();
        IncItem(item, obj, 1);
    }

    public void DecRef()
    {
        if (GetItem(objID) is not { } item) return;
        DecItem(item, 1);
        if (item.count == 0) All.Referents.Remove(objID);
    }

    public void IncItem(TItem item, TObject? obj, int count)
    {
        item.count += count;
        item.owners[type] = item.owners.GetValueOrDefault(type) + count;
        item.obj = obj ?? item.obj;
    }

    public void DecItem(TItem item, int count)
    {
        if (!item.owners.ContainsKey(type)) return;
        item.count -= count;
        item.owners[type] -= count;
    }

    public static int GetRefCount(TObject obj) => GetItem(IdOf(obj))?.count ?? 0;
    public static void ObjectReleased(TObject obj) => All.Referents.Remove(IdOf(obj));
    public static TItem? GetItem(int id) => All.Referents.GetValueOrDefault(id);
    public static void ClearAll() => All.Referents.Clear();

    static int IdOf(TObject obj) => (int)All.Ids.GetValue(obj, static _ => ++All.LastId);

    static bool IsDestroyed(TObject obj) => obj is Node { IsAlive: false } or Component { IsAlive: false };

    public void Print()
    {
        Log.Info($"{{{{{{{{{{ Begin {type} {objID} Referent");
        if (GetItem(objID) is { } item) DebugItemReferents(item);
        Log.Info($"}}}}}}}}}} End {type} {objID} Referent");
    }

    public static void DebugItemReferents(TItem item)
    {
        foreach (var (owner, count) in item.owners)
            if (count != 0) Log.Info($"========: Ref by {owner}, Count: {count}");
    }

    public static void DebugObjectReferents()
    {
        Log.Info($"{new string('{', 16)} {typeof(TSelf).Name} Begin Referents");
        foreach (var (id, item) in All.Referents)
        {
            string what = item.obj is null ? "" : $", Type: {item.obj.GetType().FullName}";
            string name =
                item.obj switch { Node node => $", name: {node.Name}", Component component => $", name: {component.Node.Name}", _ => "" };
            Log.Info($"===============> ObjID: {id}, Count: {item.count}{what}{name}");
            DebugItemReferents(item);
        }
        Log.Info($"{new string('}', 15)} {typeof(TSelf).Name} End Referents");
    }
}

/// <summary>An object that is pointed at, and how many references of each label do.</summary>
public abstract class CountedItem<TObject> where TObject : class
{
    public int count;
    public TObject? obj;
    public readonly Dictionary<string, int> owners = [];
}

public sealed class WeakRefItem : CountedItem<MyObject>;
public sealed class WeakRefEngineItem : CountedItem<object>;

/// <summary>What a <see cref="WeakRef"/> may point at.</summary>
public class MyObject;

/// <summary>Points at a plain object.</summary>
public sealed class WeakRef : CountedReference<MyObject, WeakRefItem, WeakRef>
{
    public WeakRef() { }
    public WeakRef(WeakRef other) : base(other) { }
}

/// <summary>Points at an object of the engine: a node, a component, a picture.</summary>
public sealed class WeakRefEngine : CountedReference<object, WeakRefEngineItem, WeakRefEngine>
{
    public WeakRefEngine() { }
    public WeakRefEngine(WeakRefEngine other) : base(other) { }
}
