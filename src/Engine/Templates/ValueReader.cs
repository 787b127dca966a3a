/*
 * Turns attribute texts into what a template can set on a member. Read is the entry for a named
 * member: it checks text ids, text styles and pictures first, so that these get their own message,
 * and leaves the rest to TryRead. TryRead goes by the type alone and calls itself for nullable
 * types and, through ReadList, for the items of lists. Bad text comes back as a message from Read,
 * as false from TryRead and as null from Numbers.
 */
using System.Globalization;

namespace FernWick.Engine;

/// <summary>Parses the attribute values of templates.</summary>
sealed class ValueReader(World world)
{
    readonly Theme _theme = world.Get<Theme>();
    readonly Pictures _pictures = world.Get<Pictures>();

    /// <summary>Parses the text; returns the error message, or null.</summary>
    public string? Read(Member member, string text, out Value? value)
    {
        value = null;
        if (member.Owner == typeof(Label) && member.Name == nameof(Label.Text) && text.StartsWith('@'))
            return ReadTextId(text[1..], out value);
        // Only a missing style ends here; a known one goes on to TryRead like any other value.
        if (member.Owner == typeof(Label) && member.Name == nameof(Label.Style) && _theme.FindStyle(text) is null)
            return $"{Theme.File} has no text style '{text}'.";
        if (member.Type == typeof(Picture) && text.Length > 0 && !_pictures.Exists(text))
            return $"There is no picture '{text}'.";
        // Success may still leave null as the content, as for an empty text on a picture or a
        // nullable member, so the result decides and not the content.
        if (!TryRead(member.Type, text, out object? content)) return $"{Small(member.Name)}=\"{text}\": expected {Describe(member.Type)}.";
        value = new Constant(content);
        return null;
    }

    /// <summary>
    /// The value is set even when the id is unknown, so a caller must look at the message. Without
    /// an ITextIds service no id is checked.
    /// </summary>
    string? ReadTextId(string id, out Value? value)
    {
        value = new TextId(id);
        return world.Find<ITextIds>() is { } texts && !texts.Exists(id) ? $"There is no text '{id}'." : null;
    }

    /// <summary>
    /// Most branches leave null when the text doesn't fit, and the last line turns that into false.
    /// An empty text for a nullable type or a picture returns early, because there null is a valid
    /// value. In enums spaces become commas, so "A B" is parsed as the two names combined.
    /// </summary>
    public bool TryRead(Type type, string text, out object? value)
    {
        value = null;
        if (Nullable.GetUnderlyingType(type) is { } inner) return text.Length == 0 || TryRead(inner, text, out value);
        if (type == typeof(string)) value = text.Replace("\\n", "\n");
        else if (type == typeof(bool)) value = text switch { "true" => true, "false" => false, _ => null };
        else if (type == typeof(Picture)) return text.Length == 0 || (value = _pictures.Get(text)) is not null;
        else if (type == typeof(Color)) value = Color.TryParse(text, out Color color) || _theme.TryColor(text, out color) ? color : null;
        else if (type == typeof(Ease)) value = Ease.TryParse(text, out Ease ease) ? ease : null;
        else if (type == typeof(Vector2))
            value = Numbers(text) switch { [var all] => new Vector2(all), [var x, var y] => new Vector2(x, y), _ => null };
        else if (type == typeof(Insets))
            value = Numbers(text) switch
            {
                [var all] => new Insets(all, all, all, all),
                [var l, var t, var r, var b] => new Insets(l, t, r, b),
                _ => null
            };
        else if (type.IsEnum)
            value = IsName(text) && Enum.TryParse(type, text.Replace(' ', ','), ignoreCase: true, out object? member) ? member : null;
        else if (ListValue.ItemOf(type) is { } item) return ReadList(type, item, text, out value);
        else if (typeof(IConvertible).IsAssignableFrom(type))
        {
            // The invariant culture keeps "1.5" the same number on every machine. For an int it is
            // a FormatException, and 300 for a byte is an OverflowException; both mean false.
            try { value = Convert.ChangeType(text, type, CultureInfo.InvariantCulture); }
            catch (Exception e) when (e is FormatException or OverflowException or InvalidCastException) { return false; }
        }
        return value is not null;
    }

    bool ReadList(Type type, Type item, string text, out object? value)
    {
        value = null;
        var items = new List<Value>();
        // A '|' anywhere makes it the only separator, so that items may contain spaces: for
        // Vector2 items "1 2|3 4" gives (1, 2) and (3, 4), but "1 2" gives (1, 1) and (2, 2).
        // Empty text gives an empty list.
        foreach (string part in text.Split(text.Contains('|') ? '|' : ' ',
            StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            if (!TryRead(item, part, out object? content)) return false;
            items.Add(new Constant(content));
        }
        // No instance is needed, since the items are all constants, which ignore it.
        value = new ListValue(type, [.. items]).For(null!);
        return true;
    }

    /// <summary>Enum parsing would accept a number too, so numbers are refused first.</summary>
    static bool IsName(string text) => text.Length > 0 && (char.IsLetter(text[0]) || text[0] == '_');

    /// <summary>
    /// One bad part makes the whole result null, while empty text gives an empty array. Callers
    /// match on the length, so "1 2 3" is refused for a Vector2.
    /// </summary>
    public static float[]? Numbers(string text)
    {
        string[] parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[parts.Length];
        for (int i = 0; i < parts.Length; i++)
            if (!float.TryParse(parts[i], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i])) return null;
        return numbers;
    }

    /// <summary>Whether the type refers to a node or component, or to a list of them.</summary>
    public static bool IsReference(Type type) =>
        type == typeof(Node) || typeof(Component).IsAssignableFrom(type) || (ListValue.ItemOf(type) is { } item && IsReference(item));

    static string Small(string name) => char.ToLowerInvariant(name[0]) + name[1..];

    static string Describe(Type type)
    {
        // A nullable type is described as its inner type. References come before lists, so a list
        // of components also reads as a node name.
        if (Nullable.GetUnderlyingType(type) is { } inner) return Describe(inner);
        if (IsReference(type)) return "#name of a node";
        if (type == typeof(bool)) return "true or false";
        if (type == typeof(Color)) return "a colour: #RRGGBB, #RRGGBBAA or a name of the theme";
        if (type == typeof(Vector2)) return "two numbers";
        if (type == typeof(Insets)) return "left, top, right and bottom, or one number for all";
        if (type.IsEnum) return string.Join(", ", Enum.GetNames(type));
        if (ListValue.ItemOf(type) is { } item) return $"a list, each {Describe(item)}";
        return type.IsPrimitive ? "a number" : $"a {type.Name}, which templates can't write";
    }
}
