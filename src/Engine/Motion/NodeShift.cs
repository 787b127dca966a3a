namespace FernWick.Engine;

/// <summary>The offset that a clip adds to an object's position, kept apart so that other code can move the object meanwhile.</summary>
sealed class NodeShift(Node node)
{
    Vector2 _now;

    public Node Node => node;

    public void MoveTo(Vector2 shift)
    {
        node.Position += shift - _now;
        _now = shift;
    }
}
