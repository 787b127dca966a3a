namespace FernWick.Game;

/// <summary>A panel that opens beside a piece of furniture, with a pointer to it. It asks, and leaves paying and changing to others.</summary>
public abstract class QDecorationPanelBase : QComponentBase
{
    /// <summary>The part that is placed; the panel itself covers the area in which it may lie.</summary>
    public Node movable = null!;
    public string appearAnimation = "panel_appear", disappearAnimation = "panel_disappear";

    protected bool IsClosing { get; set; }

    /// <summary>The area that is free for it.</summary>
    protected Rect Area => Node.Rect;

    public void PlayShowAnimation() => PlayAnimation(appearAnimation);

    public void PlayHideAnimation(Action? callback = null)
    {
        if (IsClosing) return;
        IsClosing = true;
        PlayAnimation(disappearAnimation, () =>
        {
            IsClosing = false;
            Node.SetActive(false);
            callback?.Invoke();
        });
    }

    /// <summary>Below the furniture, above it, or at the lower end of the area; the pointer stays aimed when the panel has to move aside.</summary>
    protected void InitPositionTopBottom(QFurnitureGroupView view, Node top, Node bottom)
    {
        Rect area = Area, group = view.GetBoundRect(Node);
        Vector2 size = movable.Size;
        bool below = area.Y <= group.Y - size.Y - 10;
        bool above = !below && area.Max.Y >= group.Max.Y + size.Y + 10;
        float y = below ? MathF.Max(area.Y + size.Y / 2 + 50, group.Y - size.Y / 2 - 50)
            : above ? MathF.Min(area.Max.Y - size.Y / 2 - 10, group.Max.Y + size.Y / 2 + 50)
            : area.Y + size.Y / 2 + 10;
        top.SetActive(!above);
        bottom.SetActive(above);

        float aim = group.Center.X;
        float x = Math.Clamp(aim, area.X + 20 + size.X / 2, MathF.Max(area.X + 20 + size.X / 2, area.Max.X - 20 - size.X / 2));
        movable.Scale = Vector2.One;
        movable.LocalPosition = new(x, y);
        float reach = size.X / 2 - 60;
        Node pointer = above ? bottom : top;
        pointer.LocalPosition = pointer.LocalPosition with { X = Math.Clamp(aim - x, -reach, reach) };
    }

    protected void Play(string sound) => Send(GameEvents.PlaySound.Create(sound));
}
