/*
 * Runs delayed actions and coroutines for components, on the game and real time of GameTime.
 * World.Step calls Update once a frame, which runs the delays that are due and then moves on each
 * routine whose wait is over. Both remember the Era of the owner's node and are dropped when it
 * has changed or the owner is no longer alive; while the node is suspended, their times are pushed
 * back instead. A routine keeps its nested enumerators on a stack, and its wait's starting times
 * lie in the Routine, not in the Wait.
 */
using System.Collections;

namespace FernWick.Engine;

/// <summary>What a routine can yield to wait for.</summary>
public abstract class Wait
{
    /// <summary>A wait keeps no state of its own, so that several routines can share one.</summary>
    internal abstract bool IsOver(GameTime time, Routine routine);

    /// <summary>Game time.</summary>
    public static Wait Seconds(float seconds) => new ForSeconds(seconds, false);
    /// <summary>
    /// Counts against RealTotal, so neither Scale nor the cap on long frames slows it.
    /// </summary>
    public static Wait RealSeconds(float seconds) => new ForSeconds(seconds, true);
    /// <summary>
    /// The condition is asked once in each Update, first in one after the yield; an exception in it
    /// ends the routine.
    /// </summary>
    public static Wait Until(Func<bool> condition) => new ForCondition(condition);

    sealed class ForSeconds(float seconds, bool real) : Wait
    {
        internal override bool IsOver(GameTime time, Routine routine) =>
            real ? time.RealTotal >= routine.WaitingSinceReal + seconds : time.Total >= routine.WaitingSince + seconds;
    }

    sealed class ForCondition(Func<bool> condition) : Wait
    {
        internal override bool IsOver(GameTime time, Routine routine) => condition();
    }
}

/// <summary>A running coroutine; see <see cref="Component.StartRoutine"/>.</summary>
public sealed class Routine(Component owner, IEnumerator steps)
{
    internal readonly Component Owner = owner;
    internal readonly int Era = owner.Node.Era;
    /// <summary>
    /// The top is the innermost enumerator, the one that runs now.
    /// </summary>
    internal readonly Stack<IEnumerator> Steps = new([steps]);
    /// <summary>
    /// Null means that the routine goes on at its next turn in Update.
    /// </summary>
    internal Wait? Waiting;
    internal double WaitingSince, WaitingSinceReal;

    public bool IsRunning { get; internal set; } = true;
    /// <summary>
    /// Only sets the mark: a step that is running goes on to its next yield, and Update takes the
    /// routine off the list.
    /// </summary>
    public void Stop() => IsRunning = false;
}

/// <summary>Runs the delays and routines of all components.</summary>
sealed class Routines(GameTime time)
{
    readonly record struct Entry(Component Owner, int Era, double Due, long Frame, Action Action);

    readonly List<Entry> _delays = [], _due = [];
    readonly List<Routine> _routines = [];

    /// <summary>
    /// Due in game time, and never in the frame of the call, even with 0 seconds, because RunDelays
    /// wants an older frame number.
    /// </summary>
    public void Delay(Component owner, float seconds, Action action)
    {
        if (CanRun(owner)) _delays.Add(new Entry(owner, owner.Node.Era, time.Total + seconds, time.Frame, action));
    }

    public Routine? Start(Component owner, IEnumerator steps)
    {
        if (!CanRun(owner)) return null;
        var routine = new Routine(owner, steps);
        // The first steps run before Start returns, so the routine handed back may already have
        // ended; then it isn't listed.
        Advance(routine);
        if (routine.IsRunning) _routines.Add(routine);
        return routine;
    }

    static bool CanRun(Component owner)
    {
        if (owner.Node is { IsActive: true } && owner.IsAlive) return true;
        Log.Warning($"{owner.GetType().Name} on '{owner.Node?.Path}' isn't active: its delay or routine doesn't begin.");
        return false;
    }

    public void Update()
    {
        if (_delays.Count > 0) RunDelays();
        // Goes by index with a fresh count, since a step may start routines, which are appended
        // and still visited in this pass. Removal waits until after the loop, so that no index
        // shifts.
        for (int i = 0; i < _routines.Count; i++)
        {
            Routine routine = _routines[i];
            if (!routine.IsRunning || routine.Owner.Node.Era != routine.Era || !routine.Owner.IsAlive) routine.IsRunning = false;
            else if (routine.Owner.Node.IsSuspended)
            {
                // Moving the start by the time that passed keeps the rest of the wait unchanged: 2
                // seconds begun at 10 end at 12.5 after a suspended frame of 0.5. RealStep is used
                // because RealTotal grows by the uncapped step.
                routine.WaitingSince += time.Delta;
                routine.WaitingSinceReal += time.RealStep;
            }
            else if (routine.Waiting is null || IsOver(routine)) Advance(routine);
        }
        _routines.RemoveAll(static r => !r.IsRunning);
    }

    /// <summary>
    /// First sorts out the due entries while closing the gaps in the list, and only then calls
    /// them. An action may thus call Delay without disturbing the loop over _delays.
    /// </summary>
    void RunDelays()
    {
        int kept = 0;
        for (int i = 0; i < _delays.Count; i++)
        {
            Entry entry = _delays[i];
            if (entry.Owner.Node.Era != entry.Era || !entry.Owner.IsAlive) continue;
            if (entry.Owner.Node.IsSuspended) _delays[kept++] = entry with { Due = entry.Due + time.Delta };
            else if (entry.Due <= time.Total && entry.Frame < time.Frame) Queue(entry);
            else _delays[kept++] = entry;
        }
        _delays.RemoveRange(kept, _delays.Count - kept);

        foreach (Entry entry in _due)
        {
            // An earlier callback of this frame may have ended this entry's owner.
            if (entry.Owner.Node.Era != entry.Era || !entry.Owner.IsAlive) continue;
            try { entry.Action(); }
            catch (Exception e) { Log.Exception(e); }
        }
        _due.Clear();
    }

    /// <summary>Keeps the entries sorted by due time; equal times stay in the order of their arrival.</summary>
    void Queue(Entry entry)
    {
        // With 1, 3, 3 waiting, a 2 goes to index 1 and another 3 to the end.
        int place = _due.Count;
        while (place > 0 && _due[place - 1].Due > entry.Due) place--;
        _due.Insert(place, entry);
    }

    bool IsOver(Routine routine)
    {
        try { return routine.Waiting!.IsOver(time, routine); }
        catch (Exception e)
        {
            Log.Exception(e);
            routine.IsRunning = false;
            return false;
        }
    }

    /// <summary>
    /// Runs until a step yields something other than an enumerator. A finished inner enumerator is
    /// popped and its outer one goes on in the same call, so nesting costs no extra frame.
    /// </summary>
    void Advance(Routine routine)
    {
        routine.Waiting = null;
        try
        {
            while (routine.IsRunning && routine.Steps.TryPeek(out IEnumerator? steps))
            {
                if (!steps.MoveNext()) routine.Steps.Pop();
                else if (steps.Current is IEnumerator inner) routine.Steps.Push(inner);
                else
                {
                    // Anything that isn't a Wait, such as null, becomes null here and waits for
                    // the next turn.
                    routine.Waiting = steps.Current as Wait;
                    routine.WaitingSince = time.Total;
                    routine.WaitingSinceReal = time.RealTotal;
                    return;
                }
            }
        }
        catch (Exception e) { Log.Exception(e); }
        // Reached when all enumerators are done, the routine was stopped or a step threw; an
        // exception in an inner enumerator ends the outer ones too.
        routine.IsRunning = false;
    }
}
