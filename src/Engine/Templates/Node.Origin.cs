namespace FernWick.Engine;

/// <summary>Which template a node came from.</summary>
public sealed partial class Node
{
    internal TemplateInstance? Origin;
    internal int OriginNumber;

    /// <summary>How large the template wants it; a press or an arrival changes only <see cref="Scale"/>.</summary>
    internal Vector2 ScaleAtRest = Vector2.One;

    /// <summary>
    /// Makes another one like it, as its template tells: only its place, its size and whether it is active come from how it is now.
    /// References to nodes outside of it lead to the same ones. Only nodes that came from a template can be copied.
    /// </summary>
    public Node Copy(Node? parent = null)
    {
        if (Origin is null) throw new InvalidOperationException($"'{Path}' came from no template, so it can't be copied.");
        var copy = new TemplateInstance(Origin.RecipeOf(OriginNumber), Origin);
        return copy.Make(parent ?? Parent ?? World.ActiveScene, ActiveSelf, this);
    }

    /// <summary>The same, giving its component of that type.</summary>
    public T Copy<T>(Node? parent = null) where T : class =>
        Copy(parent).Get<T>() ?? throw new InvalidOperationException($"'{Path}' has no {typeof(T).Name}.");
}
