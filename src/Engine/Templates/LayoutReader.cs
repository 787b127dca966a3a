/*
 * Turns an element's layout settings into the numbers of its recipe, in two steps. Read parses one
 * setting and either stores it in the recipe at once or holds it in a field, because size, pivot,
 * stretch and position depend on each other. Finish then combines the held values with the anchors
 * and the recipe's components, so it must come after every Read and after the parts are added. The
 * held values belong to one element, so each recipe needs its own reader.
 */
namespace FernWick.Engine;

/// <summary>Reads the settings that every element of a template has: where it lies, how large it is, whether it shows.</summary>
sealed class LayoutReader(Recipe recipe, ValueReader reader)
{
    public static readonly string[] Names =
        ["name", "pos", "size", "width", "height", "anchor", "pivot", "stretch", "scale", "rotation",
            "alpha", "active", "touchable", "layer", "order"];

    /// <summary>
    /// Null means that the template didn't give the value, which lets Finish choose a default; an
    /// explicit 0 is kept.
    /// </summary>
    float? _width, _height;
    Vector2? _pivot;
    Insets? _stretch;
    Vector2 _position;

    public static bool Knows(string name) => Array.IndexOf(Names, name) >= 0;

    /// <summary>Reads one setting; returns the error message, or null.</summary>
    public string? Read(Setting setting)
    {
        string text = setting.Text;
        // The name is only checked here, not stored. The last arm takes any other name as the
        // order, so names should pass Knows first. Where two settings overlap, such as size and
        // width, the one read later wins.
        bool isRight = setting.Name switch
        {
            "name" => !text.Contains('/'),
            "pos" => Take(text, out Vector2 v, v => _position = v),
            "size" => Take(text, out Vector2 v, v => (_width, _height) = (v.X, v.Y)),
            "width" => Take(text, out float v, v => _width = v),
            "height" => Take(text, out float v, v => _height = v),
            "anchor" => ReadAnchor(text),
            "pivot" => ReadPoint(text, out Vector2 point) && (_pivot = point) is not null,
            "stretch" => Take(text, out Insets v, v => _stretch = v),
            "scale" => Take(text, out Vector2 v, v => recipe.Scale = v),
            "rotation" => Take(text, out float v, v => recipe.Rotation = v),
            "alpha" => Take(text, out float v, v => recipe.Alpha = v),
            "active" => Take(text, out bool v, v => recipe.IsActive = v),
            "touchable" => Take(text, out bool v, v => recipe.IsTouchable = v),
            "layer" => Take(text, out SortingLayer v, v => recipe.Layer = v),
            _ => Take(text, out int v, v => recipe.Order = v),
        };
        return isRight ? null : $"{setting.Name}=\"{text}\": {Expected(setting.Name)}";
    }

    /// <summary>Computes the node's rectangle from the settings, once its components are known.</summary>
    public void Finish()
    {
        // Stretch overrides the anchors and ignores width, height and the picture's size. Position
        // refers to the pivot, so the pivot's share of the negative size is added to the left and
        // bottom insets: with Left 30, Horizontal 40 and pivot 0.5, x is 30 - 20 = 10.
        if (_stretch is { } insets)
        {
            (recipe.AnchorMin, recipe.AnchorMax) = (Vector2.Zero, Vector2.One);
            recipe.Pivot = _pivot ?? new(0.5f);
            recipe.SizeDelta = new(-insets.Horizontal, -insets.Vertical);
            recipe.Position = new Vector2(insets.Left, insets.Bottom) + recipe.Pivot * recipe.SizeDelta + _position;
            return;
        }

        // Without a size of its own, the node takes its picture's.
        Vector2 natural = recipe.PartOf(typeof(Image))?.Settings.Find(s => s.Value is Constant { Content: Picture }).Value
            is Constant { Content: Picture picture } ? picture.Size : Vector2.Zero;
        // On an axis whose anchors differ, the missing size becomes 0 instead of the picture's, as
        // the anchors already span that axis.
        bool isWide = recipe.AnchorMin.X != recipe.AnchorMax.X, isTall = recipe.AnchorMin.Y != recipe.AnchorMax.Y;
        Vector2 size = new(_width ?? (isWide ? 0 : natural.X), _height ?? (isTall ? 0 : natural.Y));
        // The default pivot is the anchor point itself, so "right top" gives (1, 1); a spanned
        // axis uses its middle.
        Vector2 hangs = new(isWide ? 0.5f : recipe.AnchorMin.X, isTall ? 0.5f : recipe.AnchorMin.Y);
        recipe.SizeDelta = size;
        recipe.Position = _position;
        recipe.Pivot = _pivot ?? hangs;

        // A button scales round its centre when pressed, wherever it is anchored.
        if (_pivot is null && recipe.PartOf(typeof(Button)) is not null)
        {
            // Moving the pivot alone would shift the rectangle, so the position moves along with
            // it. For a 100 by 40 button anchored at left bottom, that adds (50, 20). A pivot
            // given in the template is left alone.
            recipe.Pivot = new(0.5f);
            recipe.Position += (recipe.Pivot - hangs) * size;
        }
        // This passes the anchor's side, not the pivot, which a button may just have moved to the
        // centre.
        AlignText(hangs.X);
    }

    /// <summary>By default a text is aligned to the side at which it is anchored.</summary>
    void AlignText(float side)
    {
        if (side == 0.5f || recipe.PartOf(typeof(Label)) is not { } label) return;
        Member align = Member.Find(typeof(Label), nameof(Label.Align))!;

        // An alignment set in the template wins. Otherwise an anchor at 0.3 gives left and one at
        // 0.7 gives right.
        if (!label.Sets(align)) label.Settings.Add((align, new Constant(side < 0.5f ? TextAlign.Left : TextAlign.Right)));
    }

    /// <summary>
    /// T, inferred from the out variable, selects how the text is parsed. The action runs only on
    /// success, so a faulty text leaves the recipe and the held values unchanged.
    /// </summary>
    bool Take<T>(string text, out T value, Action<T> use)
    {
        value = default!;
        if (!reader.TryRead(typeof(T), text, out object? read)) return false;
        use(value = (T)read!);
        return true;
    }

    /// <summary>
    /// Two numbers give a single point, four give the minimum and then the maximum. Words start
    /// from the centre and each changes one axis: "top wide" gives (0, 1) to (1, 1). The recipe is
    /// assigned only once all words are known to be valid.
    /// </summary>
    bool ReadAnchor(string text)
    {
        float[]? numbers = ValueReader.Numbers(text);
        if (numbers is { Length: 2 or 4 })
        {
            recipe.AnchorMin = new(numbers[0], numbers[1]);
            recipe.AnchorMax = numbers.Length == 2 ? recipe.AnchorMin : new(numbers[2], numbers[3]);
            return true;
        }
        Vector2 min = new(0.5f), max = new(0.5f);
        foreach (string word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            switch (word)
            {
                case "left": min.X = max.X = 0; break;
                case "right": min.X = max.X = 1; break;
                case "bottom": min.Y = max.Y = 0; break;
                case "top": min.Y = max.Y = 1; break;
                case "wide": (min.X, max.X) = (0, 1); break;
                case "tall": (min.Y, max.Y) = (0, 1); break;
                case "center": break;
                default: return false;
            }
        }
        (recipe.AnchorMin, recipe.AnchorMax) = (min, max);
        return true;
    }

    /// <summary>
    /// Takes no "wide" or "tall", since a pivot is one point. An axis that isn't named stays in the
    /// middle: "left" gives (0, 0.5). The point counts only when the result is true, as a bad word
    /// may follow a good one.
    /// </summary>
    static bool ReadPoint(string text, out Vector2 point)
    {
        point = new(0.5f);
        if (ValueReader.Numbers(text) is { Length: 2 } numbers)
        {
            point = new(numbers[0], numbers[1]);
            return true;
        }
        foreach (string word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            switch (word)
            {
                case "left": point.X = 0; break;
                case "right": point.X = 1; break;
                case "bottom": point.Y = 0; break;
                case "top": point.Y = 1; break;
                case "center": break;
                default: return false;
            }
        }
        return true;
    }

    /// <summary>
    /// A new setting that isn't a plain number needs its own text here, besides its entry in Names
    /// and its arm in Read.
    /// </summary>
    static string Expected(string name) => name switch
    {
        "name" => "a name has no '/'.",
        "anchor" => "expected left, right, top, bottom, center, wide, tall or numbers from 0 to 1.",
        "pivot" => "expected left, right, top, bottom, center or two numbers from 0 to 1.",
        "stretch" => "expected the insets left, top, right and bottom, or one for all.",
        "pos" or "size" or "scale" => "expected two numbers.",
        "active" or "touchable" => "expected true or false.",
        "layer" => $"expected {string.Join(", ", Enum.GetNames<SortingLayer>())}.",
        _ => "expected a number.",
    };
}
