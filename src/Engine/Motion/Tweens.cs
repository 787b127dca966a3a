/*
 * Keeps a world's tweens in one list and moves them on each time the world steps. A tween's
 * constructor finds or makes the list through Of and adds itself; Run then advances it until it is
 * over and drops it.
 */
namespace FernWick.Engine;

/// <summary>Runs the tweens of one world.</summary>
sealed class Tweens
{
    readonly List<Tween> _running = [];

    Tweens(World world)
    {
        Time = world.Time;
        world.Stepped += _ => Run();
    }

    public GameTime Time { get; }

    public static Tweens Of(World world)
    {
        if (world.Find<Tweens>() is { } known) return known;
        var tweens = new Tweens(world);
        world.Provide(tweens);
        return tweens;
    }

    public void Add(Tween tween) => _running.Add(tween);

    public void Kill(object id, bool complete)
    {
        // The count is taken first because completing a tween runs its callbacks, which may add
        // others; those are left alone.
        for (int i = 0, count = _running.Count; i < count; i++)
            if (id.Equals(_running[i].Id) && _running[i].Sequence is null) _running[i].Kill(complete);
    }

    public bool IsRunning(object id)
    {
        foreach (Tween tween in _running)
            if (id.Equals(tween.Id) && !tween.IsOver) return true;
        return false;
    }

    public void KillOwnedBy(object owner, bool complete)
    {
        for (int i = 0, count = _running.Count; i < count; i++)
            if (_running[i].Owner == owner && _running[i].Sequence is null) _running[i].Kill(complete);
    }

    /// <summary>Callbacks may make and kill tweens: new ones join at the end of the list and wait for the next frame.</summary>
    void Run()
    {
        int count = _running.Count, kept = 0;
        for (int i = 0; i < count; i++)
        {
            Tween tween = _running[i];
            if (tween.Sequence is not null || !tween.OwnerIsAlive) continue;
            if (tween is { IsPaused: false, IsSuspended: false } && tween.SeenFrame != Time.Frame)
            {
                tween.SeenFrame = Time.Frame;
                tween.Advance(tween.RunsOnRealTime ? Time.RealDelta : Time.Delta);
            }
            // Survivors slide down over the gaps; kept never exceeds i, so no unread entry is
            // overwritten.
            if (!tween.IsOver) _running[kept++] = tween;
        }
        // With 5 tweens at the start, 3 kept and 1 added meanwhile, indices 3 and 4 go and the new
        // one moves to 3.
        _running.RemoveRange(kept, count - kept);
    }
}
