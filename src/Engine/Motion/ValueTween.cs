namespace FernWick.Engine;

/// <summary>Changes one value of an object, from what it is at the beginning.</summary>
sealed class ValueTween<TTarget, TValue>(
    object? owner, TTarget target, TValue to, float seconds, Ease ease,
    Func<TTarget, TValue> get, Action<TTarget, TValue> set, Func<TValue, TValue, float, TValue> mix) : Tween(owner, seconds, ease)
{
    TValue? _from;

    private protected override void Begin() => _from = get(target);
    private protected override void Apply(float part) => set(target, mix(_from!, to, part));
}
