namespace FernWick.Game;

/// <summary>Turns its object between two angles after a delay: once, again and again, or there and back.</summary>
public sealed class TweenRotation : Component
{
    /// <summary>In degrees.</summary>
    public float RotationFrom, RotationTo;
    public UITween.TweenerClass Tweener = new();

    protected override void OnStarted()
    {
        float difference = RotationTo - RotationFrom;
        if (difference == 0) return;

        // The angle only grows: a smaller one is reached the long way round, at the speed that the short way would have.
        float way = difference > 0 ? difference : 360 + difference % 360;
        float seconds = Tweener.DurationTime * way / MathF.Abs(difference);
        Tween turn = Tween.Value(RotationFrom, RotationFrom + way, seconds, Turn, Ease.Linear, this).After(Tweener.DelayTime);
        if (Tweener.AnimType != UITween.ExeType.Once && seconds > 0) turn.Loop(yoyo: Tweener.AnimType == UITween.ExeType.PinpPong);
    }

    void Turn(float degrees)
    {
        if (Tweener.AnimCoordType == UITween.CoordinateType.World)
            for (Node? above = Node.Parent; above is not null; above = above.Parent) degrees -= above.Rotation;
        Node.Rotation = degrees;
    }
}
