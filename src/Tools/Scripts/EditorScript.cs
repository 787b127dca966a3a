using System.Globalization;
using QMatch3Editor;

namespace FernWick.Tools;

/// <summary>
/// Words for the level editor: "cell X Y" clicks on a cell, "stroke X Y X Y" drags from one to another, and "fill NAME = TEXT" types
/// into a field in place of what it holds.
/// </summary>
public sealed class EditorScript : IScriptWords
{
    public IEnumerable<string>? Read(string line) => line.Split(' ') switch
    {
        ["cell", var x, var y] when PlaceOf(x, y) is { } place => [$"click {place}"],
        ["stroke", var x1, var y1, var x2, var y2] when PlaceOf(x1, y1) is { } from && PlaceOf(x2, y2) is { } to => [$"drag {from} {to}"],
        ["fill", var name, "=", .. var words] => Fill(name, string.Join(' ', words)),
        _ => null,
    };

    static string? PlaceOf(string x, string y)
    {
        if (World.Current.Root.GetBelow<QEditorEraseMapBoard>() is not { } board) return null;
        if (!int.TryParse(x, out int column) || !int.TryParse(y, out int row)) return null;
        Vector2 place = board.Coordinate2WordPos(column, row);
        return string.Create(CultureInfo.InvariantCulture, $"{place.X:0.#} {place.Y:0.#}");
    }

    static IEnumerable<string> Fill(string name, string text)
    {
        yield return $"click {name}";
        (World.Current.Get<Focus>().Target as TextInput)?.SelectAll();
        yield return text.Length > 0 ? $"type {text}" : "key Delete";
        yield return "key Escape"; // leaves the field; Enter may confirm its window too
    }
}
