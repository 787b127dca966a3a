namespace FernWick.Game;

/// <summary>Turns its object steadily, like the rays behind something won.</summary>
public sealed class Turning : Component
{
    public float degreesPerSecond = 15;

    public override void Update(float dt) => Node.Rotation = (Node.Rotation - degreesPerSecond * dt) % 360;
}
