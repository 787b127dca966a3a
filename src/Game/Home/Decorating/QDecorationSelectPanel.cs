namespace FernWick.Game;

/// <summary>Shows the styles of a piece of furniture, lets the player try each in the room, and asks which it shall be.</summary>
public sealed class QDecorationSelectPanel : QDecorationPanelBase
{
    const int CoinPrice = 0, GemPrice = 1, SpecialPrice = 2, TicketPrice = 3;

    /// <summary>One style, with the names that its nodes have in the template.</summary>
    public sealed class FurnitureNode
    {
        public Node root = null!;
        public Node normal_bg = null!, higher_bg = null!, choose_bg = null!;
        public Image icon = null!;
        public Label owned = null!, num = null!, beauty = null!;
        public Node coin = null!, gem = null!, ticket = null!;

        /// <summary>The place in the group's list of styles, from 1.</summary>
        internal int selectShowId;
    }

    QFurnitureGroupView _view = null!;
    int _currentSelectShowId = QFurnitureGroupData.INVALID_SELECT_SHOW_ID;
    int _originBeautyValue;

    public FurnitureNode[] furnitureGroup = null!;
    public Node topTriangle = null!, bottomTriangle = null!;
    public Button button = null!;
    public Node coinIcon = null!, gemIcon = null!, ticketIcon = null!;
    public Label price = null!;
    public Node payLook = null!, ownedLook = null!;

    QFurnitureGroupData Group => _view.Data!;

    public void initialize(QFurnitureGroupView view, bool _)
    {
        _view = view;
        IsClosing = false;
        List<int> shows = Group.availableSelectShowIds;
        for (int i = 0; i < furnitureGroup.Length; i++) furnitureGroup[i].selectShowId = i < shows.Count ? shows[i] : 0;
        UpdateFurnitureNodes();
        InitPositionTopBottom(view, topTriangle, bottomTriangle);
        view.ShowFurnitureOutline(true);
        Play("ui_furniture");
    }

    void UpdateFurnitureNodes()
    {
        _currentSelectShowId = Group.selectShowId;
        _originBeautyValue = Group.decoratedFurnitureEntry?.Beauty ?? 0;
        foreach (FurnitureNode node in furnitureGroup)
        {
            if (Group.getDecoratedFurnitureEntry(node.selectShowId) is { } furniture) Fill(node, furniture);
            else Log.Error($"Incorrect configuration of the furniture group (id: {Group.id}), select show id: ({node.selectShowId}).");
        }
        ShowChoice();
    }

    void Fill(FurnitureNode node, QTableFurniture.Entry furniture)
    {
        (int type, int cost) = PriceOf(node.selectShowId);
        bool isOwned = Group.hasOwnedSelectShowId(node.selectShowId);
        bool isFree = isOwned || (type is CoinPrice or GemPrice && cost == 0);
        node.icon.SetPicture(furniture.Icon);
        node.higher_bg.SetActive(node.selectShowId == Group.selectShowId);
        node.normal_bg.SetActive(node.selectShowId != Group.selectShowId);
        node.beauty.Text = $"{furniture.Beauty}";
        node.coin.SetActive(!isFree && type == CoinPrice);
        node.gem.SetActive(!isFree && type == GemPrice);
        node.ticket.SetActive(!isFree && type == TicketPrice);
        node.num.Node.SetActive(!isFree && type != SpecialPrice);
        node.num.Text = $"{cost}";
        node.owned.Node.SetActive(isFree || type == SpecialPrice);
        string? desc = isFree ? "TID_UI_OWNED" : Group.entry!._ShowPriceDesc[node.selectShowId - 1];
        if (!GameUtils.IsConfigStringNull(desc)) QLocalizeLabel.SetText(node.owned, desc!);
    }

    (int Type, int Cost) PriceOf(int show) =>
        show < 1 ? (CoinPrice, 0) : (Group.entry!._ShowPriceType[show - 1], Group.entry!._ShowPriceNum[show - 1]);

    // ---- trying a style

    public void selectFurniture(QTableFurniture.Entry furniture)
    {
        int index = Array.IndexOf(Group.entry!._SelectShow, furniture.Id);
        if (index >= 0) selectFurniture(index + 1);
    }

    /// <summary>Called with the place of the pressed style, from 0.</summary>
    void onClick(int place) => selectFurniture(furnitureGroup[place].selectShowId);

    public void selectFurniture(int show)
    {
        if (show == _currentSelectShowId || IsClosing) return;
        _currentSelectShowId = show;
        ShowChoice();
        Play("ui_furniture_chose");

        int beauty = Group.getDecoratedFurnitureEntry(show)?.Beauty ?? 0;
        bool changesNothing = !Group.selectShowIdInvalid && Group.hasOwnedSelectShowId(show);
        Send(GameEvents.BeautyChangedDueToFurnitureGroupSelection.Create(changesNothing ? 0 : beauty - _originBeautyValue));
    }

    /// <summary>Shows the style in the room, marks it, and tells what confirming costs.</summary>
    void ShowChoice()
    {
        QTableFurniture.Entry? furniture = Group.getDecoratedFurnitureEntry(_currentSelectShowId);
        if (furniture is not null) _view.SetFurnitureByName(furniture.ArtRes, QFurnitureGroupView.EffectType.NONE);
        foreach (FurnitureNode node in furnitureGroup) node.choose_bg.SetActive(node.selectShowId == _currentSelectShowId);

        (int type, int cost) = PriceOf(_currentSelectShowId);
        bool isFree = furniture is not null && (Group.hasOwnedSelectShowId(_currentSelectShowId) || (type is CoinPrice or GemPrice && cost == 0));
        bool costs = furniture is not null && !isFree && type != SpecialPrice;
        button.Enabled = isFree || costs;
        payLook.SetActive(costs);
        ownedLook.SetActive(!costs);
        coinIcon.SetActive(type == CoinPrice);
        gemIcon.SetActive(type == GemPrice);
        ticketIcon.SetActive(type == TicketPrice);
        price.Text = $"{cost}";
    }

    // ---- answering

    void onConfirm()
    {
        if (IsClosing || Group.getDecoratedFurnitureEntry(_currentSelectShowId) is null) return;
        if (PriceOf(_currentSelectShowId).Type == SpecialPrice && !Group.hasOwnedSelectShowId(_currentSelectShowId))
        {
            GameUtils.Prompt("TID_CODE_FURNITURE_LOCKED");
            return;
        }
        Answer(true);
    }

    void onCancel()
    {
        if (!IsClosing) Answer(false);
    }

    void Answer(bool confirmed)
    {
        Send(GameEvents.FinishDecorationSelect.Create(confirmed, _view, _currentSelectShowId, Node));
        Play("ui_furniture");
    }
}
