/*
 * Supplies comparers for common value types, texts, IPv4 end points and processes, shared through
 * the Instance inherited from DefaultComparer. Most only name a type and take its own order,
 * equality and hash from ValueComparer. The rest replace the parts where another rule is wanted,
 * so Compare giving 0 and Equals giving true need not go together.
 */
using System.Diagnostics;
using System.Globalization;
using System.Net;
using System.Net.Sockets;

namespace DevCore;

/// <summary>For types that bring their own order, equality and hash.</summary>
public abstract class ValueComparer<T, TSelf> : DefaultComparer<T, TSelf>
    where T : struct, IComparable<T>, IEquatable<T>
    where TSelf : ValueComparer<T, TSelf>, new()
{
    /// <summary>
    /// T is a struct, so the base's T? means plain T here and null can't come in.
    /// </summary>
    public override int Compare(T x, T y) => x.CompareTo(y);
    public override bool Equals(T x, T y) => x.Equals(y);
    public override int GetHashCode(T obj) => obj.GetHashCode();
}

public sealed class ByteComparer : ValueComparer<byte, ByteComparer>;
public sealed class SbyteComparer : ValueComparer<sbyte, SbyteComparer>;
public sealed class ShortComparer : ValueComparer<short, ShortComparer>;
public sealed class UshortComparer : ValueComparer<ushort, UshortComparer>;
public sealed class IntComparer : ValueComparer<int, IntComparer>;
public sealed class UintComparer : ValueComparer<uint, UintComparer>;
public sealed class LongComparer : ValueComparer<long, LongComparer>;
public sealed class UlongComparer : ValueComparer<ulong, UlongComparer>;
public sealed class DecimalComparer : ValueComparer<decimal, DecimalComparer>;
/// <summary>
/// DateTime compares ticks and ignores Kind: 12:00 local and 12:00 UTC on one day count as equal.
/// </summary>
public sealed class DateTimeComparer : ValueComparer<DateTime, DateTimeComparer>;
public sealed class TimeSpanComparer : ValueComparer<TimeSpan, TimeSpanComparer>;
public sealed class GuidComparer : ValueComparer<Guid, GuidComparer>;

/// <summary>NaN equals nothing, not even itself, yet orders alike with itself and before every number.</summary>
public sealed class SingleComparer : ValueComparer<float, SingleComparer>
{
    /// <summary>
    /// The inherited x.Equals(y) would call two NaNs equal; == does not. A dictionary using this
    /// comparer therefore can't find a NaN key again.
    /// </summary>
    public override bool Equals(float x, float y) => x == y;
}

/// <summary>NaN equals nothing, not even itself, yet orders alike with itself and before every number.</summary>
public sealed class DoubleComparer : ValueComparer<double, DoubleComparer>
{
    /// <summary>
    /// Needs == for the same reason as floats. The untyped Equals still gives true for one and the
    /// same boxed NaN, because it checks the reference first.
    /// </summary>
    public override bool Equals(double x, double y) => x == y;
}

/// <summary>Orders as the language of the process does, but equates only texts with the same characters.</summary>
public sealed class StringComparer : DefaultComparer<string, StringComparer>
{
    /// <summary>
    /// Can give 0 for texts that Equals tells apart, such as an accented letter written as one
    /// character or as two. Null sorts first.
    /// </summary>
    public override int Compare(string? x, string? y) => CultureInfo.CurrentCulture.CompareInfo.Compare(x, y);
    public override bool Equals(string? x, string? y) => x == y;
    public override int GetHashCode(string obj) => obj.GetHashCode();
}

/// <summary>Orders IPv4 end points by address, then by port.</summary>
public sealed class IPEndPointComparer : DefaultComparer<IPEndPoint, IPEndPointComparer>
{
    public override int Compare(IPEndPoint? x, IPEndPoint? y)
    {
        // Null sorts first: with only x null this is 0 - 1 = -1, with both null 0.
        if (x is null || y is null) return (x is null ? 0 : 1) - (y is null ? 0 : 1);
        int byAddress = AddressOf(x).CompareTo(AddressOf(y));
        return byAddress != 0 ? byAddress : x.Port.CompareTo(y.Port);
    }

    public override bool Equals(IPEndPoint? x, IPEndPoint? y) => object.Equals(x, y);
    public override int GetHashCode(IPEndPoint obj) => obj.GetHashCode();

    /// <summary>
    /// Reads the four address bytes as one unsigned number, in the machine's byte order. Another
    /// address family throws here, so in Compare, but not in Equals or GetHashCode.
    /// </summary>
    static long AddressOf(IPEndPoint point) => point.AddressFamily == AddressFamily.InterNetwork
        ? BitConverter.ToUInt32(point.Address.GetAddressBytes())
        : throw new ArgumentException($"{point} is no IPv4 end point.");
}

/// <summary>
/// Goes by process id alone, so two Process objects for one running process are equal and share a
/// hash.
/// </summary>
public sealed class ProcessComparer : DefaultComparer<Process, ProcessComparer>
{
    public override int Compare(Process? x, Process? y) =>
        x is null || y is null ? (x is null ? 0 : 1) - (y is null ? 0 : 1) : x.Id.CompareTo(y.Id);

    public override bool Equals(Process? x, Process? y) => x!.Id == y!.Id;
    public override int GetHashCode(Process obj) => obj.Id;
}
