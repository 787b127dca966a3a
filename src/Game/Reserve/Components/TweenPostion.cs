namespace FernWick.Game;

/// <summary>Moves its object from one place to another after a delay. It makes one run, whatever its <c>AnimType</c>.</summary>
public sealed class TweenPostion : Component
{
    public Vector2 PostionFrom, PostionTo;
    public UITween.TweenerClass Tweener = new();

    protected override void OnStarted() => Tween.Value(0, 1, Tweener.DurationTime, Place, Ease.Linear, this).After(Tweener.DelayTime);

    void Place(float done)
    {
        Vector2 place = Vector2.Lerp(PostionFrom, PostionTo, done);
        if (Tweener.AnimCoordType == UITween.CoordinateType.World) Node.WorldPosition = place;
        else Node.Position = place;
    }
}
