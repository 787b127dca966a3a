/*
 * Fills the panel's grid with cheat buttons and holds the actions behind them. SetupButtons,
 * called once from OnStarted, copies the templates: AddButton for a plain action, AddNumberButton
 * for one that reads a number from a field beside it. Some actions send an event and leave the
 * work to its listeners; others change the player's data directly and then announce the change.
 * Those that need a running level or a current room do nothing without one. Unusable input is
 * shown through ShowError in the panel itself.
 */
using System.Globalization;
using GameEvents;
using QMatch3;
using static FernWick.Game.QUserData;

namespace FernWick.Tools;

// The cheats, in the order of their buttons.
public sealed partial class QCommonDebugDialog
{
    /// <summary>What reports name as the source of a cheat's items.</summary>
    const string Reason = "tool";

    /// <summary>
    /// Both templates must be set before OnStarted runs; the parent of this one is the grid that
    /// receives all the copies.
    /// </summary>
    public Button buttonTemplate = null!;
    public TextInput iptTemplate = null!;

    Node ButtonGrid => buttonTemplate.Node.Parent!;
    static Preferences Stored => World.Current.Get<Preferences>();
    /// <summary>
    /// Null when there is no erase controller, so each user of it has to allow for that.
    /// </summary>
    static QEraseRuntimeData? RunningLevel => QEraseManager.Instance.eraseController?.eraseRuntime;

    /// <summary>
    /// The order of these calls is the order in the grid, so moving one moves its button.
    /// </summary>
    void SetupButtons()
    {
        AddButton("清除", ClearValues);
        AddButton("Test", ClearBoosters);
        AddButton("去除所有booster", ClearBoosters);
        AddButton("加能量", AddEnergy);
        AddButton("减能量", () => Player.energyData.DecreaseEnergy(1));
        AddButton("加金币", () => Give(ItemType.COIN, 100_000));
        AddButton("减金币", () => Give(ItemType.COIN, -100_000));
        AddButton("加钻石", () => Give(ItemType.GEM, 10_000));
        AddButton("减钻石", () => Give(ItemType.GEM, -10_000));
        AddButton("加Ticket", () => Give(ItemType.TICKET, 10_000));
        AddButton("减Ticket", () => Give(ItemType.TICKET, -10_000));
        AddButton("加等级", () => Send(ChangeUserLevel.Create(1, Reason)));
        AddButton("减等级", () => Send(ChangeUserLevel.Create(-1, Reason)));
        AddButton("金币钻石清0", ClearCoinsAndGems);
        AddButton("清空三消道具", ClearBoosters);
        AddButton("清空房屋数据", () => Send(ClearCurrentRoomData.Create()));
        AddNumberButton<int>("任务进度+1", "quest id", AdvanceQuest);
        // SetLevel sends a difference, because the event carries a change and not a target: 12
        // typed at level 5 sends 7. Zero and negative numbers count as level 1.
        AddNumberButton<int>("设置当前等级", "level", SetLevel);
        AddButton("体力全满道具+1", () => Player.m3UserData.AddBoosterCount("fill_energy", 1));
        AddButton("加一天normal", AddDay);
        AddButton("减1h远征体力恢复", HurryChallengeRecovery);
        AddButton("清除本地时间检查", QTimeUtils.ClearLocalTimeOffsetCache);
        AddButton("下一天", BeginDayAnew);
        AddButton("测试notify", () => QGameRuntime.Instance.GetLogic<QNotificationLogic>()?.OnPauseChanged(true));
        AddButton("屏蔽引导剧情", SkipLessonsAndStories);
        AddButton("加载所有引导", () => QGameRuntime.Instance.GetLogic<QIntroLogic>()?.ForceLoadAllIntros());
        AddButton("清除引导和剧情数据", () => Player.SwapStoryAndFTEData());
        AddButton("最后一步", () => Send(StoryJumpToLastStep.Create()));
        AddButton("清空等级宝箱", ClearLevelChest);
        AddButton("清空日常", () => ChangeQuests(quests => quests.RefreshDailyTask(firstTimeOfWeek: true)));
        AddButton("打印广告信息", () => Send(QGA_DumpAdInfo.Create()));
        AddButton("触发两次广告", ShowTwoAds);
        AddButton("Save", () => Send(DebugSaveData.Create()));
        AddButton("Load", LoadCopy);
        AddButton("一键过关", WinLevel);
        AddButton("减步数", () => RunningLevel?.CostMoveOrTime(10));
        // A negative number is taken as 0.
        AddNumberButton<long>("设置金币", "coins", coins => Player.SetCoins(Math.Max(coins, 0)));
        AddButton("完成房间", FurnishRoom);
        AddButton("装修完成", () => Send(RoomDecoratedDebug.Create()));
        AddNumberButton<int>("任务活跃度", "points", points => ChangeQuests(quests => quests.AddActivity(points)));
        AddNumberButton<int>("ABTest", "group", SetTestGroup);
        // Because LogClocks is passed as the step before, a press with an empty field writes the
        // clocks to the log and changes nothing.
        AddNumberButton<int>("localTimeOffset", "seconds", QTimeUtils.SetDebugServerLocalTimeOffset, before: LogClocks);
        AddButton("测试插屏广告", () => Send(QGA_ShowInterstitial.Create("test", null)));
        AddButton("打印UpdateInfo优先级", () => Send(ResourcePrintUpdatePriority.Create()));
    }

    // ---- making buttons

    void AddButton(string text, Action callback)
    {
        // The copy is activated explicitly, so it shows even if the template itself is kept
        // hidden.
        Node button = buttonTemplate.Node.Copy(ButtonGrid);
        button.SetActive(true);
        button.Name = button.GetBelow<Label>()!.Text = text;
        button.Get<Button>()!.Clicked += callback;
    }

    /// <summary>The field begins a row of the grid, so that its button stands beside it.</summary>
    TextInput AddInputField(string hint)
    {
        // Assumes a grid of two columns in which only active children take a place. With 17 of
        // them the gap makes 18, and the field and its button then fill a row together.
        if (ButtonGrid.Children.Count(child => child.ActiveSelf) % 2 == 1) _ = new Node("gap", ButtonGrid);
        Node field = iptTemplate.Node.Copy(ButtonGrid);
        field.SetActive(true);
        TextInput input = field.Get<TextInput>()!;
        field.Name = input.Placeholder!.Get<Label>()!.Text = hint;
        return input;
    }

    /// <param name="before">Runs at each press; with it, an empty field is no fault.</param>
    void AddNumberButton<T>(string text, string hint, Action<T> callback, Action? before = null) where T : struct, IParsable<T>
    {
        // Created before the button, since the field has to come first in the row.
        TextInput input = AddInputField(hint);
        AddButton(text, () =>
        {
            before?.Invoke();
            // Parsed at each press, not while typing. For an int, "12" runs the callback, while
            // "12a" and "3000000000" show the error and change nothing.
            if (T.TryParse(input.Text, CultureInfo.InvariantCulture, out T number)) callback(number);
            else if (before is null || input.Text.Length > 0)
                ShowError($"{text}: '{input.Text}' in the field '{hint}' is no whole number that fits.");
        });
    }

    // ---- the player's record

    void ClearValues()
    {
        // Refresh skips keys that are missing, so the polled lines do not return; an event that
        // calls SetValue can still add its line.
        _logDict.Clear();
        UpdateDict();
    }

    static void ClearBoosters() => Player.m3UserData.ClearBoosters();
    static void Give(ItemType type, int count) => Send(UserAddItemWithAnim.Create(type, count, Reason, Vector2.Zero));

    /// <summary>
    /// With full energy nothing is sent, so this cheat does not go beyond the limit.
    /// </summary>
    static void AddEnergy()
    {
        if (!Player.energyData.hasFullEnergy) Give(ItemType.ENERGY, 1);
    }

    /// <summary>
    /// Adds the negated balance, so 350 coins are changed by -350 and end at 0.
    /// </summary>
    static void ClearCoinsAndGems()
    {
        Player.ModifyCoins(-Player.GetCoins());
        Player.ModifyGems(-Player.GetGems());
    }

    /// <summary>The event keeps the level among those that exist.</summary>
    static void SetLevel(int level) => Send(ChangeUserLevel.Create(Math.Max(level, 1) - Player.GetLevel(), Reason));

    static void ClearLevelChest()
    {
        Player.currentLevelChestId = -1;
        Player.NotifyDataChange();
    }

    /// <summary>
    /// The number typed is the quest's id, not an amount; the progress added is 1 at each press.
    /// </summary>
    static void AdvanceQuest(int id)
    {
        Log.Warning($"Task {id}");
        Send(DailyTaskProgressAdded.Create(id, 1));
    }

    /// <summary>
    /// The change comes first, then the notice and the two refresh events, so that listeners find
    /// the new state. Cheats that alter daily quests should go through here, or the lists on the
    /// screen may stay as they were.
    /// </summary>
    static void ChangeQuests(Action<QDailyTaskData> change)
    {
        change(Player.dailyTaskData);
        Player.NotifyDataChange();
        Send(DailyTaskListRefreshAll.Create());
        Send(DailyTaskActivityRefreshed.Create());
    }

    /// <summary>
    /// Goes through the furniture groups that the table lists for the current room and unlocks and
    /// decorates each. Without a current house or room it does nothing.
    /// </summary>
    static void FurnishRoom()
    {
        if (Player.ownedHouses.currentHouse?.currentRoom is not { } room) return;
        foreach (QTableFurnitureGroup.Entry row in QGameTableTools.GetFurGroupsByRoomId(room.id))
        {
            // The table may list a group that the room's data lacks; it is passed over.
            if (room.getFurnitureGroup(row.Id) is not { } group) continue;
            group.unlock(needNotifyDataChange: true);
            group.decorate();
            group.decorateWith(1);
        }
        // Sent once after the loop, so the views are refreshed when all groups are done.
        Send(UpdateAllRoomUis.Create());
    }

    /// <summary>The room on the screen belongs to the record that was replaced, so the home is entered anew.</summary>
    static void LoadCopy()
    {
        Send(DebugLoadData.Create());
        // During a level the home is not entered, so loading does not pull the developer out of
        // the level.
        if (RunningLevel is null) QGameRuntime.Instance.GetLogic<QGameHomeLogic>()?.EnterHome();
    }

    /// <summary>
    /// Marks all lessons and stories as done in the player's data before the events end those that
    /// are running.
    /// </summary>
    void SkipLessonsAndStories()
    {
        Player.DebugSetAllFTEData();
        Player.DebugSetAllStoryPassed();
        Send(FteForceFinishAll.Create());
        Send(StoryForceFinishAll.Create());
        // OnShow toggles, so a press in the open panel closes it and uncovers the game.
        OnShow();
    }

    /// <summary>
    /// The group is held both in the player's data and by the running game; setting both keeps them
    /// in agreement. The panel's "ab test" line shows the latter.
    /// </summary>
    static void SetTestGroup(int group)
    {
        Player.abTestGroup = group;
        QGameRuntime.Instance.currentABTestGroup = group;
    }

    // ---- time

    static void AddDay()
    {
        // The offset is stored and grows by one at each press, so three presses move it three
        // days. It is written before the event, so that a listener reads the new value.
        Stored.Set(QTimeUtils.KEY_NORMAL_TIME_OFFSET_DAY, Stored.GetInt(QTimeUtils.KEY_NORMAL_TIME_OFFSET_DAY) + 1);
        Send(DebugNormalTimeUpdated.Create());
    }

    /// <summary>
    /// Moves no clock: it resets the time of the last refresh and the mark that the seven days'
    /// reward was shown, and has the beginner pack's preference cleared.
    /// </summary>
    static void BeginDayAnew()
    {
        Player.lastRefreshNormalTime = 0;
        Send(BeginnerPackClearPref.Create());
        Stored.Set(QSevenDaysRewardLogic.SHOWN_KEY, 0);
    }

    void HurryChallengeRecovery()
    {
        QUserChallengeData challenge = Player.challengeData;
        // A start time of 0 or less is treated as no recovery in progress, and there is nothing to
        // hurry.
        if (challenge.recoveryStartTime <= 0) return;
        // Moving the start an hour back makes the recovery look an hour further on; the notice
        // below lets views of the remaining steps follow.
        challenge.BeginRecovery(challenge.recoveryStartTime - QTimeUtils.One_Hour_Second);
        NotifyProperty<ChallengeProps.StepLeft>();
    }

    /// <summary>
    /// Writes the different clocks one after another, so that their values can be compared before
    /// an offset is set.
    /// </summary>
    static void LogClocks()
    {
        Log.Info($"localTimeOffset ServerTime:{QTimeUtils.TimeStampToLocalTime(QTimeUtils.ServerTime):yyyy-MM-dd HH:mm:ss:ff}");
        Log.Info($"localTimeOffset GetSystemUpTime:{QTimeUtils.GetSystemUpTime()}");
        Log.Info($"localTimeOffset GetLocalStableTime:{QTimeUtils.GetLocalStableDateTime():yyyy-MM-dd HH:mm:ss:ff}");
        DateTime stable = QTimeUtils.TimeStampToLocalTime(QTimeUtils.StableServerTime);
        Log.Info($"localTimeOffset StableServerTime:{stable:yyyy-MM-dd HH:mm:ss:ffff}");
    }

    // ---- levels and advertisements

    static void WinLevel()
    {
        if (RunningLevel is not { } run) return;
        // A challenge is finished by an event of its own, all other modes by the common one.
        if (run.gameMode == QGameMode.CHALLENGE) Send(EraseChallengeFinish.Create(run, true));
        else Send(EraseGameFinish.Create(run, true));
    }

    /// <summary>
    /// The second request follows at once, without waiting for the first advertisement to end.
    /// </summary>
    static void ShowTwoAds()
    {
        Send(QGA_ShowInterstitial.Create("debug", null));
        Send(QGA_ShowInterstitial.Create("debug", null));
    }
}
