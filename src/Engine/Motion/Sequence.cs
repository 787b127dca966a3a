namespace FernWick.Engine;

/// <summary>
/// Tweens, pauses and calls on one time line. It takes its parts until it begins; built paused, it waits for
/// <see cref="Tween.Play"/>. As a whole it can be delayed, looped and killed like any tween.
/// </summary>
public sealed class Sequence : Tween
{
    readonly record struct Part(float Start, Tween Tween);

    readonly List<Part> _parts = [];
    float _lastStart, _now;

    /// <param name="owner">The node or component with which it ends.</param>
    public Sequence(object? owner = null, bool paused = false) : base(owner, 0, Ease.Linear)
    {
        if (paused) Pause();
    }

    /// <summary>Adds a part that begins when all earlier parts are over.</summary>
    public Sequence Append(Tween tween)
    {
        _lastStart = Seconds;
        return Insert(Seconds, tween);
    }

    /// <summary>Adds a part that begins together with the one appended last.</summary>
    public Sequence Join(Tween tween) => Insert(_lastStart, tween);

    public Sequence Insert(float start, Tween tween)
    {
        if (HasBegun) throw new InvalidOperationException("The sequence runs already: its parts must be added before.");
        if (tween == this || tween.Sequence is not null) throw new InvalidOperationException("The tween already belongs to a sequence.");
        if (float.IsInfinity(tween.Length)) throw new InvalidOperationException("A tween without end can't be part of a sequence.");
        tween.Sequence = this;
        int place = _parts.Count;
        while (place > 0 && _parts[place - 1].Start > start) place--;
        _parts.Insert(place, new Part(start, tween));
        Seconds = MathF.Max(Seconds, start + tween.Length);
        return this;
    }

    public Sequence Interval(float seconds)
    {
        _lastStart = Seconds;
        Seconds += MathF.Max(seconds, 0);
        return this;
    }

    public Sequence Call(Action action) => Insert(Seconds, new Nothing().Then(action));
    public Sequence CallAt(float seconds, Action action) => Insert(seconds, new Nothing().Then(action));

    private protected override void Begin() => _now = 0;

    private protected override void Apply(float part)
    {
        float time = part * Seconds;
        if (time >= _now) GoForward(time);
        else GoBack(time);
    }

    private protected override void Restart() => GoBack(0);

    void GoForward(float time)
    {
        _now = time;
        for (int i = 0; i < _parts.Count && !IsOver; i++)
        {
            Part part = _parts[i];
            if (part.Start > time + 1e-5f) break;
            part.Tween.GoTo(time - part.Start);
        }
    }

    /// <summary>
    /// Rewinds the parts, the last first. Parts that are over at that time are skipped: they would undo what later ones set.
    /// </summary>
    void GoBack(float time)
    {
        for (int i = _parts.Count - 1; i >= 0; i--)
        {
            Part part = _parts[i];
            if (part.Start <= _now && part.Start + part.Tween.Length >= time) part.Tween.GoBackTo(MathF.Max(time - part.Start, 0));
        }
        _now = time;
    }

    sealed class Nothing() : Tween(null, 0, Ease.Linear)
    {
        private protected override void Apply(float part) { }
    }
}
