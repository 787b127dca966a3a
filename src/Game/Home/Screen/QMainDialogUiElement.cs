namespace FernWick.Game;

/// <summary>Slides a part of the home screen off its side of the screen, and back.</summary>
public sealed class QMainDialogUiElement : QComponentBase
{
    public enum Position { top, bottom, left, right }

    const float DURATION = 0.5f;
    const float POSITION_DELTA = 500;

    Vector2? _home;

    /// <summary>The side it leaves by.</summary>
    public Position uiPosition;
    public string visibleAnimationName = "";
    public string invisibleAnimationName = "";

    public float duration => DURATION;

    /// <summary>It is off the screen, or on its way there.</summary>
    public bool moved { get; private set; }

    /// <summary>The element's position at rest. Read at the first move, which can come before a hidden element is created.</summary>
    Vector2 Home => _home ??= Node.Position;

    Vector2 targetLocalPosition => Home + POSITION_DELTA * uiPosition switch
    {
        Position.top => Vector2.UnitY,
        Position.bottom => -Vector2.UnitY,
        Position.left => -Vector2.UnitX,
        _ => Vector2.UnitX,
    };

    protected override void OnDestroyed() => Node.KillTweens();

    public void actImmediately(bool visible)
    {
        moved = !visible;
        if (visible) comeInImmediately();
        else goOutImmediately();
    }

    public void actVisually(bool visible)
    {
        moved = !visible;
        if (visible) comeInVisually();
        else goOutVisually();
    }

    public void comeInImmediately() => Put(Home);
    public void goOutImmediately() => Put(targetLocalPosition);
    public void comeInVisually() => Move(visibleAnimationName, Home, Ease.OutCubic);
    public void goOutVisually() => Move(invisibleAnimationName, targetLocalPosition, Ease.InCubic);

    void Put(Vector2 place)
    {
        Node.KillTweens();
        Node.Position = place;
    }

    void Move(string clip, Vector2 place, Ease ease)
    {
        if (clip.Length > 0 && PlayAnimation(clip) > 0) return;
        Node.KillTweens();
        Node.MoveTo(place, DURATION, ease);
    }
}
