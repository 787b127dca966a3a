namespace FernWick.Engine;

/// <summary>A component that draws something into its node's rectangle and can be hit by the pointer.</summary>
public abstract class Graphic : Component
{
    public virtual Color Color { get; set; } = Color.White;

    /// <summary>False: the pointer passes through it.</summary>
    public bool Touchable { get; set; } = true;

    /// <summary>Draws itself in its own space. Called for each frame in which it is on the screen; must not allocate.</summary>
    protected internal abstract void Draw(IDrawList list);

    /// <summary>The picture that it draws next, if any.</summary>
    protected internal virtual Picture? ShownPicture => null;

    /// <summary>Hit test for a point relative to the node's pivot.</summary>
    public virtual bool Hits(Vector2 point) => Node.Rect.Contains(point);
}
