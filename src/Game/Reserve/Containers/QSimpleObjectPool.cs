namespace FernWick.Game;

/// <summary>Gives out copies of one object of the scene and takes them back.</summary>
public sealed class QSimpleObjectPool(Node parent, Node theTemplate)
{
    readonly Stack<Node> inactiveInstances = new();

    public Node GetObject()
    {
        if (!inactiveInstances.TryPop(out Node? spawned))
        {
            spawned = theTemplate.Copy();
            spawned.Add(new PooledObject { pool = this });
        }
        spawned.SetParent(null);
        spawned.SetActive(true);
        return spawned;
    }

    /// <summary>An object of another origin is destroyed.</summary>
    public void ReturnObject(Node? toReturn)
    {
        if (toReturn is null) return;
        if (toReturn.Get<PooledObject>()?.pool != this)
        {
            Log.Warning($"{toReturn.Name} was returned to a pool it wasn't spawned from! Destroying.");
            toReturn.Destroy();
            return;
        }
        toReturn.SetParent(parent);
        toReturn.SetActive(false);
        inactiveInstances.Push(toReturn);
    }
}

/// <summary>Tells from which pool an object comes.</summary>
public sealed class PooledObject : Component
{
    public QSimpleObjectPool? pool { get; init; }
}
