/*
 * Turns the fields of a table's row class into column keys and positions for generated code. Of
 * makes a Column for each field and numbers the positions in a second pass, because interleaving
 * depends on the neighbouring fields. Read then writes the expression that fetches the value from
 * those positions, so moving a field within the row class shifts columns.
 */
using System.Text;
using Microsoft.CodeAnalysis;

namespace FernWick.Generators;

/// <summary>One field of a row with the JSON keys and positions of its columns: one, or several for an array.</summary>
sealed class Column
{
    public IFieldSymbol Field { get; }
    public string[] Keys { get; }
    public int[] Positions { get; }

    /// <summary>Whether the keys are numbered: adjacent numbered arrays of equal length are interleaved in the file.</summary>
    readonly bool _numbered;

    Column(IFieldSymbol field)
    {
        Field = field;
        var given = field.GetAttributes().FirstOrDefault(a => a.AttributeClass?.Name is "ColumnAttribute" or "SlotsAttribute");
        // Leading underscores go first, so _typeParam and typeParam give the same key.
        string key = KeyFor(field.Name.TrimStart('_'));
        if (given is null) Keys = [key];
        else if (given.AttributeClass!.Name == "ColumnAttribute")
            Keys = [.. given.ConstructorArguments[0].Values.Select(v => (string)v.Value!)];
        else
        {
            Keys = [.. Enumerable.Range(1, (int)given.ConstructorArguments[0].Value!).Select(n => $"{key}_{n}")];
            _numbered = true;
        }
        // Holds only zeros until Of fills it; the private constructor leaves Of as the only way to
        // get a column.
        Positions = new int[Keys.Length];
    }

    public static List<Column> Of(INamedTypeSymbol row)
    {
        var columns = TableGenerator.FieldsOf(row).Select(f => new Column(f)).ToList();
        int position = 0;
        for (int first = 0, next; first < columns.Count; first = next)
        {
            next = first + 1;
            // A group grows only over numbered neighbours of equal length; any other column stands
            // alone and its positions are consecutive. Take id, then a and b with two slots each:
            // id gets 0, a gets 1 and 3, b gets 2 and 4, since the loops below go slot by slot
            // and, within a slot, field by field.
            while (next < columns.Count && columns[first]._numbered && columns[next]._numbered
                && columns[next].Keys.Length == columns[first].Keys.Length) next++;
            for (int slot = 0; slot < columns[first].Keys.Length; slot++)
                for (int i = first; i < next; i++) columns[i].Positions[slot] = position++;
        }
        return columns;
    }

    /// <summary>The expression that reads the value of this field from a row.</summary>
    public string Read()
    {
        string at = string.Join(", ", Positions);
        return Field.Type switch
        {
            IArrayTypeSymbol { ElementType.SpecialType: SpecialType.System_Int32 } => $"row.Ints({at})",
            IArrayTypeSymbol { ElementType.SpecialType: SpecialType.System_String } => $"row.RawTexts({at})",
            { SpecialType: SpecialType.System_Int32 } => $"row.Int({at})",
            { SpecialType: SpecialType.System_Single } => $"row.Float({at})",
            { SpecialType: SpecialType.System_String } => $"row.Text({at})",
            _ => $"row.Member<{Field.Type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat)}>({at})",
        };
    }

    /// <summary>TypeParam becomes type_param.</summary>
    static string KeyFor(string name)
    {
        var key = new StringBuilder();
        foreach (char letter in name)
        {
            // Each capital gets its own underscore, so rewardID becomes reward_i_d; the length
            // check keeps a leading capital from putting one in front.
            if (char.IsUpper(letter) && key.Length > 0) key.Append('_');
            key.Append(char.ToLowerInvariant(letter));
        }
        return key.ToString();
    }
}
