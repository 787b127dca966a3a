/*
 * Numbers the waiting downloads, the lowest going first. Each call to SetPriorityToTop takes the
 * next lower step from a counter that all kinds share, so the code raises the least urgent bundle
 * first and the most urgent last. The event handlers call UpdateInfoSort once after a batch of new
 * numbers. SetResourceInitPriority sets up the starting order; later events raise a room, a
 * furniture group or a language.
 */
using GameEvents;

namespace FernWick.Game;

// The order of the downloads. Within one kind of bundle, the one that was asked for last comes first.
public sealed partial class QResourceLogic
{
    /// <summary>The lower comes first.</summary>
    public enum PriorityBase { ROOM = 100000, LOCALIZE = 200000, EVENT = 300000, OTHER = 400000 }

    static readonly QAssetBundleName ChallengeMap = new(QChallengeHelper.BUNDLE_NAME);

    int _curPriorityStep;

    void RegisterPriorityEvents()
    {
        Listen<ResourceInitPriority>(_ => SetResourceInitPriority());
        Listen<ResourcePrintUpdatePriority>(_ => PrintPriorities());
        Listen<ResourceSetRoomBundlesToTop>(e =>
        {
            SetRoomPriorityToTop(e.roomId);
            Bundles.UpdateInfoSort();
        });
        Listen<ResourceSetFurnitureGroupBundlesToTop>(e =>
        {
            SetFurnitureGroupPriorityToTop(e.furGroupId);
            Bundles.UpdateInfoSort();
        });
    }

    void OnLanguageChanged(string code)
    {
        SetPriorityToTop(PriorityBase.LOCALIZE, QLocalizationManager.BundleOf(code));
        Bundles.UpdateInfoSort();
    }

    static void PrintPriorities()
    {
        foreach (QUpdateInfo info in Bundles.ResourceUpdater?.UpdateWaitingInfo ?? [])
            Log.Info($"QResourceManager bundleName:{info.AssetBundleName} Priority:{info.Priority}");
    }

    public void SetResourceInitPriority()
    {
        Log.Info("QResourceManager SetResourceInitPriority");
        InitBundlePriority();
        Bundles.UpdateInfoSort();
        // Sent after the sort, so that PrintPriorities logs the new order.
        Send(ResourcePrintUpdatePriority.Create());
    }

    public void InitBundlePriority()
    {
        // Rooms must be numbered before events: an open challenge lifts its map, then the current
        // room, above the numbers given here.
        InitRoomPriority();
        InitLocalizationPriority();
        InitEventPriority();
        InitMiscPriority();
    }

    /// <summary>The current room first, then the player's other rooms from the newest on, then those to come from the next on.</summary>
    public void InitRoomPriority()
    {
        int current = GetCurrentRoomId();
        // With rooms 1 to 5 in order, 1 to 3 owned and 2 current, the calls go 5, 4, 1, 3, 2, so
        // the downloads go 2, 3, 1, 4, 5.
        ILookup<bool, QTableRoom.Entry> byOwned = Tables.GetRoom().entries.Where(room => room.Id != current).OrderBy(room => room.Order)
            .ToLookup(Player.ownedHouses.isRoomUnlocked);
        foreach (QTableRoom.Entry room in byOwned[false].Reverse().Concat(byOwned[true])) SetRoomPriorityToTop(room.Id);
        SetRoomPriorityToTop(current);
    }

    public void InitLocalizationPriority()
    {
        // The language in use is raised here with the rest and once more below, which puts it
        // first.
        foreach (QAssetBundleName bundle in QLocalizationManager.AllBundles) SetPriorityToTop(PriorityBase.LOCALIZE, bundle);
        QLocalizationManager texts = QLocalizationManager.Instance;
        string language = texts.IsInited ? texts.CurrentLang : QGameSettings.GetSavedLanguage();
        SetPriorityToTop(PriorityBase.LOCALIZE, QLocalizationManager.BundleOf(language));
    }

    /// <summary>While a weekly challenge is open, only the current room comes before its map.</summary>
    public void InitEventPriority()
    {
        bool isAvailable = false;
        // The listener only reads the present value and is removed again; without an answer the
        // challenge counts as closed.
        GetEventComp().RemoveListener(Listen<ChallengeProps.Avaiable>(now => isAvailable = now.avaible)); // a property answers at once
        bool isOpen = isAvailable && Player.challengeData.state == QUserChallengeData.State.OPEN;
        SetPriorityToTop(isOpen ? PriorityBase.ROOM : PriorityBase.EVENT, ChallengeMap);
        if (isOpen) SetRoomPriorityToTop(GetCurrentRoomId());
    }

    public void InitMiscPriority() => SetPriorityToTop(PriorityBase.OTHER, new QAssetBundleName(QAssetBundleDesc.Music));

    /// <summary>The house, then the room, then its furniture.</summary>
    public void SetRoomPriorityToTop(int roomId)
    {
        Log.Info($"room priority to top: {roomId}");
        List<string> assets = GetRoomRelatedAssetNames(roomId, sort: true, onlyShow: false);
        // Backwards, because the last one raised comes first: for a room, a sofa and a lamp the
        // order stays so, and the house, raised after them, precedes all three.
        for (int i = assets.Count - 1; i >= 0; i--) SetPriorityToTop(PriorityBase.ROOM, assets[i]);
        if (HouseBundleOf(roomId) is { } house) SetPriorityToTop(PriorityBase.ROOM, new QAssetBundleName(house));
    }

    public void SetFurnitureGroupPriorityToTop(int furGroupId)
    {
        if (Tables.GetFurnitureGroupByID(furGroupId) is not { } group) return;
        List<string> assets = [];
        // The default piece is appended so that it is raised last and comes first: choices 11 and
        // 12 with default 10 load as 10, 12, 11.
        foreach (int furniture in group._SelectShow.Append(group.DefaultShow)) AddFurnitureBundleAssetName(furniture, assets);
        foreach (string asset in assets) SetPriorityToTop(PriorityBase.ROOM, asset);
    }

    public void SetPriorityToTop(PriorityBase basePri, QAssetBundleName bundle) => Bundles.SetUpdateInfoPriority(bundle, Next(basePri));
    public void SetPriorityToTop(PriorityBase basePri, string assetName) => Bundles.SetUpdateInfoPriority(assetName, Next(basePri));

    /// <summary>
    /// From a step of 0, a ROOM call gives 99999 and a LOCALIZE call after it 199998. The bases lie
    /// 100000 apart, which keeps the kinds in order for that many steps.
    /// </summary>
    int Next(PriorityBase basePri) => (int)basePri + --_curPriorityStep;
}
