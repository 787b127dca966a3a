using GameEvents;
using Key = GameEvents.QGA_ShowRv.Key;

namespace FernWick.Game;

/// <summary>The six uses of rewarded videos.</summary>
public sealed partial class QAdLogic
{
    /// <summary>Takes cards of the open chest. Shown without an offer and without a daily cap.</summary>
    abstract class RvTypeChest(float delaySeconds) : RvTypeBase
    {
        public override bool IsUsedUp => false;

        public override void HandlePreShowRv(object? extra)
        {
            Send(ChestVideoRunning.Create(true));
            Send(QGA_ShowRv.Create(rvType, null));
        }

        public override void OnShowFailed(ActiveRvInfo video)
        {
            video.Valid = false;
            Send(ChestVideoRunning.Create(false));
        }

        public override void Pay(ActiveRvInfo video)
        {
            Send(DoPickAll.Create("video"));
            Settle(video);
        }

        public override void HandlePreReward(ActiveRvInfo video) => After(delaySeconds, () => Send(ChestVideoRunning.Create(false)));
    }

    sealed class RvTypeLevelChest() : RvTypeChest(delaySeconds: 0.03f)
    {
        public override RvType rvType => RvType.levelChest;
    }

    sealed class RvTypeChallengeChest() : RvTypeChest(delaySeconds: 0.5f)
    {
        public override RvType rvType => RvType.challengeChest;
    }

    /// <summary>Gems, more with each video of a day. A dialog shows them, and they fly when it is left.</summary>
    sealed class RvTypeGem : RvTypeBase
    {
        const float NextVideoSeconds = 1;

        public override RvType rvType => RvType.gem;

        /// <summary>The reward for today's number of views; after the last step that pays anything it stays at that step.</summary>
        protected override int GetRewardNumber()
        {
            if (entry?._RewardParam is not { } steps) return 0;
            return steps[Math.Clamp(CountOfToday, 0, Math.Max(Array.FindLastIndex(steps, gems => gems > 0), 0))];
        }

        public override void HandlePreShowRv(object? extra) => base.HandlePreShowRv(extra: false);

        public override void Pay(ActiveRvInfo video)
        {
            Grant(QUserData.ItemType.GEM, video.Get<int>(Key.rewardNumber));
            IncreaseCount();
        }

        public override void HandlePreReward(ActiveRvInfo video) => QUIManager.Instance.PushDialog(Dialogs.Main_Video_Reward_Dailog)
            ?.init(GetUiIcon(), video.Get<int>(Key.rewardNumber), GetRemainingCount());

        public override void HandleReward(ActiveRvInfo video, bool watchAgain)
        {
            video.Valid = false;
            Fly(QUserData.ItemType.GEM);
            if (!watchAgain) return;
            After(NextVideoSeconds, () => Send(QGA_ShowRv.Create(rvType, new Dictionary<Key, object?>
            {
                [Key.fromClickIcon] = video.Get<bool>(Key.fromClickIcon),
                [Key.watchAgain] = true,
                [Key.rewardNumber] = GetRewardNumber(),
            })));
        }
    }

    sealed class RvTypeEnergy : RvTypeBase
    {
        const float DelaySeconds = 0.1f;

        public override RvType rvType => RvType.energy;

        public override void Pay(ActiveRvInfo video)
        {
            Grant(QUserData.ItemType.ENERGY, video.Extra as int? ?? 0);
            Settle(video);
        }

        public override void HandlePreReward(ActiveRvInfo video) => After(DelaySeconds, () => Fly(QUserData.ItemType.ENERGY));
    }

    /// <summary>
    /// Lets a lost level go on, and only when it can be seen again. The level waits for the answer, so there always is one; it ends with
    /// the window, and then the view doesn't count.
    /// </summary>
    abstract class RvTypeContinue : RvTypeBase
    {
        const float DelaySeconds = 0.5f;

        public override void HandlePreReward(ActiveRvInfo video) => After(DelaySeconds, () =>
        {
            Settle(video);
            video.Get<Action<bool, int>>(Key.callback)?.Invoke(true, video.Get<int>(Key.rewardNumber));
        });

        public override void OnShowFailed(ActiveRvInfo video)
        {
            base.OnShowFailed(video);
            video.Get<Action<bool, int>>(Key.callback)?.Invoke(false, 0);
        }
    }

    sealed class RvTypeAddSteps : RvTypeContinue
    {
        public override RvType rvType => RvType.addSteps;
    }

    sealed class RvTypeAddTime : RvTypeContinue
    {
        public override RvType rvType => RvType.addTime;

        protected override int GetRewardNumber() => entry?._RewardParam[1] ?? 0;
        protected override string? GetUiIcon() => entry?._UiIcon[1];
    }
}
