namespace FernWick.Engine;

/// <summary>
/// An object of a scene: a name, a place in the tree, a rectangle and components. Where it lies and how large it is stands in
/// Node.Layout.cs.
/// </summary>
public sealed partial class Node
{
    readonly List<Node> _children = [];
    readonly List<Component> _components = [];
    bool _activeSelf;
    bool _isActive;
    internal bool IsEnded;

    /// <summary>A generation counter, raised at each deactivation: delays and routines of an earlier generation are over.</summary>
    internal int Era;

    /// <summary>A generation counter: tweens of this node that were made in an earlier generation are over.</summary>
    internal int TweenEra;

    /// <summary>Makes an active object below <paramref name="parent"/>, or below the active scene.</summary>
    public Node(string name = "Node", Node? parent = null, bool active = true)
        : this(name, parent ?? World.Current.ActiveScene, (parent ?? World.Current.ActiveScene).World, active) { }

    internal Node(string name, Node? parent, World world, bool active)
    {
        Name = name;
        World = world;
        _activeSelf = active;
        Parent = parent;
        parent?._children.Add(this);
        _isActive = active && (parent is null || parent._isActive);
        world.TreeChanged();
    }

    public string Name { get; set; }
    public World World { get; }
    public Node? Parent { get; private set; }
    public IReadOnlyList<Node> Children => _children;
    public IReadOnlyList<Component> Components => _components;

    /// <summary>False as soon as the node or an ancestor is destroyed.</summary>
    public bool IsAlive
    {
        get
        {
            for (Node? node = this; node is not null; node = node.Parent)
                if (node.IsEnded) return false;
            return true;
        }
    }

    /// <summary>The node's own flag; <see cref="IsActive"/> tells whether all its ancestors are active too.</summary>
    public bool ActiveSelf
    {
        get => _activeSelf;
        set
        {
            if (_activeSelf == value) return;
            _activeSelf = value;
            if (Parent is null || Parent._isActive) Spread(value);
        }
    }

    public bool IsActive => _isActive;

    public void SetActive(bool active) => ActiveSelf = active;

    // ---- the tree

    public int SiblingIndex
    {
        get => Parent?._children.IndexOf(this) ?? 0;
        set
        {
            if (Parent is null) return;
            Parent._children.Remove(this);
            Parent._children.Insert(Math.Clamp(value, 0, Parent._children.Count), this);
            World.TreeChanged();
        }
    }

    public void MoveToFront() => SiblingIndex = int.MaxValue;
    public void MoveToBack() => SiblingIndex = 0;

    /// <summary>Makes the node the last child of another; it keeps its place on the screen when asked to.</summary>
    public void SetParent(Node? parent, bool keepPlace = false)
    {
        parent ??= World.ActiveScene;
        if (parent == Parent) return;
        for (Node? above = parent; above is not null; above = above.Parent)
            if (above == this) throw new InvalidOperationException($"'{Path}' can't hang below its own child '{parent.Path}'.");

        Matrix3x2 place = keepPlace ? ToWorld : default;
        Parent?._children.Remove(this);
        Parent = parent;
        parent._children.Add(this);
        World.TreeChanged();
        LayoutChanged();
        if (keepPlace) SetWorldPlace(place);

        bool active = _activeSelf && parent._isActive;
        if (active != _isActive) Spread(active);
    }

    public string Path => Parent is null ? Name : $"{Parent.Path}/{Name}";

    // ---- finding

    /// <summary>Finds a child by name, or one further down by a path "a/b/c". Inactive nodes count, destroyed ones don't.</summary>
    public Node? Find(string path)
    {
        Node? node = this;
        foreach (Range part in path.AsSpan().Split('/'))
        {
            node = node.Child(path.AsSpan(part));
            if (node is null) return null;
        }
        return node;
    }

    Node? Child(ReadOnlySpan<char> name)
    {
        foreach (Node child in _children)
            if (!child.IsEnded && name.SequenceEqual(child.Name)) return child;
        return null;
    }

    /// <summary>The first descendant with that name, depth first.</summary>
    public Node? FindDeep(string name, bool inactiveToo = true)
    {
        foreach (Node child in _children)
        {
            if (child.IsEnded || (!inactiveToo && !child._activeSelf)) continue;
            if (child.Name == name) return child;
            if (child.FindDeep(name, inactiveToo) is { } found) return found;
        }
        return null;
    }

    // ---- components

    public T Add<T>() where T : Component, new() => Add(new T());

    public T Add<T>(T component) where T : Component
    {
        if (component.Node is not null)
            throw new InvalidOperationException($"This {typeof(T).Name} is already on '{component.Node.Path}'.");
        component.Node = this;
        _components.Add(component);
        if (component is Graphic) World.TreeChanged();
        if (_isActive) Wake(component);
        return component;
    }

    /// <summary>Its first component of that type, or the first that implements that interface.</summary>
    public T? Get<T>() where T : class
    {
        foreach (Component component in _components)
            if (component is T found && !component.IsEnded) return found;
        return null;
    }

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>The first such component on the node or its descendants, depth first.</summary>
    public T? GetBelow<T>(bool inactiveToo = false) where T : class
    {
        if (Get<T>() is { } own) return own;
        foreach (Node child in _children)
            if (!child.IsEnded && (inactiveToo || child._activeSelf) && child.GetBelow<T>(inactiveToo) is { } found) return found;
        return null;
    }

    /// <summary>Adds all such components on the node and its descendants to the list, parents first.</summary>
    public void GetAllBelow<T>(List<T> found, bool inactiveToo = false) where T : class
    {
        foreach (Component component in _components)
            if (component is T match && !component.IsEnded) found.Add(match);
        foreach (Node child in _children)
            if (!child.IsEnded && (inactiveToo || child._activeSelf)) child.GetAllBelow(found, inactiveToo);
    }

    /// <summary>The nearest such component on the node or its ancestors.</summary>
    public T? GetAbove<T>() where T : class
    {
        for (Node? node = this; node is not null; node = node.Parent)
            if (node.Get<T>() is { } found) return found;
        return null;
    }

    // ---- life

    /// <summary>Destroys the node and its subtree: it counts as gone at once, its hooks run at the end of the frame.</summary>
    public void Destroy() => World.Destroy(this);

    /// <summary>Destroys the node inside this call.</summary>
    public void DestroyNow()
    {
        IsEnded = true;
        TearDown();
    }

    /// <summary>Passes an activation or deactivation on to its components, then to its children.</summary>
    void Spread(bool active)
    {
        if (_isActive == active) return;
        _isActive = active;
        World.TreeChanged();
        if (!active) Era++;

        for (int i = 0; i < _components.Count && _isActive == active; i++)
            if (active) Wake(_components[i]);
            else if (_components[i].IsOn) TurnOff(_components[i]);

        for (int i = 0; i < _children.Count && _isActive == active; i++)
            if (_children[i]._activeSelf) _children[i].Spread(active);
    }

    void Wake(Component component)
    {
        if (component.IsEnded) return;
        if (!component.IsCreated)
        {
            component.IsCreated = true;
            World.Guard(component, static c => c.OnCreated());
        }
        if (component.Enabled && _isActive && !component.IsOn && !component.IsEnded) TurnOn(component);
    }

    internal void TurnOn(Component component)
    {
        if (component.IsOn) return;
        component.IsOn = true;
        World.Enlist(component);
        World.Guard(component, static c => c.OnEnabled());
    }

    internal void TurnOff(Component component)
    {
        if (!component.IsOn) return;
        component.IsOn = false;
        World.Dismiss(component);
        World.Guard(component, static c => c.OnDisabled());
    }

    internal void Remove(Component component)
    {
        if (component.IsOn) TurnOff(component);
        TellDestroyed(component);
        _components.Remove(component);
        if (component is Graphic) World.TreeChanged();
    }

    /// <summary>Once, even when the hook itself destroys the node.</summary>
    void TellDestroyed(Component component)
    {
        if (!component.IsCreated) return;
        component.IsCreated = false;
        World.Guard(component, static c => c.OnDestroyed());
    }

    /// <summary>The node's own hooks run before its children's, so a child that they move to another parent survives.</summary>
    internal void TearDown()
    {
        Era++;
        for (int i = 0; i < _components.Count; i++)
        {
            Component component = _components[i];
            if (component.IsOn) TurnOff(component);
            TellDestroyed(component);
            component.IsEnded = true;
        }
        while (_children.Count > 0)
        {
            Node child = _children[0];
            child.IsEnded = true;
            child.TearDown();
        }
        _isActive = false;
        Suspended = false;
        Parent?._children.Remove(this);
        World.TreeChanged();
    }

    public override string ToString() => Path;
}
