using System.Globalization;

namespace FernWick.Game;

/// <summary>A table file that holds something else than a table.</summary>
public sealed class QTableException(string message) : IOException(message)
{
    public static QTableException ErrorReader(string format, params object?[] arguments) =>
        new(string.Format(CultureInfo.InvariantCulture, format, arguments));
}
