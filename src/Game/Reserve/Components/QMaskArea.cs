namespace FernWick.Game;

/// <summary>Swallows every touch on its object, except within one area. It draws nothing.</summary>
public sealed class QMaskArea : Graphic
{
    public Node? maskArea;

    public override bool Hits(Vector2 point) => base.Hits(point) && maskArea?.WorldRect.Contains(Node.ToWorldPoint(point)) != true;

    protected override void Draw(IDrawList list) { }
}
