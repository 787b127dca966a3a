namespace FernWick.Engine;

/// <summary>
/// The components that get one kind of update, in the order of their activation. Components may be added and removed during a run.
/// </summary>
sealed class UpdateList(Action<Component, int> setSlot, Func<Component, int> slotOf)
{
    readonly List<Component?> _items = [];
    int _holes;

    public void Add(Component component)
    {
        setSlot(component, _items.Count);
        _items.Add(component);
    }

    public void Remove(Component component)
    {
        _items[slotOf(component)] = null;
        setSlot(component, -1);
        _holes++;
    }

    /// <summary>Those that join during the run wait for the next one, so that they are started first.</summary>
    public void Run(World world, Action<Component, float> update)
    {
        int count = _items.Count;
        float dt = world.Time.Delta;
        for (int i = 0; i < count; i++)
            if (_items[i] is { IsAlive: true, Node.IsSuspended: false } component) World.Guard(component, dt, update);
        if (_holes > 0) CloseHoles();
    }

    void CloseHoles()
    {
        int kept = 0;
        for (int i = 0; i < _items.Count; i++)
        {
            if (_items[i] is not { } component) continue;
            setSlot(component, kept);
            _items[kept++] = component;
        }
        _items.RemoveRange(kept, _items.Count - kept);
        _holes = 0;
    }
}
