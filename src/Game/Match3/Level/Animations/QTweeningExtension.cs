namespace QMatch3;

/// <summary>The paths on which things travel over the board: straight, or in an arc from where the node is at the call.</summary>
public static class QTweeningExtension
{
    /// <summary>Moves straight to a place in its parent's space, which for pieces and effects is the board's.</summary>
    public static Tween LocalMoveFlat(this Node node, Vector2 place, float duration, Ease ease = default) =>
        node.MoveLocalTo(place, duration, ease);

    /// <summary>Moves straight to a place of the world.</summary>
    public static Tween MoveFlat(this Node node, Vector2 place, float duration, Ease ease = default) =>
        node.MoveWorldTo(place, duration, ease);

    /// <param name="inWorld">Else the places lie in its parent's space.</param>
    public static Tween DoBezier(this Node node, Vector2 controlPos, Vector2 endPos, float duration, bool inWorld = true)
    {
        Vector2 start = inWorld ? node.WorldPosition : node.LocalPosition;
        return Tween.Value(0, 1, duration, t =>
        {
            float s = 1 - t;
            Place(node, s * s * start + 2 * t * s * controlPos + t * t * endPos, inWorld);
        }, owner: node);
    }

    public static Tween DoBezier(this Node node, Vector2 controlPos1, Vector2 controlPos2, Vector2 endPos,
        float duration, bool inWorld = true)
    {
        Vector2 start = inWorld ? node.WorldPosition : node.LocalPosition;
        return Tween.Value(0, 1, duration, t =>
        {
            float s = 1 - t;
            Place(node, s * s * s * start + 3 * t * s * s * controlPos1 + 3 * t * t * s * controlPos2 + t * t * t * endPos, inWorld);
        }, owner: node);
    }

    static void Place(Node node, Vector2 place, bool inWorld)
    {
        if (inWorld) node.WorldPosition = place;
        else node.LocalPosition = place;
    }
}
