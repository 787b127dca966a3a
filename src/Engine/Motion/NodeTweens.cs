namespace FernWick.Engine;

/// <summary>The tweens that change nodes and graphics.</summary>
public static class NodeTweens
{
    /// <summary>Moves the node's <see cref="Node.Position"/>, which counts from its anchors.</summary>
    public static Tween MoveTo(this Node node, Vector2 position, float seconds, Ease ease = default) =>
        Change(node, position, seconds, ease, static n => n.Position, static (n, v) => n.Position = v, Vector2.Lerp);

    /// <summary>Moves the node in its parent's space.</summary>
    public static Tween MoveLocalTo(this Node node, Vector2 position, float seconds, Ease ease = default) =>
        Change(node, position, seconds, ease, static n => n.LocalPosition, static (n, v) => n.LocalPosition = v, Vector2.Lerp);

    /// <summary>Moves the node to a place of the world, wherever its parent is.</summary>
    public static Tween MoveWorldTo(this Node node, Vector2 position, float seconds, Ease ease = default) =>
        Change(node, position, seconds, ease, static n => n.WorldPosition, static (n, v) => n.WorldPosition = v, Vector2.Lerp);

    /// <summary>
    /// Moves the node's <see cref="Node.Position"/> through all the points at an even pace, straight or in a smooth curve.
    /// </summary>
    public static Tween MoveAlong(this Node node, ReadOnlySpan<Vector2> points, float seconds, Ease ease = default, bool smooth = true) =>
        new PathTween(node, points, seconds, ease, smooth, static n => n.Position, static (n, v) => n.Position = v);

    /// <summary>Moves the node along a path through points of the world.</summary>
    public static Tween MoveWorldAlong(this Node node, ReadOnlySpan<Vector2> points, float seconds,
        Ease ease = default, bool smooth = true) =>
        new PathTween(node, points, seconds, ease, smooth, static n => n.WorldPosition, static (n, v) => n.WorldPosition = v);

    public static Tween ScaleTo(this Node node, Vector2 scale, float seconds, Ease ease = default) =>
        Change(node, scale, seconds, ease, static n => n.Scale, static (n, v) => n.Scale = v, Vector2.Lerp);

    public static Tween ScaleTo(this Node node, float scale, float seconds, Ease ease = default) =>
        ScaleTo(node, new Vector2(scale), seconds, ease);

    /// <summary>Turns the node to that angle in degrees; beyond 360 it turns more than once.</summary>
    public static Tween RotateTo(this Node node, float degrees, float seconds, Ease ease = default) =>
        Change(node, degrees, seconds, ease, static n => n.Rotation, static (n, v) => n.Rotation = v, float.Lerp);

    /// <summary>Fades the node and its subtree.</summary>
    public static Tween FadeTo(this Node node, float alpha, float seconds, Ease ease = default) =>
        Change(node, alpha, seconds, ease, static n => n.Alpha, static (n, v) => n.Alpha = v, float.Lerp);

    /// <summary>Fades the graphic alone.</summary>
    public static Tween FadeTo(this Graphic graphic, float alpha, float seconds, Ease ease = default) =>
        Change(graphic, alpha, seconds, ease, static g => g.Color.Alpha, static (g, v) => g.Color = g.Color.WithAlpha(v), float.Lerp);

    /// <summary>Ends the tweens that change this node, but not those that belong to a sequence.</summary>
    public static void KillTweens(this Node node, bool complete = false) => Tweens.Of(node.World).KillOwnedBy(node, complete);
    public static void KillTweens(this Component component, bool complete = false) =>
        Tweens.Of(component.World).KillOwnedBy(component, complete);

    /// <summary>Ends all tweens that change this node, those in sequences too: for a pooled object that is reused.</summary>
    public static void CutTweens(this Node node) => node.TweenEra++;

    static Tween Change<TTarget, TValue>(
        TTarget target, TValue to, float seconds, Ease ease,
        Func<TTarget, TValue> get, Action<TTarget, TValue> set, Func<TValue, TValue, float, TValue> mix) where TTarget : class =>
        new ValueTween<TTarget, TValue>(target, target, to, seconds, ease, get, set, mix);
}
