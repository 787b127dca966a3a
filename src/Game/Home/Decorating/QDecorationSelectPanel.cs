namespace FernWick.Game;

/// <summary>Shows the styles of a piece of furniture, lets the player try each in the room, and asks which it shall be.</summary>
public sealed class QDecorationSelectPanel : QDecorationPanelBase
{
    /// <summary>One style, with the names that its nodes have in the template.</summary>
    public sealed class FurnitureNode
    {
        public Node root = null!;
        public Node normal_bg = null!, higher_bg = null!, choose_bg = null!, preview = null!, inUse = null!;
        public Node image = null!, imageSpecial = null!, download = null!;
        public Image icon = null!;
        public Label title = null!, owned = null!, num = null!, beauty = null!;
        public Node priceTag = null!, coin = null!, gem = null!, ticket = null!;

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
    public Label heading = null!, price = null!, cantSelectText = null!;

    /// <summary>The three looks of the confirm button: its picture, and what lies on it.</summary>
    public Picture? spendMoneyButtonImage, ownedButtonImage, cantSelectButtonImage;
    public Node priceBackgroundGo = null!, ownedLook = null!, cantSelectLook = null!, lockIcon = null!;

    QFurnitureGroupData Group => _view.Data!;
    Image buttonYesImage => button.Get<Image>()!;

    protected override void OnCreated() => Listen<GameEvents.MainDecorationSelectOpened>(_ => IsLessonNear = false);

    public void initialize(QFurnitureGroupView view, bool _)
    {
        _view = view;
        IsClosing = false;
        IsLessonNear = QGameRuntime.Instance.GetLogic<QIntroLogic>()!.WaitsFor(GameEvents.IntroTrigger.MainDecorationSelectOpened());
        QLocalizeLabel.SetText(heading, Group.entry!.Title);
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
        int show = node.selectShowId;
        (int type, int cost) = PriceOf(show);
        bool isInUse = show == Group.selectShowId, costs = !IsFree(show) && !IsLocked(show);
        node.higher_bg.SetActive(isInUse);
        node.normal_bg.SetActive(!isInUse);
        node.inUse.SetActive(isInUse);
        node.image.SetActive(!IsLocked(show));
        node.imageSpecial.SetActive(IsLocked(show));
        SetIcon(node, furniture);
        QLocalizeLabel.SetText(node.title, furniture.Title);
        node.beauty.Text = $"{furniture.Beauty}";

        node.priceTag.SetActive(costs);
        ShowMoney(type, node.coin, node.gem, node.ticket);
        node.num.Text = $"{cost}";
        node.owned.Node.SetActive(!costs);
        string? hint = Group.entry!._ShowPriceDesc[show - 1];
        if (GameUtils.IsConfigStringNull(hint)) hint = "TID_UI_NOT_FOR_SALE";
        QLocalizeLabel.SetText(node.owned, IsFree(show) ? "TID_UI_OWNED" : hint!);
    }

    /// <summary>A style whose picture is still to be downloaded shows a sign instead, and can't be tried.</summary>
    void SetIcon(FurnitureNode node, QTableFurniture.Entry furniture)
    {
        QResourceStatus state = QResourceManagerEx.Instance.CheckAssetState(furniture.Icon);
        node.download.SetActive(state.IsAwaited());
        ShowIcon(state switch
        {
            QResourceStatus.None => World.Get<Pictures>().Get(furniture.Icon),
            QResourceStatus.BundleReady => QResourceManager.Instance.CreateSync<Picture>(furniture.Icon),
            _ => null,
        });
        if (state == QResourceStatus.BundleUnuse) QResourceManager.Instance.CreateAsync<Picture>(furniture.Icon, false, ShowIcon);

        void ShowIcon(Picture? picture)
        {
            if (!node.icon.IsAlive) return;
            node.icon.Picture = picture;
            node.icon.Node.SetActive(picture is not null);
        }
    }

    (int Type, int Cost) PriceOf(int show) => (Group.entry!._ShowPriceType[show - 1], Group.entry!._ShowPriceNum[show - 1]);

    bool IsFree(int show) => Group.hasOwnedSelectShowId(show) || PriceOf(show) is (KEY_PRICE_TYPE_COIN or KEY_PRICE_TYPE_GEM, 0);

    /// <summary>A special style is never sold; it comes as a present.</summary>
    bool IsLocked(int show) => PriceOf(show).Type == KEY_PRICE_TYPE_SPECIAL && !Group.hasOwnedSelectShowId(show);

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
        if (Array.Exists(furnitureGroup, node => node.selectShowId == show && node.download.ActiveSelf)) return;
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
        foreach (FurnitureNode node in furnitureGroup)
        {
            node.choose_bg.SetActive(node.selectShowId == _currentSelectShowId);
            node.preview.SetActive(node.selectShowId == _currentSelectShowId);
        }

        bool isLocked = furniture is not null && IsLocked(_currentSelectShowId);
        bool isFree = furniture is not null && IsFree(_currentSelectShowId);
        bool costs = furniture is not null && !isLocked && !isFree;
        buttonYesImage.Picture = costs ? spendMoneyButtonImage : isFree ? ownedButtonImage : cantSelectButtonImage;
        priceBackgroundGo.SetActive(costs);
        ownedLook.SetActive(isFree);
        cantSelectLook.SetActive(!costs && !isFree);
        lockIcon.SetActive(isLocked);
        QLocalizeLabel.SetText(cantSelectText, isLocked ? "TID_UI_NOT_FOR_SALE" : "TID_UI_PICK_A_STYLE");
        if (!costs) return;
        (int type, int cost) = PriceOf(_currentSelectShowId);
        ShowMoney(type, coinIcon, gemIcon, ticketIcon);
        price.Text = $"{cost}";
    }

    // ---- answering

    void onConfirm()
    {
        if (IsClosing || Group.getDecoratedFurnitureEntry(_currentSelectShowId) is null) return;
        if (IsLocked(_currentSelectShowId))
        {
            Refuse("TID_CODE_FURNITURE_LOCKED");
            return;
        }
        Answer(true);
    }

    protected override void Answer(bool confirmed)
    {
        Send(GameEvents.FinishDecorationSelect.Create(confirmed, _view, _currentSelectShowId, Node));
        Play("ui_furniture");
    }
}
