namespace QMatch3;

/// <summary>
/// Lets the picture of a piece swing back like on a spring when a blast pushes it. It rests, and costs nothing, until then.
/// </summary>
public sealed class QEraseElementRigidBody : Component
{
    const float RestOffset = 40, RestSpeed = 200;   // squared, in board units
    const float mass = 1;

    /// <summary>What is moved.</summary>
    public Node content = null!;

    Vector2 speed, offset;
    bool isMoving;

    public void AddForce(Vector2 force, float delay)
    {
        if (delay > 0.001f) Delay(delay, () => AddDorce(force));
        else AddDorce(force);
    }

    public void AddDorce(Vector2 force)
    {
        speed += force / mass;
        float length = speed.Length(), most = QEraseConfig.segConfig.PUSH_MAX_SPEED;
        if (length > most) speed *= most / length;
        isMoving = Enabled = true;
    }

    public void Reset()
    {
        speed = offset = Vector2.Zero;
        isMoving = Enabled = false;
        content.LocalPosition = Vector2.Zero;
    }

    /// <summary>Stops the spring when the piece has left the board.</summary>
    public void Forget()
    {
        Reset();
        content.CutTweens();
        content.Scale = Vector2.One;
    }

    protected override void OnCreated() => Enabled = isMoving;

    public override void FixedUpdate()
    {
        if (offset.LengthSquared() <= RestOffset && speed.LengthSquared() <= RestSpeed)
        {
            Reset();
            return;
        }
        float step = GameTime.FixedStep, length = speed.Length();
        Vector2 spring = -offset / mass * QEraseConfig.segConfig.PUSH_ELA_RATIO;
        Vector2 friction = length <= 0.00001f ? Vector2.Zero : -speed / length / mass * QEraseConfig.segConfig.PUSH_FRC_RATIO;
        if (Vector2.Dot(spring, friction) > 0 || friction.LengthSquared() < spring.LengthSquared()) speed += (spring + friction) * step;
        offset += speed * step;
    }

    public override void LateUpdate(float dt) => content.LocalPosition = offset;
}
