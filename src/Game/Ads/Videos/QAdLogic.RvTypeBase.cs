using System.Globalization;
using GameEvents;

namespace FernWick.Game;

public sealed partial class QAdLogic
{
    /// <summary>One use of rewarded videos: how it is offered and paid, and how often it was watched since local midnight.</summary>
    abstract class RvTypeBase
    {
        const string FORMAT_DATE = "qal.rv.type.date.{0}", FORMAT_COUNT = "qal.rv.type.count.{0}";

        /// <summary>The source name under which gems and energy from a video are booked.</summary>
        protected const string RewardSlot = "gem_reward_video";

        string _date = "";
        int _count;

        public abstract RvType rvType { get; }

        protected QTableAdsVideo.Entry? entry => QTableManager.Instance.GetAdsVideoByID(RV_TYPE_TO_ENTRY_ID[rvType]);
        protected int CountOfToday => _date == currentDate ? _count : 0;

        static string currentDate => Now.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
        static Preferences Stored => World.Current.Get<Preferences>();
        string _keyDate => string.Format(CultureInfo.InvariantCulture, FORMAT_DATE, rvType);
        string _keyCount => string.Format(CultureInfo.InvariantCulture, FORMAT_COUNT, rvType);

        public void Load()
        {
            _date = Stored.GetText(_keyDate);
            _count = Stored.GetInt(_keyCount);
        }

        void Save()
        {
            Stored.Set(_keyDate, _date);
            Stored.Set(_keyCount, _count);
        }

        protected void IncreaseCount()
        {
            _count = CountOfToday + 1;
            _date = currentDate;
            Save();
            Send(QGA_TryInformRvAvailability.Create());
        }

        /// <summary>Today's last video has been watched.</summary>
        public virtual bool IsUsedUp => GetRemainingCount() == 0;

        /// <summary>How many views are left today. Negative without a table row, which nobody takes for "none left".</summary>
        protected int GetRemainingCount() => entry switch
        {
            null => -1,
            { MaxTimes: 0 } => int.MaxValue,
            { MaxTimes: var most } => Math.Max(most - CountOfToday, 0),
        };

        protected virtual int GetRewardNumber() => entry?._RewardParam[0] ?? 0;
        protected virtual string? GetUiIcon() => entry?._UiIcon[0];

        /// <summary>Before the video: the offer, which asks for the show when the player accepts.</summary>
        public virtual void HandlePreShowRv(object? extra) => QUIManager.Instance.PushDialog(Dialogs.Main_Video_Dailog)
            ?.init(rvType, GetUiIcon(), GetRewardNumber(), GetRemainingCount(), showCheckBox: false, extra);

        /// <summary>The video was watched, and is still on the screen: what it has earned and the view are saved now.</summary>
        public virtual void Pay(ActiveRvInfo video) { }

        /// <summary>The video was watched and has closed: shows what it has earned.</summary>
        public abstract void HandlePreReward(ActiveRvInfo video);

        /// <summary>For a type that shows its reward in a dialog: the player has left it.</summary>
        public virtual void HandleReward(ActiveRvInfo video, bool watchAgain) { }

        /// <summary>There was no video, or it was left early.</summary>
        public virtual void OnShowFailed(ActiveRvInfo video)
        {
            video.Valid = false;
            Send(QGA_TryInformRvAvailability.Create());
        }

        /// <summary>Counts the view; the video can't be rewarded again.</summary>
        protected void Settle(ActiveRvInfo video)
        {
            video.Valid = false;
            IncreaseCount();
        }

        /// <summary>Adds to the record. The counter keeps the old number until <see cref="Fly"/>.</summary>
        protected static void Grant(QUserData.ItemType type, int count)
        {
            Send(UserResSyncPause.Create(type));
            Send(UserAddItem.Create(type, count, RewardSlot));
        }

        /// <summary>Flies what was granted to its counter.</summary>
        protected static void Fly(QUserData.ItemType type) =>
            Send(UserAddItemWithAnim.Create(type, 0, RewardSlot, World.Current.Root.Size / 2));

        protected static void After(float realSeconds, Action action) =>
            KeshSDK.QTimerManager.Instance.ScheduleTimedCallback(realSeconds, () =>
            {
                // Caught here, because a timer whose callback throws would repeat it, and with it the reward.
                try { action(); }
                catch (Exception e) { Log.Exception(e); }
                return true;
            });
    }
}
