using GameEvents;
using static FernWick.Game.QCommonPromptLayer;
using static FernWick.Game.QUserData;

namespace QMatch3;

/// <summary>How a level ends: won, lost, continued or left.</summary>
public sealed partial class QEraseGameLogic
{
    /// <summary>
    /// From this level on a result asks for an interstitial: a loss by the level that was played, a win by the one that it leads to.
    /// Whether any is shown is decided by the ads' own rules, above all by "show_ad_level".
    /// </summary>
    internal const int FirstLevelToAskForAds = 14;

    const float RetryDelay = 0.05f;

    void OnGameFinish(QEraseRuntimeData run, bool success)
    {
        PauseMusic(true);
        Log.Info($"FIREBASE ->EraseGameFinish :{run.levelId} {success}");
        if (success) OnWon(run);
        else QUIManager.Instance.PushDialog(Dialogs.Game_Continue_Dialog)?.Init(run, isWatched =>
        {
            if (!isWatched || run.IsLevelEnded()) Send(EraseGameFailed.Create(run.levelId, exitManually: false));
        });
        ReportEnd(run.levelId, success);
    }

    // ---- Won

    /// <summary>A win as the record holds it since its banner came. It is shown and reported when the bonus is over.</summary>
    /// <param name="Coins">What was paid so far.</param>
    sealed record WrittenWin(QEraseRuntimeData Run, int PlayCount, int Coins, float? AbilityChange);

    WrittenWin? _win;

    /// <summary>Pays the win, once. A cheat may end a run that had no banner.</summary>
    WrittenWin WriteWin(QEraseRuntimeData run)
    {
        if (_win?.Run == run) return _win;
        // One write: a program that stops here has either all of it or nothing.
        using var together = Player.ChangeTogether();
        return _win = run.gameMode == QGameMode.CHALLENGE ? WriteStage(run) : WriteLevel(run);
    }

    /// <summary>The server's record knows nothing of a win whose banner stands while a login brings it.</summary>
    void ForgetWin(QUserVersionMap.RecordMergeResult chosen)
    {
        if (chosen == QUserVersionMap.RecordMergeResult.UseServer) _win = null;
    }

    WrittenWin WriteLevel(QEraseRuntimeData run)
    {
        int playCount = Record.GetPlayCount(run.levelId), coins = GetCoins(run);
        CountForQuest(QDailyTaskType.CombineElementsNTimes, run.combineSpecial - run.bonusTimeSpecial);
        CountForQuest(QDailyTaskType.PassNLevels, 1);
        Record.IncreaseWinCount();
        if (_isM3ClearedWhenEnter) Record.IncreaseEncores();
        float? abilityChange = UpdateUserAbility(run);
        Record.LevelFinish(run.levelId);
        if (!_isUnlimitEnergy) Player.energyData.IncreaseEnergy(Config.SuccessM3Energy, fromCd: false);
        Send(FinishM3Level.Create(run.levelId));
        Send(UserAddItem.Create(ItemType.COIN, coins, "m3_win"));
        return new(run, playCount, coins, abilityChange);
    }

    void OnWon(QEraseRuntimeData run)
    {
        QUIManager.Instance.ClearDialogsTillLevel(1);
        WrittenWin win = WriteWin(run);
        int coins = GetCoins(run);
        if (coins != win.Coins) Send(UserAddItem.Create(ItemType.COIN, coins - win.Coins, "m3_win"));
        _win = win with { Coins = coins };

        if (win.AbilityChange is { } change)
            Send(QGB_SendM3DifficultyBi.Create(run.extraMapData?.difficulty ?? 0, win.PlayCount, change, Record.GetAbility()));
        Send(QGF_EndLevel.Create(run.levelId));
        QUIManager.Instance.PushDialog(Dialogs.Game_Level_Complete_Dialog)?.Init(run, coins, win.PlayCount - 1, LeaveAfterWin);
        Print("m3(win,fail)", $"{Record.GetWinCount()},0");
        Send(QGB_SendSettleLevelBi.Create(true, run.endTime - run.startTime, coins,
            run.mode == QMapMode.TIME ? run.successTimeLeft : run.successMoveLeft, run.bonusScore,
            Player.energyData.curValue, Player.GetCoins(), run.startTime, run.UUID, run.extraMapData?.hasLevelProtect ?? false));
        Send(QGB_SendClaimCoinBi.Create(Player.GetCoins(), coins));
        ReportLevelUp(run.levelId);
    }

    static int GetCoins(QEraseRuntimeData run) =>
        run.glodMultiply * ((run.level?.RewardBasicCoin ?? 0) + run.bonusScore + run.goal.coins);

    void LeaveAfterWin() => GoHome(() => Send(PopCondition.Create(QPopDialogLogic.PopCondition.m3_pass)));

    /// <summary>Ends the run behind a covered screen and shows the home.</summary>
    void GoHome(Action onShown) => Fade(() =>
    {
        Send<EraseEndGame>();
        Send(GameToHome.Create(false, false, null, null));
    }, onShown);

    /// <summary>The screen is uncovered again, whatever happens in between.</summary>
    void Fade(Action onCovered, Action onShown) => Send(ScreenFade.Create(ScreenFadeType.M3_BG, uncover =>
    {
        try { onCovered(); }
        finally { uncover(); }
    }, onShown));

    // ---- Continued

    /// <summary>A player who buys no continue may watch a video instead. Always answers, maybe at once.</summary>
    void OnTryEndGame(QEraseRuntimeData run, Action<bool> answer)
    {
        if (run.goal.IsCoinGoal || run.ContinueTimes > 0)
        {
            answer(false);
            return;
        }
        QAdLogic.RvType video = run.mode == QMapMode.TIME ? QAdLogic.RvType.addTime : QAdLogic.RvType.addSteps;
        if (!run.canWatchRv() || !QAdLogic.OfferRv(video, (Action<bool, int>)OnOffered)) answer(false);
        ReportVideoOffer();

        void OnOffered(bool isWatched, int reward)
        {
            if (Run != run) return; // the level was left while the answer was on its way
            if (isWatched)
            {
                // Sent first, because the counter runs up from the number that it shows now.
                Send(AddMoveOrTime.Create());
                Send(EraseIncreaseMove.Create(reward, []));
                run.increaseWatchedRvTimes();
            }
            answer(isWatched);
        }
    }

    void OnContinueBought(QTableM3TimesPrice.Entry price, QMapMode mode)
    {
        var boosters = new List<string>();
        for (int i = 0; i < price._ExtraBoosterCount; i++)
            if (price.GetExtraBoosterByIndex(i) is { Length: > 0 } booster)
                boosters.AddRange(Enumerable.Repeat(booster, Math.Max(0, price.GetExtraBoosterNumByIndex(i))));

        int more = mode switch { QMapMode.MOVE => Config.M3BuyStepNum, QMapMode.TIME => Config.M3BuyTimeNum, _ => 0 };
        if (more > 0) Send(EraseIncreaseMove.Create(more, [.. boosters]));
    }

    // ---- Lost or left

    void OnGameFailed(int levelId, bool exitManually)
    {
        if (Run is not { } run || !GiveUp(run)) return;
        int now = QTimeUtils.GetLocalStableTime();
        if (!run.hasEnded) run.End(now);
        PauseMusic(true);
        int playCount = Record.GetPlayCount(levelId);
        using (Player.ChangeTogether())
        {
            CountForQuest(QDailyTaskType.CombineElementsNTimes, run.combineSpecial - run.bonusTimeSpecial);
            if (run.isInMainPage) Record.SetIntroFinished(levelId);
            if (exitManually && _isUnlimitEnergy) Record.IncreaseNoProtectFail(levelId);
            Record.ClearComboWin();
        }
        Print("m3(win,fail)", $"{Record.GetWinCount()},{playCount}");
        Send(QGB_SendSettleLevelBi.Create(false, now - run.startTime, 0, run.mode == QMapMode.TIME ? (int)run.timeLeft : run.moveLeft, 0,
            Player.energyData.curValue, Player.GetCoins(), run.startTime, run.UUID, run.extraMapData?.hasLevelProtect ?? false));

        if (exitManually) Leave(levelId);
        else OfferRetry(levelId);
    }

    /// <summary>False when the last move has won the level while the player was leaving it.</summary>
    bool GiveUp(QEraseRuntimeData run)
    {
        if (_win?.Run == run) return false;
        return run.isGivenUp = true;
    }

    void OfferRetry(int levelId)
    {
        Log.Info("try lose restart");
        Delay(RetryDelay, () =>
        {
            QUIManager.Instance.PushDialog(Dialogs.Game_Lose_Restart_Dialog)?.Init(QGameMode.NORMAL, levelId, 0);
            ShowAdAfterFailure(levelId);
        });
    }

    void Leave(int levelId)
    {
        Log.Info("exitManually");
        GoHome(() =>
        {
            Send(PopCondition.Create(QPopDialogLogic.PopCondition.m3_fail));
            ShowAdAfterFailure(levelId);
        });
    }

    void ShowAdAfterFailure(int levelId)
    {
        if (levelId >= FirstLevelToAskForAds) ShowAd("level_failed");
    }

    void ShowAd(string slot) => Send(QGA_ShowInterstitial.Create(slot, null));

    // ---- Boosters

    void OnBoosterUsed(bool success, string id)
    {
        if (!success) return;
        QEraseRuntimeData? run = Run;
        bool isChallenge = run?.gameMode == QGameMode.CHALLENGE;
        using (Player.ChangeTogether())
        {
            if (id.StartsWith("pre_", StringComparison.Ordinal)) CountForQuest(QDailyTaskType.UsePreBoosterNTimes, 1);
            else if (id.StartsWith("in_", StringComparison.Ordinal)) CountForQuest(QDailyTaskType.UseInGameBoosterNTimes, 1);
            Record.CostBooster(id, 1);
        }
        int left = Record.GetBoosterCount(id);
        Send(QGB_SendBoosterUseBi.Create(isChallenge ? "weekly_challenge" : "level",
            (isChallenge ? run?.stageId : run?.levelId) ?? 0, run?.UUID ?? "", id, left + 1, left));
    }

    // ---- The last level

    /// <summary>Congratulates once, when the last of all levels has been won.</summary>
    void OnTryPopDialog(TryPopDialog asked)
    {
        if (asked.eventType != QPopDialogLogic.PopEvent.m3_clear || _isM3ClearedWhenEnter || !IsAllCleared()) return;
        Action<QGameDialogBase?> answer = asked.trigger;
        QCommonMessageDialog dialog = QCommonMessageDialog.Show(isTwoButton: false, showClose: true, null);
        QLocalizeLabel.SetText(dialog.titleLabel, "TID_UI_CONGRATULATIONS");
        QLocalizeLabel.SetText(dialog.messageLabel, "TID_CODE_LEVEL_COMPLETE");
        QLocalizeLabel.SetText(dialog.buttonOneLabel, "TID_UI_OK");
        dialog.Celebrate();
        answer(dialog);
    }
}
