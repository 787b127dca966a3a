using System.Xml.Linq;

namespace FernWick.Engine;

/// <summary>One setting as written, and where.</summary>
readonly record struct Setting(string Name, string Text, string File, int Line);

/// <summary>
/// A template while it is being used: the values of its parameters, what its user puts into its slots, and what the user changes on
/// its inner nodes.
/// </summary>
sealed class Scope(string file, Scope? outer)
{
    public string File { get; } = file;
    public Scope? Outer { get; } = outer;
    public Dictionary<string, string> Parameters { get; init; } = [];

    /// <summary>"label.text": the node's name is taken off.</summary>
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

    /// <summary>It adds parameters to the scope around it, as a repetition does.</summary>
    public bool IsPart { get; init; }
}
