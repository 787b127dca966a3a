using System.Globalization;

namespace FernWick.Game;

/// <summary>The parameters of an analytics record, in the order in which they were first set: texts, numbers and booleans.</summary>
public sealed class ReportParameters : OrderedDictionary<string, object?>
{
    /// <summary>Sets each one; a name that is there already keeps its place.</summary>
    public ReportParameters With(params ReadOnlySpan<(string Name, object? Value)> parameters)
    {
        foreach ((string name, object? value) in parameters) this[name] = value;
        return this;
    }

    /// <summary>A value as services read it, the same on every machine; empty for none.</summary>
    public static string TextOf(object? value) => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
}
