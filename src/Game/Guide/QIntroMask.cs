namespace FernWick.Game;

/// <summary>Darkens its object's area and keeps the pointer from what lies below, except for one area that stays bright and free.</summary>
public sealed partial class QIntroMask : QComponentBase
{
    CutOut? _cover;
    Node? _touchableArea;

    CutOut Cover => _cover ??= Node.Get<CutOut>() ?? Node.Add(new CutOut { Color = World.Get<Theme>().Color("dim").WithAlpha(0.6f) });

    /// <summary>Whose area is left free; null: none.</summary>
    public Node? TouchableArea
    {
        get => _touchableArea;
        set
        {
            _touchableArea = value;
            Follow();
        }
    }

    protected override void OnEnabled() => Follow();
    public override void LateUpdate(float dt) => Follow();

    void Follow()
    {
        Cover.Holes.Clear();
        if (_touchableArea is not { IsAlive: true } area) return;
        Rect hole = area.WorldRect;
        Vector2 from = Node.FromWorld(hole.Min), to = Node.FromWorld(hole.Max);
        Cover.Holes.Add(new(from.X, from.Y, to.X - from.X, to.Y - from.Y));
    }
}
