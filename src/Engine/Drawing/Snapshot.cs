namespace FernWick.Engine;

/// <summary>Draws a part of the scene into a picture, off the screen.</summary>
public static class Snapshot
{
    /// <summary>
    /// Draws the node with all below it. The area is in world units, by default the node's rectangle; it is stretched to the picture's
    /// size. What covers the node on the screen doesn't show, nor do active nodes beside it.
    /// </summary>
    public static Pixels Take(Node node, int width, int height, Rect? area = null, Color? ground = null)
    {
        Rect view = area ?? node.WorldRect;
        if (view is not { Width: > 0, Height: > 0 })
            throw new ArgumentException($"'{node.Path}' has no size: there is nothing to take a picture of.");
        Color behind = ground ?? Color.Clear;
        return node.World.Find<GameWindow>() is { } window
            ? window.Draw(node, view, width, height, behind)
            : SoftCanvas.Draw(node, view, width, height, behind);
    }
}
