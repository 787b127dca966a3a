namespace FernWick.Engine;

/// <summary>Which template a node came from.</summary>
public sealed partial class Node
{
    internal TemplateInstance? Origin;
    internal int OriginNumber;

    /// <summary>The scale that the template gives the node; a press or an opening animation changes only <see cref="Scale"/>.</summary>
    internal Vector2 ScaleAtRest = Vector2.One;

    /// <summary>
    /// Clones the node from its template: only its place, its size and whether it is active come from its present state. References to
    /// nodes outside the clone lead to the same nodes as the original's. Only nodes that came from a template can be copied.
    /// </summary>
    public Node Copy(Node? parent = null)
    {
        if (Origin is null) throw new InvalidOperationException($"'{Path}' came from no template, so it can't be copied.");
        var copy = new TemplateInstance(Origin.RecipeOf(OriginNumber), Origin);
        return copy.Make(parent ?? Parent ?? World.ActiveScene, ActiveSelf, this);
    }

    /// <summary>Clones the node and returns the clone's component of that type.</summary>
    public T Copy<T>(Node? parent = null) where T : class =>
        Copy(parent).Get<T>() ?? throw new InvalidOperationException($"'{Path}' has no {typeof(T).Name}.");
}
