using GameEvents;
using static FernWick.Game.QUserData;

namespace FernWick.Game;

/// <summary>From the press on a piece of furniture to the new one in its place.</summary>
public sealed partial class QGameHomeLogic
{
    const int NUMBER_OF_SELECT_SHOW_IDS = 4;

    QDecorationBuyPanel? _decorationBuyPanel, _decorationBuyPanelSpecial;
    readonly QDecorationSelectPanel?[] _decorationSelectPanels = new QDecorationSelectPanel?[NUMBER_OF_SELECT_SHOW_IDS];

    IEnumerable<QDecorationPanelBase> Panels =>
        _decorationSelectPanels.Concat<QDecorationPanelBase?>([_decorationBuyPanel, _decorationBuyPanelSpecial])
            .OfType<QDecorationPanelBase>();

    void OnSelectFurnitureGroup(QFurnitureGroupView view)
    {
        Log.Info($"select group: {view.Data?.entry?.PositionParam}");
        SelectFurnitureGroup(view, null);
    }

    public void SelectFurnitureGroup(QFurnitureGroupView view, QTableFurniture.Entry? furniture)
    {
        if (view.Data is not { locked: false, entry: { } row } group) return;
        foreach (QDecorationPanelBase open in Panels.Where(panel => panel.IsActive)) open.onCancel();
        view.SetSelected(true);
        if (group.unlocked)
        {
            if (QGameTableTools.IsSpecialPriceType(row)) SelectUnlockedFurnitureGroupSpecial(view);
            else SelectUnlockedFurnitureGroup(view);
            return;
        }
        Send(AdjustMainDialogUiAccordingToDecorationSelectPanelVisibility.Create(true));
        QDecorationSelectPanel? panel = SelectDecoratedFurnitureGroup(view);
        if (furniture is not null) panel?.selectFurniture(furniture);
    }

    // ---- the panels: made once, then moved from one home screen to the next

    void SelectUnlockedFurnitureGroup(QFurnitureGroupView view) =>
        OpenBuyPanel(ref _decorationBuyPanel, "Main_Decoration_Buy_Dialog", view);

    void SelectUnlockedFurnitureGroupSpecial(QFurnitureGroupView view) =>
        OpenBuyPanel(ref _decorationBuyPanelSpecial, "Main_Decoration_Buy_Special_Dialog", view);

    void OpenBuyPanel(ref QDecorationBuyPanel? panel, string template, QFurnitureGroupView view)
    {
        if (Place(ref panel, template)) panel!.initialize(view);
        panel?.PlayShowAnimation();
    }

    QDecorationSelectPanel? SelectDecoratedFurnitureGroup(QFurnitureGroupView view)
    {
        int shows = view.Data!.availableSelectShowIds.Count;
        if (shows is < 1 or > NUMBER_OF_SELECT_SHOW_IDS) return null;
        ref QDecorationSelectPanel? panel = ref _decorationSelectPanels[shows - 1];
        if (!Place(ref panel, $"Main_Decoration_Select_Dialog_{shows}")) return null;
        panel!.initialize(view, false);
        panel.PlayShowAnimation();
        Delay(0.5f, () => Send(MainDecorationSelectOpened.Create()));
        return panel;
    }

    bool Place<T>(ref T? panel, string template) where T : QDecorationPanelBase
    {
        if (_mainDialog is not { IsAlive: true } home) return false;
        if (panel is not { IsAlive: true }) panel = Templates.Make<T>("Dialogs/" + template, home.uiDecorationParent);
        panel!.Node.SetParent(home.uiDecorationParent);
        panel.Node.SetActive(true);
        return true;
    }

    void KeepPanels()
    {
        if (QUIManager.Instance is not { } ui) return;
        foreach (QDecorationPanelBase panel in Panels)
        {
            panel.Node.SetActive(false);
            panel.Node.SetParent(ui.contentTrans);
        }
    }

    // ---- paying

    static ItemType MoneyOf(int priceType) => priceType switch
    {
        PriceType.Gems => ItemType.GEM,
        PriceType.Tickets => ItemType.TICKET,
        _ => ItemType.COIN,
    };

    void Protect(bool protecting) => Send(QGH_ProtectMainDialogFromInterrupting.Create(protecting));

    /// <summary>
    /// Takes the price. When it was taken, <paramref name="deliver"/> runs at once, in the same write of the record, and
    /// <paramref name="arrived"/> when the money has flown to the furniture.
    /// </summary>
    bool Pay(QFurnitureGroupView view, ItemType money, int price, string slot, Action deliver, Action arrived)
    {
        bool paid = false;
        using (Player.ChangeTogether())
        {
            Send(UserCheckAndCostItem.Create(money, price, succeeded =>
            {
                paid = succeeded;
                if (succeeded) deliver();
            }, slot));
        }
        if (!paid) return false;
        if (price == 0) arrived();
        else Send(FlyUserResourceAnim.Create(QGameTableTools.GetItemIdOfType(money), view.GetIconWorldPos(), price, arrived, true));
        return true;
    }

    void OnTryBuyFurnitureGroup(bool confirmed, QFurnitureGroupView view)
    {
        if (!confirmed || view.Data is not { unlocked: true, entry: { } row } group)
        {
            view.SetSelected(false);
            return;
        }
        if (row.PriceType is < PriceType.Coins or > PriceType.Tickets or PriceType.OnlyGiven)
            Log.Error("Furniture group has wrong price type!");
        Protect(true);
        bool paid = Pay(view, MoneyOf(row.PriceType), row.PriceNum, "furniture_group",
            deliver: () =>
            {
                // The room shows the new piece only when the money has flown to it.
                view.pauseUpdateUI = true;
                group.decorate();
                Send(PlaySound.Create("ui_furniture_group_buy"));
            },
            arrived: () =>
            {
                if (view.IsAlive)
                {
                    view.pauseUpdateUI = false;
                    view.UpdateUI();
                    SelectFurnitureGroup(view, null);
                }
                Protect(false);
            });
        if (paid) return;
        view.SetSelected(false);
        Protect(false);
    }

    // ---- choosing

    void OnFinishDecorationSelect(bool confirmed, QFurnitureGroupView view, int selectShowId, Node panel)
    {
        view.RoomView.PauseUpdateUI(true);
        FinishDecorationSelect(confirmed, view, selectShowId, panel.Get<QDecorationPanelBase>());
        if (!Ask<bool>(IsUIElementsHiddenByStory.Create)) view.UpdateRoomView();
    }

    public void FinishDecorationSelect(bool confirmed, QFurnitureGroupView view, int selectShowId, QDecorationPanelBase? panel)
    {
        if (view.Data is not { entry: { } row } group) return;
        if (!confirmed)
        {
            Send(BeautyChangedDueToFurnitureGroupSelection.Create(0));
            ShowHomeAgain();
            Close();
            if (selectShowId != group.selectShowId)
                view.SetFurnitureByName(view.GetFurnitureEntry()?.ArtRes, QFurnitureGroupView.EffectType.NONE);
            return;
        }

        Protect(true);
        if (group.hasOwnedSelectShowId(selectShowId))
        {
            Close();
            ShowChange(view, Decorate(group, selectShowId));
            return;
        }
        Change? change = null;
        int show = selectShowId - 1;
        bool paid = Pay(view, MoneyOf(row._ShowPriceType[show]), row._ShowPriceNum[show], "furniture",
            deliver: () =>
            {
                Close();
                change = Decorate(group, selectShowId);
            },
            arrived: () =>
            {
                if (view.IsAlive) ShowChange(view, change);
                else Protect(false);
            });
        if (!paid) Protect(false);

        void Close()
        {
            panel?.PlayHideAnimation();
            view.SetSelected(false);
        }
    }

    /// <summary>What a choice changed in the record, to be shown in the room.</summary>
    sealed record Change(QTableFurniture.Entry? Before, QTableFurniture.Entry Now, bool IsGain);

    /// <summary>Writes the chosen style into the record; null when it was chosen already.</summary>
    static Change? Decorate(QFurnitureGroupData group, int selectShowId)
    {
        if (group.selectShowId == selectShowId || group.getDecoratedFurnitureEntry(selectShowId) is not { } now) return null;
        var change = new Change(group.decoratedFurnitureEntry, now, group.selectShowIdInvalid || !group.hasOwnedSelectShowId(selectShowId));
        if (group.selectShowIdInvalid) QEventManager.Instance.Send(QGH_FirstFurnitureSetInFurnitureGroup.Create(now));
        group.decorateWith(selectShowId);
        return change;
    }

    void ShowChange(QFurnitureGroupView view, Change? change)
    {
        if (change is null)
        {
            Finish();
            view.PlayAppearFx(QFurnitureGroupView.EffectType.FULL);
            return;
        }
        view.UpdateDecoratedFurniture(null, QFurnitureGroupView.EffectType.FULL);
        int gain = view.Data!.beautyValueDelta;
        if (change.IsGain && gain > 0)
        {
            Send(UserAddItemWithAnim.Create(QGameTableTools.GetItemIdOfType(ItemType.BEAUTY), gain, "select", view.GetIconWorldPos()));
            Delay(1.5f, Finish);
        }
        else Finish();
        Send(QGH_ChangeFurniture.Create(change.Before, change.Now, view.RoomView.RoomData.beautyValue));

        void Finish()
        {
            Protect(false);
            ShowHomeAgain();
        }
    }

    void ShowHomeAgain() => Send(AdjustMainDialogUiAccordingToDecorationSelectPanelVisibility.Create(false));

    // ---- from a story

    /// <summary>
    /// Goes to the room of a piece of furniture and opens its panel; a piece of a room that isn't owned yet opens nothing.
    /// </summary>
    public void EnterHomeAndOpenFurniturePanel(int itemId)
    {
        QTableFurniture.Entry? furniture = QGameTableTools.GetFurnitureEntryFromItemId(itemId);
        QTableFurnitureGroup.Entry? group = furniture is null ? null : QGameTableTools.FindGroupForFurniture(furniture.Id);
        QTableRoom.Entry? room = group is null ? null : QTableManager.Instance.GetRoomByID(group.RoomId);
        if (room is null || !GetOwnedHousesData().setCurrentRoom(room)) return;
        EnterHome(view => Delay(0, () =>
        {
            if (view?.GetGroupView(group!.PositionParam) is { } place) SelectFurnitureGroup(place, furniture);
        }));
    }
}
