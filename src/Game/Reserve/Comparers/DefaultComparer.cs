/*
 * Lets one typed comparer also serve callers that know only objects. The untyped calls settle
 * nulls, check types through Typed and then hand over to the three abstract methods, which derived
 * classes supply. TSelf gives each derived class its own shared Instance.
 */
using System.Collections;

namespace DevCore;

/// <summary>Orders and equates values of one type, also through the untyped interfaces, where an absent value comes first.</summary>
public abstract class DefaultComparer<T, TSelf> : IComparer<T>, IEqualityComparer<T>, IComparer, IEqualityComparer
    where TSelf : DefaultComparer<T, TSelf>, new()
{
    public static TSelf Instance { get; } = new();

    public abstract int Compare(T? x, T? y);
    public abstract bool Equals(T? x, T? y);
    public abstract int GetHashCode(T obj);

    int IComparer.Compare(object? x, object? y) =>
        x is null ? (y is null ? 0 : -1) : y is null ? 1 : Compare(Typed(x), Typed(y));

    bool IEqualityComparer.Equals(object? x, object? y) =>
        ReferenceEquals(x, y) || x is not null && y is not null && Equals(Typed(x), Typed(y));

    int IEqualityComparer.GetHashCode(object? obj) => obj is null ? 0 : GetHashCode(Typed(obj));

    /// <summary>
    /// Callers settle null first; a value of another type throws instead of getting an arbitrary
    /// order.
    /// </summary>
    static T Typed(object value) => value is T typed ? typed : throw new ArgumentException("InvalidArgumentForComparison");
}
