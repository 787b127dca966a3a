namespace QMatch3;

/// <summary>A plane over the board, and its shadow, which drops away below while it flies.</summary>
public sealed class QErasePlaneElement : Component
{
    const float RiseSeconds = 0.5f, Height = 256, Shrinks = 0.2f;

    /// <summary>The plane's picture, which points to the right when it isn't rotated.</summary>
    public Node main = null!;
    public Node shadow = null!;
    public Image shadowSprite = null!;

    /// <summary>Flies through points of the world, always facing forward.</summary>
    /// <param name="heading">Where it looks at first: 0 is to the right, 90 up.</param>
    public void Fly(ReadOnlySpan<Vector2> path, float heading, float duration)
    {
        Turn(heading);
        SetShadow(duration);
        Vector2 last = main.WorldPosition;
        Node.MoveWorldAlong(path, duration, Ease.InSine, smooth: false).OnStep(() =>
        {
            Vector2 place = main.WorldPosition, way = place - last;
            if (way.LengthSquared() < 0.01f) return;
            Turn(MathF.Atan2(way.Y, way.X) * (180 / MathF.PI));
            last = place;
        });
    }

    void Turn(float heading) => main.Rotation = shadow.Rotation = heading;

    /// <summary>The shadow drops away, and comes back for the landing.</summary>
    /// <param name="duration">Seconds from the start to the landing.</param>
    public void SetShadow(float duration) =>
        new Sequence(Node)
            .Append(Tween.Value(0, 1, RiseSeconds, PlaceShadow, owner: Node))
            .Append(Tween.Value(1, 1, MathF.Max(duration - 2 * RiseSeconds, 0), PlaceShadow, owner: Node))
            .Append(Tween.Value(1, 0, RiseSeconds, PlaceShadow, owner: Node));

    void PlaceShadow(float height)
    {
        shadow.WorldPosition = main.WorldPosition - new Vector2(0, Height * height);
        shadow.Scale = new(1 - Shrinks * height);
    }
}
