/*
 * Holds the keyframes of one property and sets it for a given moment of a clip. Animator calls
 * FindTarget once when a clip begins, then Apply with that target for each time it shows.
 * ClipReader supplies the functions that find the target, set the value and mix two keys.
 */
namespace FernWick.Engine;

readonly record struct ClipKey<T>(float Time, T Value, Ease Ease);

/// <summary>How one property of one object changes during a clip.</summary>
abstract class ClipTrack(string path)
{
    public string Path { get; } = path;
    public abstract float End { get; }

    /// <summary>The node or graphic that the track animates, or null when the object has none.</summary>
    public object? FindTarget(Animator animator)
    {
        Node? node = Path.Length == 0 ? animator.Node : animator.Node.Find(Path) ?? animator.Node.FindDeep(Path);
        return node is null ? null : TargetOf(animator, node);
    }

    protected abstract object? TargetOf(Animator animator, Node node);
    public abstract void Apply(object target, float time);
}

sealed class ClipTrack<TTarget, TValue>(
    string path, ClipKey<TValue>[] keys,
    Func<Animator, Node, TTarget?> targetOf, Action<TTarget, TValue> set, Func<TValue, TValue, float, TValue> mix)
    : ClipTrack(path) where TTarget : class
{
    public override float End => keys[^1].Time;

    protected override object? TargetOf(Animator animator, Node node) => targetOf(animator, node);

    public override void Apply(object target, float time)
    {
        // Before the first key and after the last one the value stands still.
        int next = 0;
        while (next < keys.Length && keys[next].Time <= time) next++;
        set((TTarget)target, next == 0 ? keys[0].Value : next == keys.Length ? keys[^1].Value : Between(keys[next - 1], keys[next], time));
    }

    /// <summary>
    /// At 0.125 s between "0: 0.6" and "0.25: 1.05 OutQuad" half the time has passed, the ease
    /// gives 0.75 and a linear mix gives 0.9375.
    /// </summary>
    TValue Between(in ClipKey<TValue> from, in ClipKey<TValue> to, float time) =>
        mix(from.Value, to.Value, to.Ease.At((time - from.Time) / (to.Time - from.Time)));
}
