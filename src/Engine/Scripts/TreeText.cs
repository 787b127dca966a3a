using System.Globalization;
using System.Text;

namespace FernWick.Engine;

/// <summary>
/// Writes down all nodes of a world: name, rectangle in the world (x, y, width, height), components, and whether it is active.
/// </summary>
public static class TreeText
{
    public static string Of(World world)
    {
        var text = new StringBuilder();
        Add(text, world.Root, 0);
        return text.ToString();
    }

    static void Add(StringBuilder text, Node node, int depth)
    {
        if (!node.IsAlive) return;
        Rect rect = node.WorldRect;
        text.Append(' ', depth * 2).Append(node.Name)
            .Append(CultureInfo.InvariantCulture, $"  {rect.X:0} {rect.Y:0} {rect.Width:0} {rect.Height:0}");
        if (!node.IsActive) text.Append("  inactive");
        if (node.Components.Count > 0) text.Append("  ").AppendJoin(", ", node.Components.Select(c => c.GetType().Name));
        if (node.Get<Label>() is { Text.Length: > 0 } label)
            text.Append(CultureInfo.InvariantCulture, $"  \"{label.Text.ReplaceLineEndings(" ")}\"");
        text.Append('\n');
        foreach (Node child in node.Children) Add(text, child, depth + 1);
    }
}
