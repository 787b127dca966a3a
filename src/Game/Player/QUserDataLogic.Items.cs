using GameEvents;
using static FernWick.Game.QUserData;

namespace FernWick.Game;

/// <summary>What the player gains and spends. Every grant and cost of the game goes through here and names its source.</summary>
public sealed partial class QUserDataLogic
{
    const float FlightDelay = 0.1f;

    bool _pauseNewRoomNotify;
    int _newUnlockedRoomId = QRoomData.INVALID_ROOM_ID;

    void ListenForItems(QGameEventComponent events)
    {
        events.Listen<UserAddItem>(OnAddItem);
        events.Listen<UserAddItemWithAnim>(OnAddItemWithAnim);
        events.Listen<UserCheckAndCostItem>(OnCheckAndCostItem);
        events.Listen<UserAcceptIAP>(sent =>
        {
            var callback = sent.callback;
            bool isDelivered = AcceptIAP(sent.id, sent.tranId);
            callback?.Invoke(isDelivered);
        });
        events.Listen<UserResNotify>(sent => NotifyBalance(sent.type));
        events.Listen<FinishM3Level>(sent => OnLevelFinished(sent.level));
        events.Listen<ChangeUserLevel>(sent => ChangeLevel(sent.delta));
        events.Listen<UserPauseNewRoomNotify>(sent => PauseNewRoomNotices(sent.isPause));
        events.Listen<UserSyncCurAvatar>(sent => QGameNetwork.Instance.SendMessage(new Msg.SetAvatarReq { Id = sent.id }));

        var record = Player;
        record.NewRoomUnlockedEvent += OnNewRoomUnlocked;
        record.UnlockAFurnitureGroupEvent += group =>
        {
            record.GivePlacesOfPresents();
            events.Send(FurnitureGroupUnlocked.Create(group));
        };
        record.NewHouseUnlockedEvent += (house, previous) => events.Send(NewHouseUnlocked.Create(house, previous));
        record.ObtainFurnitureGroupEvent += (id, isSpecial) => events.Send(ObtainFurnitureGroup.Create(id, isSpecial));
        record.ObtainFurnitureEvent += (id, isSpecial) => events.Send(ObtainFurniture.Create(id, isSpecial));
        record.RoomDecoratedMarkEvent += room => events.Send(RoomDecoratedMark.Create(room));
    }

    // ---- Grants

    /// <summary>
    /// Completes an item that is named by its id alone or by its kind alone, and gives the parameter of its kind: the id of
    /// the booster or piece of furniture.
    /// </summary>
    public static string ResolveItemInfo(ref ItemType type, ref int itemId)
    {
        var named = type == ItemType.INVALID ? QTableManager.Instance.GetItemByID(itemId) : null;
        if (named != null) type = QUserDataUtils.GetSubType(named);
        if (itemId != 0) return named?.TypeParam ?? "";

        itemId = QGameTableTools.GetItemIdOfType(type);
        if (QTableManager.Instance.GetItemByID(itemId) is not { } item) return "";
        type = QUserDataUtils.GetSubType(item);
        return item.TypeParam;
    }

    /// <summary>Adds to the record. With <paramref name="delayed"/> gems wait until their flight has ended.</summary>
    public void ApplyAddResource(ItemType type, int count, string typeParam, string slot, bool delayed)
    {
        if (count == 0) return;
        using var together = Player.ChangeTogether();
        switch (type)
        {
            case ItemType.COIN:
                Player.ModifyCoins(count);
                break;
            case ItemType.GEM:
                Send(QGB_SendClaimGemBi.Create(Player.GetGems(), count, slot));
                if (delayed) Player.ModifyGemsDelay(count);
                else Player.ModifyGems(count);
                break;
            case ItemType.ENERGY:
                Player.energyData.IncreaseEnergy(count, fromCd: false);
                break;
            case ItemType.UNLIMITED_ENERGY:
                Player.energyData.IncreaseUnlimitedTimeStamp(count);
                break;
            case ItemType.TICKET:
                Send(QGB_SendClaimTicketBi.Create(Player.GetTickets(), count, slot));
                Player.ModifyTickets(count);
                Player.challengeData.ModifyTicketsInChallenge(count);
                break;
            case ItemType.BOOSTER when QTableManager.Instance.GetBoosterByID(typeParam) is { } booster:
                Player.m3UserData.AddBoosterCount(booster.Id, count);
                break;
            case ItemType.FURNITURE or ItemType.FURNITURE_GROUP when count < 0:
                break; // what a player has been given stays
            case ItemType.FURNITURE when int.TryParse(typeParam, out int id)
                && QTableManager.Instance.GetFurnitureByID(id) is { } furniture:
                Player.ownedHouses.obtainFurniture(furniture);
                Player.GivePlacesOfPresents();
                break;
            case ItemType.FURNITURE_GROUP when int.TryParse(typeParam, out int id)
                && QTableManager.Instance.GetFurnitureGroupByID(id) is { } group:
                Player.ownedHouses.obtainFurnitureGroup(group);
                break;
            case ItemType.BOOSTER or ItemType.FURNITURE or ItemType.FURNITURE_GROUP:
                Log.Error($"The tables have no {type} '{typeParam}' to give to the player ({slot}).");
                break;
        }
    }

    void OnAddItem(UserAddItem sent)
    {
        string typeParam = ResolveItemInfo(ref sent.itemType, ref sent.itemId);
        ApplyAddResource(sent.itemType, sent.count, typeParam, sent.slot, sent.delayed);
    }

    void OnAddItemWithAnim(UserAddItemWithAnim sent)
    {
        string typeParam = ResolveItemInfo(ref sent.itemType, ref sent.itemId);
        var (type, itemId, count, startPos) = (sent.itemType, sent.itemId, sent.count, sent.startPos);
        if (count != 0)
        {
            Send(UserResSyncPause.Create(type));
            ApplyAddResource(type, count, typeParam, sent.slot, delayed: false);
        }
        Delay(FlightDelay, () => Send(FlyUserResourceAnim.Create(itemId, startPos, count, () => OnFlightEnded(type))));
    }

    void OnFlightEnded(ItemType type)
    {
        Player.MergeGemsFromDelay();
        Send(type == ItemType.ENERGY
            ? UserResSyncAnim.Create<LableUpdateAnimNone>(type, true)
            : UserResSyncAnim.Create<LabelUpdateAnimCommon>(type, true));
    }

    void NotifyBalance(ItemType type)
    {
        var events = GetEventComp();
        switch (type)
        {
            case ItemType.COIN: events.NotifyProperty<UserDataProps.Coin>(); break;
            case ItemType.GEM: events.NotifyProperty<UserDataProps.Gem>(); break;
            case ItemType.ENERGY: events.NotifyProperty<UserDataProps.Energy>(); break;
            case ItemType.BEAUTY: events.NotifyProperty<UserDataProps.Beauty>(); break;
            case ItemType.TICKET: events.NotifyProperty<UserDataProps.Ticket>(); break;
        }
    }

    // ---- Costs

    /// <summary>
    /// Takes a price, if the player has it, and answers. What the caller grants in its callback is saved together with the price: the
    /// player never pays for nothing, nor gets it for nothing.
    /// </summary>
    void OnCheckAndCostItem(UserCheckAndCostItem sent)
    {
        var (type, subType, count, slot, callback) = (sent.itemType, sent.subType ?? "", sent.count, sent.slot, sent.callback);
        long? balance = type switch
        {
            ItemType.COIN => Player.GetCoins(),
            ItemType.GEM => Player.GetGems(),
            ItemType.TICKET => Player.GetTickets(),
            ItemType.BOOSTER => Player.m3UserData.GetBoosterCount(subType),
            _ => null,
        };
        if (balance == null || count < 0)
        {
            Log.Error($"Nobody can pay with {count} {type} ({slot}).");
            callback(false);
            return;
        }
        if (balance < count)
        {
            ShowItemShop(type);
            callback(false);
            return;
        }

        using var together = Player.ChangeTogether();
        switch (type)
        {
            case ItemType.COIN:
                Player.ModifyCoins(-count);
                Send(QGB_SendConsumeCoinBi.Create(Player.GetCoins(), count, slot));
                break;
            case ItemType.GEM:
                Player.ModifyGems(-count);
                Send(QGB_SendConsumeGemBi.Create(balance.Value, count, slot));
                break;
            case ItemType.TICKET:
                Player.ModifyTickets(-count);
                Send(QGB_SendConsumeTicketBi.Create(balance.Value, count, slot));
                break;
            case ItemType.BOOSTER:
                Player.m3UserData.CostBooster(subType, count);
                break;
        }
        callback(true);
    }

    // ---- Level

    void OnLevelFinished(int level)
    {
        if (QTableManager.Instance.GetM3Level().entries is not [.., var last]) return;
        using var together = Player.ChangeTogether();
        if (Player.GetFinishedLevel() < level) Player.SetFinishedLevel(level);
        int next = Math.Min(level + 1, last.Id);
        if (Player.GetLevel() < next) Player.SetLevel(next);
    }

    void ChangeLevel(int delta)
    {
        var levels = QTableManager.Instance.GetM3Level().entries;
        if (levels.Count == 0) return;
        int target = (int)Math.Clamp((long)Player.GetLevel() + delta, levels.Min(level => level.Id), levels.Max(level => level.Id));
        using var together = Player.ChangeTogether();
        Player.ModifyLevel(target - Player.GetLevel());
        Player.SetFinishedLevel(Player.GetLevel() - 1);
    }

    // ---- New rooms

    void OnNewRoomUnlocked(QRoomData room, QRoomData? previous)
    {
        if (Player.IsInLoading()) return;
        if (_pauseNewRoomNotify) _newUnlockedRoomId = room.id;
        else Send(NewRoomUnlocked.Create(room, previous));
    }

    /// <summary>Holds back the notice of a new room while something else is shown, and sends the last one afterwards.</summary>
    void PauseNewRoomNotices(bool isPause)
    {
        _pauseNewRoomNotify = isPause;
        int roomId = _newUnlockedRoomId;
        if (isPause || roomId == QRoomData.INVALID_ROOM_ID) return;
        _newUnlockedRoomId = QRoomData.INVALID_ROOM_ID;
        var row = QTableManager.Instance.GetRoomByID(roomId);
        if (Player.ownedHouses.getUnlockedRoom(row) is { } room)
            Send(NewRoomUnlocked.Create(room, Player.ownedHouses.getPreviousRoomData(row)));
    }
}
