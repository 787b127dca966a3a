namespace FernWick.Engine;

/// <summary>Catches the pointer on the whole of its node, without showing anything.</summary>
public sealed class TouchArea : Graphic
{
    protected internal override void Draw(IDrawList list) { }
}
