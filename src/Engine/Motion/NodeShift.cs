namespace FernWick.Engine;

/// <summary>How far a clip has moved an object from where it rests; whoever else moves it meanwhile isn't disturbed.</summary>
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
