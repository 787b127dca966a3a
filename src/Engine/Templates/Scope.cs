using System.Xml.Linq;

namespace FernWick.Engine;

/// <summary>One setting as written, and where.</summary>
readonly record struct Setting(string Name, string Text, string File, int Line);

/// <summary>
/// One use of a template by another: the values of its parameters, the elements for its slots, and the overrides for its inner nodes.
/// </summary>
sealed class Scope(string file, Scope? outer)
{
    public string File { get; } = file;
    public Scope? Outer { get; } = outer;
    public Dictionary<string, string> Parameters { get; init; } = [];

    /// <summary>Overrides for inner nodes, like "label.text", split into the node's name and the setting.</summary>
    public List<(string Node, Setting Setting)> Inner { get; init; } = [];
    public HashSet<Setting> UsedInner { get; } = [];

    public List<XElement> Content { get; init; } = [];
    public Scope? ContentScope { get; init; }
    public bool HasSlot { get; set; }

    /// <summary>The template's outermost element: its user sets it directly.</summary>
    public XElement? Top { get; init; }

    public string? Parameter(string name)
    {
        for (Scope? scope = this; scope is not null; scope = scope.IsPart ? scope.Outer : null)
            if (scope.Parameters.TryGetValue(name, out string? value)) return value;
        return null;
    }

    /// <summary>True for a scope that only adds parameters to the one around it, as a repetition does.</summary>
    public bool IsPart { get; init; }
}
