using System.Text.Json.Nodes;

namespace FernWick.Game;

/// <summary>
/// One place of a room that takes furniture: first it is bought, then furnished with one of up to four pieces, its shows.
/// Shows are numbered from 1. Groups and pieces that the player was given elsewhere count as owned here.
/// </summary>
public sealed class QFurnitureGroupData(QRoomData roomData,
    int furnitureGroupId = QFurnitureGroupData.INVALID_FURNITURE_GROUP_ID) : IJsonUserData
{
    public enum State { locked, unlocked, decorated }

    public const int INVALID_FURNITURE_GROUP_ID = -1;
    public const int INVALID_SELECT_SHOW_ID = -1;

    readonly HashSet<int> m_ownedSelectShowIds = [];
    int m_furnitureGroupId = furnitureGroupId;
    State m_state;
    int m_selectShowId = INVALID_SELECT_SHOW_ID;
    int m_previousSelectShowId = INVALID_SELECT_SHOW_ID;

    public int id => m_furnitureGroupId;
    public QRoomData roomData { get; } = roomData;
    public QTableFurnitureGroup.Entry? entry => QTableManager.Instance.GetFurnitureGroupByID(m_furnitureGroupId);

    QOwnedHousesData Home => roomData.houseData.ownedHousesData;

    /// <summary>The whole group was given to the player, whatever its state.</summary>
    public bool owned => Home.ownedFurnitureGroup(entry);
    public bool locked => m_state == State.locked && !owned;
    public bool unlocked => m_state == State.unlocked && !owned;
    public bool decorated => m_state == State.decorated || owned;

    public int selectShowId => m_selectShowId;
    public bool selectShowIdInvalid => m_selectShowId == INVALID_SELECT_SHOW_ID;

    /// <summary>Bought, and a piece is chosen.</summary>
    public bool isFurnished => !selectShowIdInvalid && decorated;

    /// <summary>The icon to buy the group or to choose its first piece shows.</summary>
    public bool iconShowing => unlocked || (decorated && selectShowIdInvalid);

    public bool visible => entry?.ShowType switch { 0 => true, 1 => owned || ownedAFurniture, _ => false };

    // The styles ("shows") that can be chosen

    public List<int> availableSelectShowIds => [.. Enumerable.Range(1, entry?._SelectShowCount ?? 0).Where(IsAvailable)];

    bool IsAvailable(int selectShowId) => FurnitureIdOf(selectShowId) > 0;

    int FurnitureIdOf(int selectShowId) => entry?.GetSelectShowByIndex(selectShowId - 1) ?? 0;

    public QTableFurniture.Entry? getDecoratedFurnitureEntry(int selectShowId) =>
        IsAvailable(selectShowId) ? QTableManager.Instance.GetFurnitureByID(FurnitureIdOf(selectShowId)) : null;

    public QTableFurniture.Entry? decoratedFurnitureEntry => decorated ? getDecoratedFurnitureEntry(m_selectShowId) : null;
    public QTableFurniture.Entry? previousFurnitureEntry => getDecoratedFurnitureEntry(m_previousSelectShowId);

    public bool hasOwnedSelectShowId(int selectShowId) =>
        m_ownedSelectShowIds.Contains(selectShowId) || Home.ownedFurniture(FurnitureIdOf(selectShowId));

    public bool HasOwnedFurniture(int furnitureId) => OwnedFurniture().Any(furniture => furniture.Id == furnitureId);

    public bool ownedAFurniture => availableSelectShowIds.Exists(show => Home.ownedFurniture(FurnitureIdOf(show)));

    /// <summary>Beauty of the present piece less that of the piece before it.</summary>
    public int beautyValueDelta => (decoratedFurnitureEntry?.Beauty ?? 0) - (previousFurnitureEntry?.Beauty ?? 0);

    /// <summary>The best piece counts, also while another one is shown.</summary>
    public int beautyValue => OwnedFurniture().Select(furniture => furniture.Beauty).Append(0).Max();

    public int GetWealthValue() => OwnedFurniture().DistinctBy(furniture => furniture.Id).Sum(furniture => furniture.Beauty);
    public int GetOwnedFurCount() => OwnedFurniture().DistinctBy(furniture => furniture.Id).Count();
    public int GetTotalFurCount() => availableSelectShowIds.Count;

    IEnumerable<QTableFurniture.Entry> OwnedFurniture() =>
        availableSelectShowIds.Where(hasOwnedSelectShowId).Select(getDecoratedFurnitureEntry).OfType<QTableFurniture.Entry>();

    // Changes

    public void unlock(bool needNotifyDataChange)
    {
        if (m_state != State.locked) return;
        m_state = State.unlocked;
        if (!needNotifyDataChange) return;
        notifyDataChange();
        notifyUnlockAFurnitureGroup(this);
    }

    /// <summary>The group has been paid for: the player may choose its free pieces now.</summary>
    public void decorate()
    {
        decorate(needNotifyDataChange: true);
        notifyObtainFurnitureGroup();
    }

    public void decorate(bool needNotifyDataChange)
    {
        if (!unlocked) return;
        m_state = State.decorated;
        addFreeSelectShowIds(needNotifyDataChange);
        if (needNotifyDataChange) notifyDataChange();
    }

    /// <summary>Shows another piece, which has been paid for. What waited for this may unlock.</summary>
    public void decorateWith(int selectShowId)
    {
        if (!decorated || !IsAvailable(selectShowId) || selectShowId == m_selectShowId) return;
        m_previousSelectShowId = m_selectShowId;
        m_selectShowId = selectShowId;
        addOwnedSelectShowId(selectShowId);
        roomData.tryMarkDecorated(true);
        roomData.tryUnlockNextRoom();
        notifyDataChange();
        notifyCurRoomBeautyChanged();
        if (m_previousSelectShowId == INVALID_SELECT_SHOW_ID) roomData.tryUnlockFurnitureGroup(true);
    }

    public void addOwnedSelectShowId(int selectShowId)
    {
        if (!IsAvailable(selectShowId) || !m_ownedSelectShowIds.Add(selectShowId)) return;
        if (entry!.GetShowPriceNumByIndex(selectShowId - 1) > 0 && getDecoratedFurnitureEntry(selectShowId) is { } furniture)
            notifyObtainFurniture(furniture.Id);
    }

    public void addFreeSelectShowIds(bool needNotifyDataChange)
    {
        var free = availableSelectShowIds.FindAll(IsFree);
        free.ForEach(addOwnedSelectShowId);
        if (free.Count > 0 && needNotifyDataChange) notifyDataChange();
    }

    /// <summary>Costs no coins or gems. Special pieces and those for tickets are never free.</summary>
    bool IsFree(int selectShowId) =>
        entry!.GetShowPriceNumByIndex(selectShowId - 1) == 0
        && entry.GetShowPriceTypeByIndex(selectShowId - 1) is PriceType.Coins or PriceType.Gems;

    public void notifyDataChange() => roomData.notifyDataChange();
    public void notifyUnlockAFurnitureGroup(QFurnitureGroupData furnitureGroupData) =>
        roomData.notifyUnlockAFurnitureGroup(furnitureGroupData);
    public void notifyObtainFurnitureGroup() => roomData.notifyObtainFurnitureGroup(m_furnitureGroupId, isSpecial: false);
    public void notifyObtainFurniture(int furnitureId) => roomData.notifyObtainFurniture(furnitureId, isSpecial: false);
    public void notifyCurRoomBeautyChanged() => roomData.notifyCurRoomBeautyChanged(this);

    // JSON

    public JsonObject ToJson() => new()
    {
        ["furnitureGroupId"] = m_furnitureGroupId,
        ["state"] = m_state.ToString(),
        ["selectShowId"] = m_selectShowId,
        ["ownedSelectShowIds"] = new JsonArray([.. m_ownedSelectShowIds.Select(show => JsonValue.Create(show))]),
    };

    public void FromJson(JsonObject? json)
    {
        if (json == null) return;
        if (json.TryGetPropertyValue("furnitureGroupId", out var id)) m_furnitureGroupId = id.AsInt();
        m_state = ReadState(json);
        if (json.TryGetPropertyValue("selectShowId", out var selectShowId)) m_selectShowId = selectShowId.AsInt();
        if (json["ownedSelectShowIds"] is JsonArray shows)
        {
            m_ownedSelectShowIds.Clear();
            m_ownedSelectShowIds.UnionWith(shows.AsInts(message => roomData.LosePart($"ownedSelectShowIds: {message}")));
        }
        // The tables may have made a piece free since.
        if (decorated) addFreeSelectShowIds(false);
    }

    State ReadState(JsonObject json)
    {
        if (!json.TryGetPropertyValue("state", out var node)) return State.locked;
        switch (node.AsText())
        {
            case nameof(State.locked): return State.locked;
            case nameof(State.unlocked): return State.unlocked;
            case nameof(State.decorated): return State.decorated;
            default:
                roomData.LosePart($"Furniture group {m_furnitureGroupId} has an unknown state and reads as locked.");
                return State.locked;
        }
    }
}
