namespace FernWick.Game;

/// <summary>
/// Marks a configuration table and names its file. The fields of its nested class Entry are the columns, in the
/// order of the file, the first one the key of the rows. Everything else is generated from them.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class TableAttribute(string file) : Attribute
{
    public string File { get; } = file;
}

/// <summary>Marks the class that holds all tables in its fields: it gets a getter and a row lookup for each.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class TableRegistryAttribute : Attribute;

/// <summary>The JSON keys of a column whose name doesn't tell them.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ColumnAttribute(params string[] keys) : Attribute
{
    public string[] Keys { get; } = keys;
}

/// <summary>
/// An array column: its elements are the columns name_1, name_2 and so on. Adjacent arrays of equal length are interleaved: item_1,
/// count_1, item_2, count_2.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SlotsAttribute(int count) : Attribute
{
    public int Count { get; } = count;
}
