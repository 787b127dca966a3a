namespace FernWick.Engine;

/// <summary>
/// A change that spreads over time. It starts by itself in the next frame, runs on game time, and ends silently when the object it changes
/// is gone. Its settings are chained to the call that makes it: <code>lamp.MoveTo(place, 0.3f, Ease.OutBack).After(0.1f).Then(Ring);</code>
/// </summary>
public abstract class Tween
{
    const double Tiny = 1e-5;

    readonly object? _owner;
    readonly int _era;
    Action? _onBegin, _onStep, _onEnd;
    float _delay;
    int _turns = 1, _turn;
    bool _yoyo, _hasBegun, _isDone, _isKilled;
    double _time;

    private protected Tween(object? owner, float seconds, Ease ease)
    {
        _owner = owner;
        _era = EraOf(owner);
        Seconds = MathF.Max(seconds, 0);
        Ease = ease;
        Tweens tweens = Tweens.Of(owner switch
        {
            Node node => node.World,
            Component component => component.World,
            _ => World.Current,
        });
        tweens.Add(this);
        Time = tweens.Time;
        SeenFrame = Time.Frame;
    }

    /// <summary>The length of one loop, without the delay.</summary>
    public float Seconds { get; private protected set; }

    /// <summary>The delay and all loops; infinite for a tween that repeats for ever.</summary>
    public float Length => _turns == int.MaxValue ? float.PositiveInfinity : _delay + Seconds * _turns;

    public Ease Ease { get; set; }

    /// <summary>The key for <see cref="Kill(object, bool)"/> and <see cref="IsRunning"/>.</summary>
    public object? Id { get; set; }

    /// <summary>True once it has come to its end or was killed.</summary>
    public bool IsOver => _isDone || _isKilled;
    public bool IsPaused { get; private set; }

    internal GameTime Time { get; }
    internal bool RunsOnRealTime { get; private set; }
    internal Sequence? Sequence { get; set; }

    /// <summary>The last frame that has advanced the tween. A tween that is made or played within a frame begins with the next.</summary>
    internal long SeenFrame { get; set; }
    internal object? Owner => _owner;
    private protected bool HasBegun => _hasBegun;

    // ---- settings

    /// <summary>Delays the start by that many seconds.</summary>
    public Tween After(float seconds) { _delay = MathF.Max(seconds, 0); return this; }

    /// <summary>Runs that many times, 0 for ever; with <paramref name="yoyo"/> every second loop runs backwards.</summary>
    public Tween Loop(int turns = 0, bool yoyo = false)
    {
        _turns = turns <= 0 ? int.MaxValue : turns;
        _yoyo = yoyo;
        return this;
    }

    public Tween As(object id) { Id = id; return this; }

    /// <summary>Runs on while the game's time stands still or is slowed down.</summary>
    public Tween InRealTime() { RunsOnRealTime = true; return this; }

    /// <summary>Called when its delay is over, before the first change.</summary>
    public Tween OnBegin(Action action) { _onBegin += action; return this; }

    /// <summary>Called after each change.</summary>
    public Tween OnStep(Action action) { _onStep += action; return this; }

    /// <summary>Called when it has come to its end, not when it is killed on its way.</summary>
    public Tween Then(Action action) { _onEnd += action; return this; }

    // ---- control

    public void Pause() => IsPaused = true;

    public void Play()
    {
        if (!IsPaused) return;
        IsPaused = false;
        SeenFrame = Time.Frame;
    }

    /// <summary>Ends the tween where it is or, when told to complete, at its end value and with its completion callback.</summary>
    public void Kill(bool complete = false)
    {
        if (IsOver) return;
        if (complete)
        {
            if (_turns == int.MaxValue) _turns = _turn + 1;
            GoTo(Length);
        }
        _isKilled = true;
    }

    /// <summary>Ends all tweens with that id.</summary>
    public static void Kill(object id, bool complete = false) => Tweens.Of(World.Current).Kill(id, complete);

    /// <summary>Whether any tween with that id hasn't ended yet.</summary>
    public static bool IsRunning(object id) => Tweens.Of(World.Current).IsRunning(id);

    /// <summary>Tweens a number and passes each value to the callback. Ends with its owner, a node or component, if it has one.</summary>
    public static Tween Value(float from, float to, float seconds, Action<float> set, Ease ease = default, object? owner = null) =>
        new ValueTween<Action<float>, float>(owner, set, to, seconds, ease, _ => from, static (set, value) => set(value), float.Lerp);

    /// <summary>Tweens a whole number, truncated towards zero.</summary>
    public static Tween Count(long from, long to, float seconds, Action<long> set, Ease ease = default, object? owner = null) =>
        new ValueTween<Action<long>, long>(owner, set, to, seconds, ease, _ => from, static (set, value) => set(value),
            static (a, b, t) => t >= 1 ? b : a + (long)((b - a) * (double)t));

    // ---- running

    internal void Advance(double seconds) => GoTo(_time + seconds);

    /// <summary>Seeks forward to that time since the start, the delay included.</summary>
    internal void GoTo(double time)
    {
        if (IsOver) return;
        _time = time;
        double past = time - _delay;
        if (past < -Tiny) return;
        if (!OwnerIsAlive) { _isKilled = true; return; }

        if (!_hasBegun)
        {
            _hasBegun = true;
            Raise(_onBegin);
            if (IsOver) return;
            Begin();
        }

        bool ends = past >= (double)Seconds * _turns - Tiny;
        int turn = ends ? _turns - 1 : (int)(Math.Max(past, 0) / Seconds);
        for (; _turn < turn; _turn++)
        {
            ApplyAt(1);
            if (IsOver) return;
            if (!_yoyo) Restart();
        }

        ApplyAt(ends ? 1 : Math.Max(past, 0) / Seconds - turn);
        if (IsOver) return;
        Raise(_onStep);
        if (!ends || IsOver) return;
        _isDone = true;
        Raise(_onEnd);
    }

    /// <summary>
    /// Seeks back to an earlier time, without callbacks. A sequence that runs backwards or restarts rewinds its parts this way.
    /// </summary>
    internal void GoBackTo(double time)
    {
        _time = time;
        if (!_hasBegun || _isKilled) return;
        if (!OwnerIsAlive) { _isKilled = true; return; }
        _isDone = false;
        double past = Math.Max(time - _delay, 0);
        _turn = Seconds > 0 ? Math.Min((int)(past / Seconds), _turns - 1) : 0;
        ApplyAt(Seconds > 0 ? Math.Min(past / Seconds - _turn, 1) : 0);
        if (past <= 0) _hasBegun = false;
    }

    void ApplyAt(double part)
    {
        if (_yoyo && _turn % 2 == 1) part = 1 - part;
        try { Apply(Ease.At((float)part)); }
        catch (Exception e) { Log.Exception(e); }
    }

    internal bool OwnerIsAlive => _era == EraOf(_owner) && _owner switch
    {
        Node node => node.IsAlive,
        Component component => component.IsAlive,
        _ => true,
    };

    internal bool IsSuspended => (_owner as Node ?? (_owner as Component)?.Node) is { IsSuspended: true };

    static int EraOf(object? owner) => owner is Node node ? node.TweenEra : 0;

    static void Raise(Action? action)
    {
        if (action is null) return;
        try { action(); }
        catch (Exception e) { Log.Exception(e); }
    }

    /// <summary>Called when the delay is over: the start value is read now.</summary>
    private protected virtual void Begin() { }

    /// <summary>Applies the eased progress, which can overshoot 0 and 1.</summary>
    private protected abstract void Apply(float part);

    /// <summary>Called between two loops.</summary>
    private protected virtual void Restart() { }
}
