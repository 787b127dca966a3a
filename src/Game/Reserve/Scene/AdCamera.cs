namespace FernWick.Game;

/// <summary>
/// A viewpoint that looks at a target, and takes a step round it whenever the push on a touch pad changes. The engine is flat: the
/// node shows the viewpoint's x and y, and <see cref="depth"/> holds its z.
/// </summary>
public sealed class AdCamera : Component
{
    const float StepDegrees = 5;

    Vector3 point;
    float currentTranslation;

    public SimpleTouchPad touchPad = null!;
    public Node target = null!;
    public float speed = 10, depth = -10;

    /// <summary>The direction in which it looks.</summary>
    public Vector3 Forward => Vector3.Normalize(point - Place);

    Vector3 Place => new(Node.WorldPosition, depth);

    protected override void OnStarted() => point = new(target.WorldPosition, 0);

    public override void FixedUpdate()
    {
        float push = touchPad.GetDirection().Y;
        if (push * speed == currentTranslation) return;
        currentTranslation = push * speed;
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(push < 0 ? -StepDegrees : StepDegrees));
        Vector3 place = point + Vector3.Transform(Place - point, turn);
        (Node.WorldPosition, depth) = (new(place.X, place.Y), place.Z);
    }
}
