namespace FernWick.Game;

/// <summary>Offers a place for furniture at its price.</summary>
public sealed class QDecorationBuyPanel : QDecorationPanelBase
{
    QFurnitureGroupView _view = null!;

    public Node topTriangle = null!, bottomTriangle = null!, leftTriangle = null!, rightTriangle = null!;
    public Label furnitureGroupNameText = null!;
    public Image picture = null!;
    public Label? costText, specialDesc;
    public Node? coinIcon, gemIcon, ticketIcon;

    public void initialize(QFurnitureGroupView view)
    {
        Play("ui_furniture_to_buy");
        _view = view;
        IsClosing = false;
        if (view.Data?.entry is not { } row) return;
        QLocalizeLabel.SetText(furnitureGroupNameText, row.Title);
        picture.Picture = view.icon_button.icon.Picture;
        ShowMoney(row.PriceType, coinIcon, gemIcon, ticketIcon);
        if (costText is not null) costText.Text = $"{row.PriceNum}";
        if (specialDesc is not null && !GameUtils.IsConfigStringNull(row.PriceTypeDesc))
            QLocalizeLabel.SetText(specialDesc, row.PriceTypeDesc);
        movable.Scale = Vector2.One;
        InitPositionBuy(view);
    }

    /// <summary>Places the panel above furniture that lies low, beside furniture at the side of the room, and otherwise below.</summary>
    void InitPositionBuy(QFurnitureGroupView view)
    {
        Rect area = Area, group = view.GetBoundRect(Node);
        Vector2 size = movable.Size, middle = group.Center;
        float margin = 2 * size.X / 3 + 10;
        (Node pointer, Vector2 place) =
            middle.Y - area.Y < 2 * size.Y ? (bottomTriangle, new Vector2(middle.X, group.Max.Y + size.Y / 2 + 40)) :
            middle.X - area.X < margin ? (leftTriangle, new Vector2(group.Max.X + size.X / 2 + 40, middle.Y)) :
            area.Max.X - middle.X < margin ? (rightTriangle, new Vector2(group.X - size.X / 2 - 40, middle.Y)) :
            (topTriangle, new Vector2(middle.X, group.Y - size.Y / 2 - 40));
        foreach (Node triangle in (Node[])[topTriangle, bottomTriangle, leftTriangle, rightTriangle])
            triangle.SetActive(triangle == pointer);

        // The panel must stay inside the area, whatever the window's shape.
        Vector2 half = size / 2 + new Vector2(16);
        movable.LocalPosition = Vector2.Clamp(place, area.Min + half, Vector2.Max(area.Min + half, area.Max - half));
    }

    void onBuy()
    {
        if (IsClosing) return;
        if (_view.Data?.entry?.PriceType == KEY_PRICE_TYPE_SPECIAL)
        {
            Refuse("TID_CODE_FURNITURE_LOCKED");
            return;
        }
        Answer(true);
    }

    protected override void Answer(bool confirmed)
    {
        Play("ui_furniture_to_buy");
        PlayHideAnimation();
        Send(GameEvents.TryBuyFurnitureGroup.Create(confirmed, _view));
    }
}
