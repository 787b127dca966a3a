/*
 * Keeps one place of a room in step with its QFurnitureGroupData. QRoomView calls Init once the
 * view is made, then SetData, and later UpdateUI whenever something changed. UpdateUI picks the
 * piece through GetFurnitureEntry, hands its path to SetFurnitureByName and then sets the buttons
 * and the outline to match. Pictures live in _art, which is replaced whole through MakeArt, so
 * code must read it afresh after a change. Clicks on the picture or on either button end in
 * OnClickButton, which asks the room to select this view.
 */
namespace FernWick.Game;

/// <summary>
/// One place for furniture in the room: shows the piece that is chosen, or what stood there before, and the button that invites the
/// player to buy or to choose.
/// </summary>
public sealed partial class QFurnitureGroupView : QComponentBase
{
    /// <summary>How a change of furniture is celebrated.</summary>
    public enum EffectType { NONE, NO_SOUND, FULL }

    QRoomView _roomView = null!;
    Node _furnitureTrans = null!;
    QFurnitureGroupData? _data;
    /// <summary>
    /// Null until the first piece is set; its Picture can be null too, where the place is empty.
    /// </summary>
    FurnitureArt? _art;
    FurnitureMotion _motion = null!;
    /// <summary>
    /// Outlives _art and HideAllUIs, so that a new picture or the next refresh can restore the
    /// outline.
    /// </summary>
    bool _isSelected;

    public RoomButton icon_button = null!;
    public Button outline_button = null!;
    public IntroMarks[] introMarks = [];

    /// <summary>Refreshes wait while a change is being shown.</summary>
    public bool pauseUpdateUI { get; set; }

    public QFurnitureGroupData? Data => _data;
    public QRoomView RoomView => _roomView;

    /// <summary>How far right of the window's middle the furniture stands while the room isn't moved.</summary>
    public float MiddleAtRest => _roomView.Art.BoundsOf(Node.Name).Center.X * _roomView.Node.Scale.X;

    static bool IsInOwnHome => QGameHomeLogic.IsInOwnHome;

    /// <summary>
    /// Must run before SetData. The node takes the group's id as its name because QRoomView finds
    /// views, and MiddleAtRest finds bounds, by that name.
    /// </summary>
    public void Init(QRoomView room, RoomArt.Group group)
    {
        Node.Name = group.Id;
        _motion = new FurnitureMotion(Node, group.Arrives);
        _roomView = room;
        _furnitureTrans = new Node("furniture", Node);
        _furnitureTrans.MoveToBack();
        AddButton(icon_button.Node);
        AddButton(outline_button.Node);
        SetIconVisible(false, false);
    }

    public void SetData(QFurnitureGroupData data)
    {
        _data = data;
        UpdateUI();
        IntroMarks.Put(introMarks, $"{data.id}", icon_button.halo, icon_button.Node);
        SetIcon();
    }

    void SetIcon()
    {
        // Runs only from SetData, so title, picture and plus sign don't follow a later UpdateUI.
        if (_data?.entry is not { } row) return;
        QLocalizeLabel.SetText(icon_button.title, row.Title);
        if (QTableManager.Instance.GetFurnitureTypeByID(row.Type) is { } type) icon_button.icon.SetPicture(type.UnshowedIcon);
        icon_button.plus.SetActive(!QGameTableTools.IsSpecialPriceType(row));
    }

    // ---- what it shows

    /// <summary>The chosen piece; before the first choice, what stood there before.</summary>
    public QTableFurniture.Entry? GetFurnitureEntry()
    {
        // In the player's own home a decorated group without a chosen style falls through to the
        // default piece; in another home it shows style 1 instead.
        if (_data is not { } group) return null;
        if (group.decorated && group.decoratedFurnitureEntry is { } chosen) return chosen;
        if (group.decorated && !IsInOwnHome) return group.getDecoratedFurnitureEntry(1);
        return QTableManager.Instance.GetFurnitureByID(group.entry?.DefaultShow ?? 0);
    }

    public void UpdateUI()
    {
        // A skipped refresh isn't remembered: whoever ends the pause has to call UpdateUI, as
        // QRoomView.UpdateAllUIs does.
        if (pauseUpdateUI) return;
        if (_data?.entry is not { } row)
        {
            Log.Error($"can NOT find the furniture group data of furniture view({Node.Name})");
            Node.SetActive(false);
            return;
        }
        Node.SetActive(_data.visible);
        if (!_data.visible) return;

        QTableFurniture.Entry? furniture = GetFurnitureEntry();
        SetFurnitureByName(furniture?.ArtRes, EffectType.NONE);
        // Has to follow SetFurnitureByName, which may have put a new picture into _art.
        _art?.Picture?.Get<Button>()?.Enabled = !_data.locked; // under the mouse it doesn't look as if it could be pressed
        bool isReady = IsInOwnHome && IsPreGroupFurnished(row);
        bool isEmpty = _art?.Picture is null && !_data.locked && _downloadingButtonTrans is null;
        // Icon and outline button exclude each other through iconShowing. An unlocked, empty place
        // in the own home, with its forerunner furnished and iconShowing false, gets only the
        // outline button.
        SetIconVisible(isReady && _data.iconShowing, isReady && isEmpty && !_data.iconShowing);
        _downloadingButtonTrans?.SetActive(!icon_button.Node.ActiveSelf);
        _art?.Outline?.SetActive(_isSelected);
    }

    /// <summary>A piece can need another one before it: a lamp its table.</summary>
    bool IsPreGroupFurnished(QTableFurnitureGroup.Entry row)
    {
        QOwnedHousesData home = Player.ownedHouses;
        QRoomData? room = home.getUnlockedRoom(QGameTableTools.FindRoomForFurnitureGroup(row.Id));
        // No unlocked room, or no group to wait for, counts as furnished.
        return room?.getFurnitureGroup(row.PreFurGroup) is not { } before || before.isFurnished;
    }

    public void SetFurnitureByName(string? path, EffectType effect)
    {
        if (_art?.ArtRes != path && Bundles.CheckAssetState(path).IsAwaited())
        {
            ShowNotReadyFurniture(path!);
            return;
        }
        if (!string.IsNullOrEmpty(path)) RemoveDownloadingIconButton();
        // Null and "" both mean no piece. Before the first piece _art is null, which differs from
        // "", so even an empty place gets its FurnitureArt once.
        if (_art?.ArtRes == (path ?? ""))
        {
            _loading = null;
            if (effect != EffectType.NONE) PlayAppearFx(effect);
        }
        else if (!WaitsForPictures(path ?? "", effect)) ShowFurniture(path, effect);
    }

    void ShowFurniture(string? path, EffectType effect)
    {
        _loading = null;
        FurnitureArt? old = _art;
        _art = MakeArt(path);
        // The first piece, and any change before the room has been on the screen, appears without
        // motion. Otherwise the old art is handed to _motion and must not be removed here.
        if (old is null || !_roomView.IsShown) old?.Remove();
        else _motion.Replace(old, _art, isTaken: effect != EffectType.NONE);
        if (effect == EffectType.FULL) PlayAppearSound();
    }

    FurnitureArt MakeArt(string? path)
    {
        var art = FurnitureArt.Make(_roomView.Art, path ?? "", _furnitureTrans);
        if (art.Picture is { } picture) AddButton(picture.Node);
        art.Outline?.SetActive(_isSelected);
        return art;
    }

    /// <summary>
    /// A given piece is shown without touching _data, so the next unpaused UpdateUI goes back to
    /// GetFurnitureEntry. Null asks for that entry directly.
    /// </summary>
    public void UpdateDecoratedFurniture(QTableFurniture.Entry? furniture, EffectType effect)
    {
        if (_data is not null) SetFurnitureByName((furniture ?? GetFurnitureEntry())?.ArtRes, effect);
    }

    /// <summary>Shows what stood there before the player came, at once.</summary>
    public void SetToDefaultFurniture()
    {
        if (_data?.entry is not { } row) return;
        _loading = null;
        _art?.Remove();
        // Bypasses SetFurnitureByName, so nothing moves or sounds. When the reveal then calls
        // UpdateDecoratedFurniture, a differing style arrives as a change, and one equal to the
        // default goes through PlayAppearFx.
        _art = MakeArt(QTableManager.Instance.GetFurnitureByID(row.DefaultShow)?.ArtRes);
    }

    public void PlayAppearFx(EffectType effect)
    {
        // An empty place gets neither motion nor sound. NONE isn't filtered here but in
        // SetFurnitureByName.
        if (_art?.Picture is null) return;
        _motion.Celebrate(_art);
        if (effect != EffectType.NO_SOUND) PlayAppearSound();
    }

    static void PlayAppearSound() => Send(GameEvents.PlaySound.Create("ui_furniture_buy"));

    // ---- buttons and the outline

    void AddButton(Node node)
    {
        if (node.Get<QFurnitureTag>() is { } tag) node.Get<Image>()?.HitsShape = tag.pixelClick;
        // Call AddButton once per node, since each call adds another handler to the same button.
        Button button = node.Get<Button>() ?? node.Add(new Button { Squashes = false });
        button.Clicked += OnClickButton;
    }

    /// <summary>
    /// Takes a place in the room's own space, with the room's scale already divided out.
    /// </summary>
    public void PlaceButtons(Vector2 place)
    {
        icon_button.Node.Position = outline_button.Node.Position = place;
        _downloadingButtonTrans?.Position = place;
    }

    public void SetIconVisible(bool icon, bool outline)
    {
        // Compared before SetActive overwrites the old state. Going from outline to icon animates;
        // refreshing a visible icon doesn't.
        bool appears = (icon && !icon_button.Node.ActiveSelf) || (outline && !outline_button.Node.ActiveSelf);
        icon_button.Node.SetActive(icon);
        outline_button.Node.SetActive(outline);
        UpdateRedPoint();
        if (icon) SetIconDownloadState(GetFurnitureGroupStatus());
        if (appears) icon_button.PlayAnimation("room_button_show");
    }

    /// <summary>The mark of a piece that is bought, but whose style is still to be chosen.</summary>
    void UpdateRedPoint() => icon_button.redPoint.SetActive(_data is { decorated: true, selectShowIdInvalid: true });

    public void HideAllUIs()
    {
        SetIconVisible(false, false);
        _downloadingButtonTrans?.SetActive(false);
        _art?.Outline?.SetActive(false);
    }

    public void SetSelected(bool selected)
    {
        _isSelected = selected;
        ShowFurnitureOutline(selected);
        if (selected && _data is not null) _roomView.Art.PrepareStyles(_data);
    }

    public void ShowFurnitureOutline(bool show) => _art?.Outline?.SetActive(show);

    /// <summary>Refreshes all other groups of the room.</summary>
    public void UpdateRoomView() => _roomView.UpdateFurnitureGroups(this);

    public Vector2 GetIconWorldPos() => icon_button.Node.WorldPosition;

    /// <summary>What a panel beside it has to keep free, in that panel's own space.</summary>
    public Rect GetBoundRect(Node parent)
    {
        // With the icon hidden, the panel keeps clear of the furniture itself, if there is any.
        Node target = icon_button.Node.IsActive || _art?.Picture is null ? icon_button.Node : _art.Picture.Node;
        Rect rect = target.WorldRect;
        return Rect.Between(parent.FromWorld(rect.Min), parent.FromWorld(rect.Max));
    }

    void OnClickButton()
    {
        // Without data, or while locked, a click does nothing; AsksForDownload is reached only for
        // an unlocked group and, when true, stops the selection.
        if (_data is { locked: false } && !AsksForDownload(_data)) _roomView.SelectFurniture(this);
    }
}
