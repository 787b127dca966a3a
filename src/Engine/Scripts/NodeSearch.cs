using System.Globalization;

namespace FernWick.Engine;

/// <summary>
/// Finds what a script names: "shop", or a path "shop/row[2]/buy" in which each part may lie anywhere below the one before it. A part is
/// the name of an object or of one of its components. Of several that fit, [n] takes one, counted from 0 in the order of the tree.
/// </summary>
public static class NodeSearch
{
    /// <summary>The first that fits; an active one comes before all that aren't.</summary>
    public static Node? Find(Node root, string path) => Find(root, path, activeOnly: true) ?? Find(root, path, activeOnly: false);

    /// <summary>Why a click on the middle of the object wouldn't reach it; null when it would.</summary>
    /// <param name="name">What the answer calls the object.</param>
    public static string? Hindrance(Node node, string name)
    {
        World world = node.World;
        Vector2 place = node.WorldRect.Center;
        if (!world.Root.WorldRect.Contains(place)) return $"{place.X} {place.Y} lies outside the window";
        for (Node? above = node; above is not null; above = above.Parent)
            if (!above.Touchable) return $"'{name}' can't be touched yet";
        if (world.Get<DrawOrder>().TopmostAt(place) is not { Node: var top } graphic) return $"nothing can be clicked at '{name}'";
        if (!graphic.IsStarted) return $"'{name}' hasn't been seen yet";
        return IsBelow(top, node) || IsBelow(node, top) ? null : $"'{name}' is covered by '{top.Path}'";
    }

    static bool IsBelow(Node node, Node above)
    {
        Node? next = node;
        while (next is not null && next != above) next = next.Parent;
        return next is not null;
    }

    static Node? Find(Node root, string path, bool activeOnly)
    {
        Node? node = root;
        foreach (string part in path.Split('/'))
        {
            (string name, int index) = Split(part);
            if (node is null) return null;
            node = Nth(node, name, ref index, activeOnly);
        }
        return node;
    }

    static (string Name, int Index) Split(string part)
    {
        int open = part.LastIndexOf('[');
        return open > 0 && part.EndsWith(']')
            && int.TryParse(part.AsSpan(open + 1, part.Length - open - 2), NumberStyles.None, null, out int index)
            ? (part[..open], index)
            : (part, 0);
    }

    static Node? Nth(Node node, string name, ref int index, bool activeOnly)
    {
        foreach (Node child in node.Children)
        {
            if (!child.IsAlive || (activeOnly && !child.IsActive)) continue;
            if (IsCalled(child, name) && index-- == 0) return child;
            if (Nth(child, name, ref index, activeOnly) is { } found) return found;
        }
        return null;
    }

    static bool IsCalled(Node node, string name)
    {
        if (node.Name == name) return true;
        foreach (Component component in node.Components)
            if (component.GetType().Name == name) return true;
        return false;
    }
}
