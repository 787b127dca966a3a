namespace FernWick.Engine;

/// <summary>
/// A running game: its objects, its time and its services. A window steps it once for each frame, tests and bots step it by hand.
/// Every thread has a current world, so that several can run side by side.
/// </summary>
public sealed class World
{
    [ThreadStatic] static World? _current;

    readonly UpdateList _updates = new(static (c, slot) => c.UpdateSlot = slot, static c => c.UpdateSlot);
    readonly UpdateList _lateUpdates = new(static (c, slot) => c.LateSlot = slot, static c => c.LateSlot);
    readonly UpdateList _fixedUpdates = new(static (c, slot) => c.FixedSlot = slot, static c => c.FixedSlot);
    readonly List<Component> _toStart = [];
    readonly List<Node> _endedNodes = [];
    readonly List<Component> _endedComponents = [];
    readonly Dictionary<Type, object> _services = [];
    readonly Lock _postedLock = new();
    List<Action> _posted = [], _running = [];
    double _fixedTime;

    public World(IClock? clock = null)
    {
        Clock = clock ?? new SystemClock();
        _current = this;
        Routines = new Routines(Time);
        Root = new Node("World", null, this, active: true) { Pivot = Vector2.Zero, AnchorMin = Vector2.Zero, AnchorMax = Vector2.Zero };
        Root.SizeDelta = new(ReferenceHeight * 16 / 9, ReferenceHeight);
        Kept = new Node("Kept", Root, this, active: true) { Pivot = Vector2.Zero }.Stretch();
        ActiveScene = new Node("Scene", Root, this, active: true) { Pivot = Vector2.Zero }.Stretch();
    }

    public const float ReferenceHeight = 1080;

    public static World Current
    {
        get => _current ?? throw new InvalidOperationException("No world runs on this thread.");
        set => _current = value;
    }

    public static bool IsRunning => _current is not null;

    public IClock Clock { get; }
    public GameTime Time { get; } = new();
    internal Routines Routines { get; }

    /// <summary>The whole screen: 1080 units high, as wide as the window's shape asks. The origin is its lower left corner.</summary>
    public Node Root { get; }

    /// <summary>The parent of the nodes that outlive a change of scene.</summary>
    public Node Kept { get; }
    public Node ActiveScene { get; private set; }

    /// <summary>Grows when nodes or graphics come, go, move in the tree or change their layer: the draw order is rebuilt then.</summary>
    public int TreeVersion { get; private set; }
    internal void TreeChanged() => TreeVersion++;

    /// <summary>How many nodes are <see cref="Node.Suspended"/>; mostly none, and then nobody has to look for them.</summary>
    internal int SuspendedNodes { get; set; }

    /// <summary>
    /// Registers a service: sound, pictures, preferences. <see cref="Get"/> makes a missing service if it has a constructor without
    /// arguments.
    /// </summary>
    public void Provide<T>(T service) where T : class => _services[typeof(T)] = service;

    public T? Find<T>() where T : class => (T?)_services.GetValueOrDefault(typeof(T));

    public T Get<T>() where T : class
    {
        if (_services.TryGetValue(typeof(T), out object? service)) return (T)service;
        if (typeof(T).GetConstructor(Type.EmptyTypes) is null)
            throw new InvalidOperationException($"Nobody provides a {typeof(T).Name} to this world.");
        var made = Activator.CreateInstance<T>();
        _services[typeof(T)] = made;
        return made;
    }

    /// <summary>Runs the action on this world's thread at the beginning of its next frame. Any thread may call it.</summary>
    public void Post(Action action)
    {
        lock (_postedLock) _posted.Add(action);
    }

    /// <summary>Ends the active scene with all its objects and begins an empty one of that name.</summary>
    public Node OpenScene(string name)
    {
        Node old = ActiveScene;
        ActiveScene = new Node(name, Root, this, active: true) { Pivot = Vector2.Zero }.Stretch();
        ActiveScene.SiblingIndex = old.SiblingIndex;
        Destroy(old);
        return ActiveScene;
    }

    /// <summary>Lets one frame pass, without drawing it.</summary>
    public void Step(double seconds)
    {
        _current = this;
        if (Clock is SetClock clock) clock.Pass(seconds);
        Time.Advance(seconds);
        RunPosted();
        StartNewOnes();

        _fixedTime += Time.Delta;
        while (_fixedTime >= GameTime.FixedStep - 1e-6)
        {
            _fixedTime -= GameTime.FixedStep;
            _fixedUpdates.Run(this, static (c, _) => c.FixedUpdate());
        }

        StartNewOnes();
        _updates.Run(this, static (c, dt) => c.Update(dt));
        Routines.Update();
        Stepped?.Invoke(Time.Delta);
        StartNewOnes(); // what was opened in this frame is drawn in it
        _lateUpdates.Run(this, static (c, dt) => c.LateUpdate(dt));
        EndDestroyed();
    }

    /// <summary>Raised in each frame after the updates and before the late updates: tweens and requests run on it.</summary>
    public event Action<float>? Stepped;

    /// <summary>Steps until the condition holds, and tells whether it came to that within the given game seconds.</summary>
    public bool StepUntil(Func<bool> condition, double seconds = 10, double frame = 1 / 60.0)
    {
        for (double time = 0; time < seconds; time += frame)
        {
            if (condition()) return true;
            Step(frame);
        }
        return condition();
    }

    public void Pause(bool paused) => Tell(Root, paused, static (c, p) => c.OnPaused(p));
    public void Quit() => Tell(Root, true, static (c, _) => c.OnQuitting());

    /// <summary>Disposes of the services and leaves the thread. No component is told: without <see cref="Quit"/> it is a crash.</summary>
    public void Close()
    {
        foreach (IDisposable service in _services.Values.OfType<IDisposable>().Distinct().Reverse()) service.Dispose();
        if (_current == this) _current = null;
    }

    void Tell(Node node, bool argument, Action<Component, bool> hook)
    {
        for (int i = 0; i < node.Components.Count; i++)
            if (node.Components[i].IsOn) Guard(node.Components[i], argument, hook);
        for (int i = 0; i < node.Children.Count; i++) Tell(node.Children[i], argument, hook);
    }

    internal void Destroy(Node node)
    {
        if (node.IsEnded) return;
        node.IsEnded = true;
        _endedNodes.Add(node);
    }

    internal void Destroy(Component component)
    {
        if (component.IsEnded) return;
        component.IsEnded = true;
        _endedComponents.Add(component);
    }

    void EndDestroyed()
    {
        for (int i = 0; i < _endedComponents.Count; i++) _endedComponents[i].Node.Remove(_endedComponents[i]);
        _endedComponents.Clear();
        for (int i = 0; i < _endedNodes.Count; i++) _endedNodes[i].TearDown();
        _endedNodes.Clear();
    }

    internal void Enlist(Component component)
    {
        if (!component.IsStarted) _toStart.Add(component);
        if (component.Hooks.Update) _updates.Add(component);
        if (component.Hooks.LateUpdate) _lateUpdates.Add(component);
        if (component.Hooks.FixedUpdate) _fixedUpdates.Add(component);
    }

    internal void Dismiss(Component component)
    {
        if (component.Hooks.Update) _updates.Remove(component);
        if (component.Hooks.LateUpdate) _lateUpdates.Remove(component);
        if (component.Hooks.FixedUpdate) _fixedUpdates.Remove(component);
    }

    /// <summary>Starts the new components. Those that an OnStarted adds are started in the same frame.</summary>
    void StartNewOnes()
    {
        for (int i = 0; i < _toStart.Count; i++)
        {
            Component component = _toStart[i];
            if (component.IsStarted || !component.IsOn || !component.IsAlive) continue;
            component.IsStarted = true;
            Guard(component, static c => c.OnStarted());
        }
        _toStart.Clear();
    }

    void RunPosted()
    {
        lock (_postedLock)
        {
            if (_posted.Count == 0) return;
            (_posted, _running) = (_running, _posted);
        }
        foreach (Action action in _running)
        {
            try { action(); }
            catch (Exception e) { Log.Exception(e); }
        }
        _running.Clear();
    }

    /// <summary>Calls a hook; an exception in it is logged and ends only that call.</summary>
    internal static void Guard(Component component, Action<Component> hook)
    {
        try { hook(component); }
        catch (Exception e) { Log.Exception(e); }
    }

    internal static void Guard<T>(Component component, T argument, Action<Component, T> hook)
    {
        try { hook(component, argument); }
        catch (Exception e) { Log.Exception(e); }
    }
}
