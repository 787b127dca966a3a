using GameEvents;
using KeshSDK.Ad;

namespace FernWick.Game;

/// <summary>
/// The life cycle of a rewarded video: offered, shown, paid in the moment in which it is earned, and closed. Only what shows the reward
/// waits for the closing.
/// </summary>
public sealed partial class QAdLogic
{
    /// <summary>What a rewarded video is watched for.</summary>
    public enum RvType { levelChest, gem, energy, addSteps, addTime, challengeChest }

    /// <summary>The mediation's name for the place of each video.</summary>
    static readonly Dictionary<RvType, string> RV_TYPE_TO_SLOT = new()
    {
        [RvType.levelChest] = "level_chest_reward_video",
        [RvType.challengeChest] = "challenge_chest_reward_video",
        [RvType.gem] = "gem_reward_video",
        [RvType.energy] = "energy_reward_video",
        [RvType.addSteps] = "add_step_reward_video",
        [RvType.addTime] = "add_time_reward_video",
    };

    /// <summary>Rows of the table ads_video. Moves and time share a row, but each counts its own views.</summary>
    static readonly Dictionary<RvType, string> RV_TYPE_TO_ENTRY_ID = new()
    {
        [RvType.levelChest] = "level_chest",
        [RvType.challengeChest] = "challenge_chest",
        [RvType.gem] = "gem",
        [RvType.energy] = "energy",
        [RvType.addSteps] = "add_steps_time",
        [RvType.addTime] = "add_steps_time",
    };

    /// <summary>One video, from its request until it has been rewarded or refused.</summary>
    sealed class ActiveRvInfo(RvTypeBase type, object? extra)
    {
        public RvTypeBase Type => type;
        public object? Extra => extra;
        public bool Rewarded { get; set; }
        public bool Closed { get; set; }

        /// <summary>True until the requester has been answered.</summary>
        public bool Valid { get; set; } = true;

        /// <summary>A value from the request's extra data, if that is a dictionary; the default when it has none of that type.</summary>
        public T? Get<T>(QGA_ShowRv.Key key) =>
            extra is Dictionary<QGA_ShowRv.Key, object?> map && map.GetValueOrDefault(key) is T value ? value : default;

        public override string ToString() => $"type = {type.rvType}, closed = {Closed}, valid = {Valid}, rewarded = {Rewarded}";
    }

    readonly Dictionary<RvType, RvTypeBase> RV_TYPE = new RvTypeBase[]
    {
        new RvTypeLevelChest(), new RvTypeChallengeChest(), new RvTypeGem(), new RvTypeEnergy(), new RvTypeAddSteps(), new RvTypeAddTime(),
    }.ToDictionary(type => type.rvType);

    /// <summary>The last video whose show started.</summary>
    ActiveRvInfo? _activeRvInfo;

    public static string? GetEntryIdFromRvType(RvType rvType) => RV_TYPE_TO_ENTRY_ID.GetValueOrDefault(rvType);

    /// <summary>Offers a video of that type if one can be had, and tells whether it did.</summary>
    /// <param name="extra">For moves and time: an Action of (granted, amount), which is called once if the offer was made.</param>
    public static bool OfferRv(RvType rvType, object? extra = null)
    {
        bool isAvailable = Ask<bool>(answer => QGA_CheckRvAvailability.Create(rvType, answer));
        Log.Info($"TryWatchVide :{isAvailable}");
        if (!isAvailable || !AdNetworks.Current.AreReachable) return false;
        Send(QGA_TryShowRv.Create(rvType, extra));
        return true;
    }

    void InitializeRvTypes()
    {
        foreach (RvTypeBase type in RV_TYPE.Values) type.Load();
    }

    // Doesn't ask whether a network has a video loaded: one may still load before the show.

    void CheckRvAvailability(RvType rvType, Action<bool>? handleAvailability)
    {
        if (RV_TYPE.ContainsKey(rvType)) handleAvailability?.Invoke(AdNetworks.Current.Exist);
    }

    void InformRvAvailability() =>
        Send(QGA_InformRvAvailability.Create(RV_TYPE.Keys.ToDictionary(type => type, _ => AdNetworks.Current.Exist)));

    void TryShowRv(RvType rvType, object? extra)
    {
        Log.Info($"try show Rv{rvType}");
        RV_TYPE.GetValueOrDefault(rvType)?.HandlePreShowRv(extra);
    }

    /// <summary>A request that is refused leaves the video on the screen, and its reward, alone.</summary>
    void ShowRv(RvType rvType, object? extra)
    {
        if (!RV_TYPE.TryGetValue(rvType, out RvTypeBase? type)) return;
        var video = new ActiveRvInfo(type, extra);
        if (type.IsUsedUp) // by other videos, while this one's offer was open
        {
            Prompt("TID_CODE_NO_VIDEO");
            OnShowRvFailed(video);
            return;
        }
        bool isBusy = _activeRvInfo is { Closed: false };
        if (isBusy || !QAd.Instance.ShowRVAd(RV_TYPE_TO_SLOT[rvType], GetShowRvBiInfo(video)))
        {
            OnShowRvFailed(video);
            return;
        }
        _activeRvInfo = video;
        _rvMusicController.start();
    }

    static ReportParameters GetShowRvBiInfo(ActiveRvInfo video)
    {
        ReportParameters info = QBiLogic.basicAdBiInfo;
        if (video.Get<bool?>(QGA_ShowRv.Key.fromClickIcon) is { } fromClick) info["reason"] = fromClick ? "common" : "shop";
        if (video.Get<bool?>(QGA_ShowRv.Key.watchAgain) is { } watchAgain) info["watchAgain"] = $"{watchAgain}";
        return info;
    }

    void OnRvRewarded()
    {
        Log.Info($"Ad >> OnRvRewarded: {_activeRvInfo}");
        if (_activeRvInfo is not { Closed: false, Rewarded: false } video) return;
        video.Rewarded = true;
        video.Type.Pay(video);
    }

    void OnRvClosed()
    {
        Log.Info($"Ad >> OnRvClosed: {_activeRvInfo}");
        _rvMusicController.end();
        if (_activeRvInfo is not { Closed: false } video) return;
        video.Closed = true;
        InformRvAvailability();
        if (video.Rewarded) video.Type.HandlePreReward(video);
        else OnShowRvFailed(video);
    }

    static void OnShowRvFailed(ActiveRvInfo video)
    {
        Log.Info($"Ad >> OnShowRvFailed: {video}");
        video.Type.OnShowFailed(video);
    }

    /// <summary>Only a video that was watched can be claimed.</summary>
    void ClaimRvReward(bool watchAgain)
    {
        if (_activeRvInfo is { Valid: true, Closed: true, Rewarded: true } video) video.Type.HandleReward(video, watchAgain);
    }
}
