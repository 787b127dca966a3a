using System.Collections;

namespace FernWick.Engine;

/// <summary>
/// A part of a node that does one thing. The engine calls its hooks in this order: OnCreated (inside the call that adds it, when the node
/// is active), OnEnabled, OnStarted (before its first frame), then the updates; OnDisabled and OnDestroyed at its end.
/// </summary>
public abstract class Component
{
    internal readonly Hooks Hooks;
    internal bool IsCreated, IsOn, IsStarted, IsEnded;
    internal int UpdateSlot = -1, LateSlot = -1, FixedSlot = -1;
    bool _enabled = true;

    protected Component() => Hooks = Hooks.Of(GetType());

    public Node Node { get; internal set; } = null!;
    public World World => Node.World;

    /// <summary>False as soon as the component, its node or an ancestor is destroyed.</summary>
    public bool IsAlive => !IsEnded && Node is { IsAlive: true };

    /// <summary>True while the component gets its updates: enabled, on an active node.</summary>
    public bool IsActive => IsOn;

    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value) return;
            _enabled = value;
            if (Node is not null) World.Guard(this, static c => c.OnSwitched());
            if (Node is null || !IsCreated || !Node.IsActive) return;
            if (value) Node.TurnOn(this); else Node.TurnOff(this);
        }
    }

    protected internal virtual void OnCreated() { }
    protected internal virtual void OnEnabled() { }
    protected internal virtual void OnStarted() { }
    protected internal virtual void OnDisabled() { }
    protected internal virtual void OnDestroyed() { }

    /// <summary><see cref="Enabled"/> has changed, on an active node or not.</summary>
    protected internal virtual void OnSwitched() { }

    /// <summary>Every 0.02 s of game time.</summary>
    public virtual void FixedUpdate() { }
    public virtual void Update(float dt) { }
    public virtual void LateUpdate(float dt) { }

    /// <summary>The window was minimised or restored, or the program is about to quit.</summary>
    protected internal virtual void OnPaused(bool paused) { }
    protected internal virtual void OnQuitting() { }

    /// <summary>Runs the action after that much game time, unless the node ends or is deactivated before; 0 means the next frame.</summary>
    public void Delay(float seconds, Action? action)
    {
        if (action is not null) World.Routines.Delay(this, seconds, action);
    }

    /// <summary>
    /// Starts a coroutine: runs its first step at once and each next one when what it yielded is over: a <see cref="Wait"/>, or null for
    /// the next turn of the routines. These have one in each frame, after the updates and delays, so a coroutine that begins in one of
    /// those goes on in the same frame. It ends with the component, and for good when the node is deactivated.
    /// </summary>
    public Routine? StartRoutine(IEnumerator steps) => World.Routines.Start(this, steps);

    public T? Get<T>() where T : class => Node.Get<T>();
    public void Destroy() => World.Destroy(this);
}

/// <summary>Which updates a component type wants; found once for each type.</summary>
sealed class Hooks
{
    static readonly System.Collections.Concurrent.ConcurrentDictionary<Type, Hooks> Known = new();

    public readonly bool Update, LateUpdate, FixedUpdate;

    Hooks(Type type)
    {
        Update = Overrides(type, nameof(Component.Update));
        LateUpdate = Overrides(type, nameof(Component.LateUpdate));
        FixedUpdate = Overrides(type, nameof(Component.FixedUpdate));
    }

    public static Hooks Of(Type type) => Known.GetOrAdd(type, static t => new Hooks(t));

    static bool Overrides(Type type, string method)
    {
        Type[] arguments = method == nameof(Component.FixedUpdate) ? [] : [typeof(float)];
        return type.GetMethod(method, arguments)!.DeclaringType != typeof(Component);
    }
}
