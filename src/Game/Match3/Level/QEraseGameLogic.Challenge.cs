using GameEvents;
using static FernWick.Game.QUserData;

namespace QMatch3;

/// <summary>How a stage of the weekly challenge ends: its moves are taken, its tickets given.</summary>
public sealed partial class QEraseGameLogic
{
    static QUserChallengeData ChallengeRecord => Player.challengeData;

    void OnChallengeFinish(QEraseRuntimeData run, bool success)
    {
        Log.Info("EraseChallengeFinish");
        PauseMusic(true);
        if (success) OnStageWon(run);
        else QUIManager.Instance.PushDialog(Dialogs.Game_Weekly_Continue_Dialog)?.Init(run, isContinued =>
        {
            if (!isContinued) Send(EraseChallengeFailed.Create(reduceMove: true, flyStep: false));
        });
        ReportChallengeEnd(run.stageId, success);
    }

    static int TicketsOf(QEraseRuntimeData run) => QTableManager.Instance.GetM3StageWeeklyByID(run.stageId)?.RewardTicket ?? 0;

    WrittenWin WriteStage(QEraseRuntimeData run)
    {
        Send(ChallengeM3Success.Create(run.stageId));
        Send(ChallengeCostStep.Create(run.moveUsed));
        Send(UserAddItem.Create(ItemType.TICKET, TicketsOf(run), "challenge_win"));
        return new(run, PlayCount: 0, Coins: 0, AbilityChange: null);
    }

    void OnStageWon(QEraseRuntimeData run)
    {
        QUIManager.Instance.ClearDialogsTillLevel(1);
        WriteWin(run);
        QUIManager.Instance.PushDialog(Dialogs.Game_Weekly_Level_Complete_Dialog)?.Init(run, () =>
            Fade(() => BackToMap(QChallengeChangePositionReason.LEVEL_FINISH, null), () => ShowAd("challenge_level_complete")));
        ReportStage(run, "success", TicketsOf(run));
        ReportChallengeUp(run.stageId);
    }

    void OnChallengeFailed(bool reduceMove, bool flyStep)
    {
        if (Run is not { } run || !GiveUp(run)) return;
        if (!run.hasEnded) run.End(QTimeUtils.GetLocalStableTime());
        if (reduceMove) Send(ChallengeCostStep.Create(run.moveUsed));
        else MovesInStage.Settle(Player);
        PauseMusic(true);
        ReportStage(run, "fail", 0);

        int shown = Math.Max(0, ChallengeRecord.stepLeft - run.moveUsed);
        Fade(() => BackToMap(QChallengeChangePositionReason.INIT, () => { if (flyStep) ShowMoves(shown); }), () =>
        {
            if (flyStep) Send(ChallengeSyncStepWithAnim.Create(Vector2.Zero));
            Send(PopCondition.Create(QPopDialogLogic.PopCondition.m3_fail));
            ShowAd("challenge_level_failed");
        });
    }

    void BackToMap(QChallengeChangePositionReason reason, Action? onEntered)
    {
        Send<EraseEndGame>();
        Send(EnterChallenge.Create(reason, false, isEntered =>
        {
            if (isEntered) onEntered?.Invoke();
            else Send(GameToHome.Create(false, false, null, null));
        }));
    }

    /// <summary>The counter starts without the moves that fly back to it.</summary>
    static void ShowMoves(int count) =>
        QUIManager.Instance.GetTop()?.Node.GetBelow<QChallengeStepLabel>(inactiveToo: true)?.SetInitValue(count);

    void OnChallengeRestart(int stageId, int levelIndex)
    {
        if (Run is { } run) run.challengeRestart = true;
        MovesInStage.Settle(Player);
        QUIManager.Instance.PushDialog(Dialogs.Game_Weekly_Lose_Restart_Dialog)?.Init(QGameMode.CHALLENGE, stageId, levelIndex);
        ShowAd("challenge_level_failed");
    }

    void ReportStage(QEraseRuntimeData run, string result, int tickets) => Send(QGB_SendWeeklyChallenge.Create(
        result, run.endTime - run.startTime, run.startTime, run.UUID, run.stageId, run.moveUsed, ChallengeRecord.stepLeft,
        1 - ChallengeRecord.resetTimes, tickets, (int)Math.Min(Player.GetTickets(), int.MaxValue)));
}
