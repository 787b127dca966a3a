using GameEvents;
using static FernWick.Game.QChallengeChangePositionReason;
using static FernWick.Game.QChallengeHelper;
using static FernWick.Game.QChallengeNode;

namespace FernWick.Game;

// Progress over the map: opening stages and gifts, and advancing past them.
public sealed partial class QChallengeLogic
{
    const int GiftWithRoom = 1, LastGift = 3;
    const float SecondsAfterGift = 0.5f, SecondsBeforeRoom = 2.8f;

    readonly QConsistentRandom _random = new(0);

    /// <summary>The first gift has unlocked the terrace, and the player is about to be told.</summary>
    bool _eventRoomOpened;

    /// <summary>The gift that was claimed in the chest dialog that is still open.</summary>
    int? _claimedGift;

    public bool CanExitChallenge() => !_eventRoomOpened;

    /// <summary>Which of its ten pages a stage plays: the same for every player and attempt, drawn anew after a restart.</summary>
    public int RandomM3Index(int id, int stageId, int reset)
    {
        // The first two challenges had fixed pages.
        if (reset == 0 && id is 20180921 or 20180928) return id == 20180928 ? 1 : 0;
        _random.SetSeed(unchecked(id * 1000 + stageId * 10 + reset));
        return _random.Range(0, 9);
    }

    // ---- Opening

    void TryOpenNode(QChallengeNode node)
    {
        if (_eventRoomOpened || node.position < Record.position || node.type is not (NodeType.LEVEL or NodeType.GIFT_BOX)) return;
        // No moves are charged before the start or after the end, so no stage may be played then. A gift that was reached still waits.
        if (Record.isNew) return;
        bool isAhead = node.position > Record.position;
        if (!isAhead && node.type == NodeType.GIFT_BOX) Ui.PushDialog(Dialogs.Main_Chest_Open_Dialog)?.Init(QChestType.CHALLENGE, node.id);
        else if (!IsOpen) Refuse("TID_CODE_WEEKLY_CH_TIME_OUT");
        else if (isAhead) ExplainNodeAhead(node);
        else OpenStage(node.id);
    }

    void OpenStage(int stageId)
    {
        int neededLevel = QTableManager.Instance.GetM3StageWeeklyByID(stageId)?.NeedM3MainLevel ?? 0;
        if (Player.GetLevel() < neededLevel) Refuse("TID_CODE_NEED_M3_MAIN_LEVEL", neededLevel);
        else if (HasMovesOrTell()) Send(ChallengePrepare.Create(stageId, RandomM3Index(Record.id, stageId, Record.resetTimes)));
    }

    void ExplainNodeAhead(QChallengeNode node)
    {
        if (!HasMovesOrTell()) return;
        bool isGift = node.type == NodeType.GIFT_BOX;
        QCommonMessageImageDialog.Show()
            .SetTitle(isGift ? "TID_CODE_WEEKLY_CH_CHEST_TITLE" : "TID_CODE_WEEKLY_CH_LEVEL_TITLE")
            .SetDesc(isGift
                ? QLocalizationManager.Instance.Translate("TID_CODE_WEEKLY_CH_CHEST_DESC", GetNodeList()[node.position - 1].id)
                : "TID_CODE_WEEKLY_CH_LEVEL_DESC")
            .SetButtonText("TID_UI_GO")
            .SetImage("Icon/common/pic_weekly_3", isNativeSize: false)
            .SetDoneAction(() => TryOpenNode(GetCurrentNode()));
    }

    static bool HasMovesOrTell()
    {
        if (Record.stepLeft <= 0) Refuse("TID_UI_WEEKLY_CHALLENGE_MOVES_LOSE_DESC");
        return Record.stepLeft > 0;
    }

    // ---- Moving on

    /// <summary>Whether the player stands at that node. A stage or gift that was begun in an earlier challenge doesn't count.</summary>
    static bool IsCurrent(NodeType type, int id) => !Record.isNew && GetCurrentNode() is var node && node.type == type && node.id == id;

    void MoveOn()
    {
        Record.SetPosition(Record.position + 1);
        UpdateRedMark();
    }

    void OnStageWon(int stageId)
    {
        if (!IsCurrent(NodeType.LEVEL, stageId)) return;
        MoveOn();
        Send(ChallengePositionChanged.Create(LEVEL_FINISH));
    }

    /// <summary>Called for each claimed card; only the first call finds the gift at the player's position.</summary>
    void OnGiftOpened(int giftId)
    {
        if (!IsCurrent(NodeType.GIFT_BOX, giftId)) return;
        using var together = Player.ChangeTogether();
        _claimedGift = giftId;
        if (QTableManager.Instance.GetWeeklyChallengeChestByID(giftId) is { StepNumber: > 0 } gift) Record.AddRewardedStep(gift.StepNumber);
        MoveOn();
        if (GetCurrentNode() is { type: NodeType.LEVEL } next) Send(ChallengeShowM3Button.Create(next.id));
        if (giftId != GiftWithRoom || IsEventRoomUnlocked || QGameTableTools.FindHouseForRoom(EVENT_ROOM_ID) is not { } house) return;
        _eventRoomOpened = true;
        Player.ownedHouses.addHouse(house, EVENT_ROOM_ID, needNotifyDataChange: true, isNotifyNewRoomUnlocked: true);
    }

    void OnChestDialogClosed(QChestType type, int giftId)
    {
        if (type != QChestType.CHALLENGE || _claimedGift != giftId) return;
        _claimedGift = null;
        if (_eventRoomOpened) Delay(SecondsBeforeRoom, AnnounceEventRoom);
        Delay(SecondsAfterGift, () =>
        {
            if (giftId == LastGift) Send(ShowChallengeShare.Create(showFx: true));
            Send(ChallengePositionChanged.Create(GIFT_OPEN));
        });
    }

    void AnnounceEventRoom()
    {
        _eventRoomOpened = false;
        Ui.PushDialog(Dialogs.Main_New_Room_Dialog)?.initialize(EVENT_ROOM_ID);
        NotifyProperty<ChallengeProps.RoomUnlocked>();
    }
}
