namespace FernWick.Game;

/// <summary>Lets a part of the home screen leave by its side of the screen and come back.</summary>
public sealed class QMainDialogUiElement : QComponentBase
{
    public enum Position { top, bottom, left, right }

    const float Seconds = 0.5f;
    const float Distance = 500;

    Vector2 _home;

    /// <summary>The side it leaves by.</summary>
    public Position uiPosition;
    public string visibleAnimationName = "";
    public string invisibleAnimationName = "";

    public float duration => Seconds;

    /// <summary>It is off the screen, or on its way there.</summary>
    public bool moved { get; private set; }

    Vector2 Away => _home + Distance * uiPosition switch
    {
        Position.top => Vector2.UnitY,
        Position.bottom => -Vector2.UnitY,
        Position.left => -Vector2.UnitX,
        _ => Vector2.UnitX,
    };

    protected override void OnCreated() => _home = Node.Position;
    protected override void OnDestroyed() => Node.KillTweens();

    public void actImmediately(bool visible)
    {
        moved = !visible;
        Node.KillTweens();
        Node.Position = visible ? _home : Away;
    }

    public void actVisually(bool visible)
    {
        moved = !visible;
        if (visible) Move(visibleAnimationName, _home, Ease.OutCubic);
        else Move(invisibleAnimationName, Away, Ease.InCubic);
    }

    void Move(string clip, Vector2 place, Ease ease)
    {
        if (clip.Length > 0 && PlayAnimation(clip) > 0) return;
        Node.KillTweens();
        Node.MoveTo(place, Seconds, ease);
    }
}
