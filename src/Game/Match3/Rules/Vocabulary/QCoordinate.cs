using System.Diagnostics.CodeAnalysis;
using System.Text.Json.Serialization;

namespace QMatch3;

/// <summary>A place on the board. Column 0 is the leftmost, row 0 the lowest; rows grow upward.</summary>
[method: JsonConstructor]
public readonly struct QCoordinate(int x, int y) : IEquatable<QCoordinate>, IEqualityComparer<QCoordinate>
{
    public static readonly QCoordinate zero = new(0, 0);
    public static readonly QCoordinate invalid = new(-1, -1);

    public readonly int x = x;
    public readonly int y = y;

    public bool IsInBox(int w, int h) => (uint)x < (uint)w && (uint)y < (uint)h;

    /// <summary>The two share an edge.</summary>
    public bool IsConnect(QCoordinate co) => Math.Abs(x - co.x) + Math.Abs(y - co.y) == 1;

    public static QCoordinate operator +(QCoordinate co, QDirection direction) => direction switch
    {
        QDirection.LEFT => new(co.x - 1, co.y),
        QDirection.RIGHT => new(co.x + 1, co.y),
        QDirection.TOP => new(co.x, co.y + 1),
        QDirection.BOTTOM => new(co.x, co.y - 1),
        QDirection.LEFT_TOP => new(co.x - 1, co.y + 1),
        QDirection.RIGHT_TOP => new(co.x + 1, co.y + 1),
        QDirection.LEFT_BOTTOM => new(co.x - 1, co.y - 1),
        QDirection.RIGHT_BOTTOM => new(co.x + 1, co.y - 1),
        _ => co,
    };

    public static QCoordinate operator +(QCoordinate a, QCoordinate b) => new(a.x + b.x, a.y + b.y);
    public static QCoordinate operator -(QCoordinate a, QCoordinate b) => new(a.x - b.x, a.y - b.y);
    public static QCoordinate operator *(QCoordinate co, int factor) => new(co.x * factor, co.y * factor);
    public static bool operator ==(QCoordinate a, QCoordinate b) => a.x == b.x && a.y == b.y;
    public static bool operator !=(QCoordinate a, QCoordinate b) => !(a == b);

    public bool Equals(QCoordinate other) => this == other;
    public override bool Equals([NotNullWhen(true)] object? obj) => obj is QCoordinate other && this == other;
    public override int GetHashCode() => y | (x << 10);

    bool IEqualityComparer<QCoordinate>.Equals(QCoordinate a, QCoordinate b) => a == b;
    int IEqualityComparer<QCoordinate>.GetHashCode(QCoordinate co) => co.GetHashCode();

    public override string ToString() => $"<{x},{y}>";

    /// <summary>The middle of the cell, in board units.</summary>
    public Vector2 ToMapPosition() => new((x + 0.5f) * QEraseDefine.CELL_SIZE, (y + 0.5f) * QEraseDefine.CELL_SIZE);

    public static QDirection MakeDirection(QCoordinate co1, QCoordinate co2)
    {
        var across = co2.x > co1.x ? QDirection.RIGHT : co2.x < co1.x ? QDirection.LEFT : QDirection.NONE;
        var along = co2.y > co1.y ? QDirection.TOP : co2.y < co1.y ? QDirection.BOTTOM : QDirection.NONE;
        return across | along;
    }
}
