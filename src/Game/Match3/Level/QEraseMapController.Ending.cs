using GameEvents;

namespace QMatch3;

// How a page ends: with the next one, with the bonus, or with the level's result.
public sealed partial class QEraseMapController
{
    const float BonusCalmSeconds = 2, BonusHaste = 0.3f, BonusFastest = 4;
    const float BoardFadeSeconds = 0.3f;

    float _bonusSeconds;
    bool _isWon, _isResultTold;

    static QUIManager Ui => QUIManager.Instance;
    static GameTime Time => World.Current.Time;

    public void EraseEnd(EraseEndType type)
    {
        // In a timed coin level the player may buy more time, once.
        if (_state != State.BONUS_TIME && _eraseRuntime.goal.IsCoinGoal
            && Ui.PushDialog(Dialogs.Game_Gold_Level_Add_Time_Dialog) is { } offer)
        {
            offer.Init(_eraseRuntime, continuePlay =>
            {
                if (!continuePlay) DealEndGame(type);
            });
            return;
        }
        DealEndGame(type);
    }

    public void FadeOutBoard() => _eraseMapBoard?.currentMapGrid.Node.FadeTo(0, BoardFadeSeconds);

    public void SkipBonus() => _eraseFlow.skipBonus = true;

    /// <summary>
    /// A long bonus runs faster and faster: nobody wants to wait for the coins of an easy level. One that was skipped ends at once.
    /// </summary>
    void HurryBonus(float dt)
    {
        _bonusSeconds += dt;
        Time.Scale = _eraseFlow.skipBonus ? BonusFastest : Math.Clamp(1 + (_bonusSeconds - BonusCalmSeconds) * BonusHaste, 1, BonusFastest);
    }

    void DealEndGame(EraseEndType type)
    {
        if (type == EraseEndType.BONUS_TIME)
        {
            _state = State.BONUS_TIME;
            ShowLevelSuccess(() => _eraseFlow.EnterBonusMode());
            return;
        }

        bool success = type == EraseEndType.SUCCESS, hadBonus = _state == State.BONUS_TIME;
        _eraseRuntime.End(QTimeUtils.GetLocalStableTime());
        _state = State.ENDED;
        Time.Scale = 1;
        if (success && _eraseRuntime.HasNextPage())
        {
            Send(GameMatchWaitForInput.Create());
            ShowNextPage();
        }
        else if (_eraseRuntime.gameMode == QGameMode.CHALLENGE) EndChallenge(success);
        else if (hadBonus || !success)
        {
            Send(GameMatchWaitForInput.Create());
            FinishGame(success);
        }
        else ShowLevelSuccess(() => FinishGame(true));
    }

    void ShowNextPage()
    {
        if (Ui.PushDialog(Dialogs.Game_image_Next_Page_Dialog) is { } card) card.ClosedEvent += NextPage;
        else NextPage();
    }

    void EndChallenge(bool success)
    {
        // The restart was paid for while the last move still played: this attempt is neither won nor lost.
        if (_eraseRuntime.challengeRestart) return;
        if (!success)
        {
            Send(GameMatchWaitForInput.Create());
            FinishChallenge(false);
            return;
        }
        ShowWeeklySuccess(() => FinishChallenge(true));
    }

    static void ShowWeeklySuccess(Action shown)
    {
        Ui.ClearDialogsTillLevel(1);
        if (Ui.PushDialog(Dialogs.Game_Weekly_Success_Dialog, shown) is null) shown();
    }

    void ShowLevelSuccess(Action shown)
    {
        _isWon = true;
        Ui.ClearDialogsTillLevel(1);
        if (Ui.PushDialog(Dialogs.Game_Success_Dialog, shown) is not { } dialog) shown();
        else (dialog as QM3GameSuccessDialog)?.Init(this);
    }

    void FinishGame(bool success)
    {
        if (Ui.GetTop() is QM3GameSuccessDialog dialog) dialog.Finish(Tell);
        else Tell();

        void Tell() => TellResult(success);
    }

    void TellResult(bool success)
    {
        _isResultTold = true;
        Send(EraseGameFinish.Create(_eraseRuntime, success));
    }

    /// <summary>A window closed during the bonus doesn't cost the victory: it is paid as if the bonus had been skipped.</summary>
    public void EndAtQuit()
    {
        if (!_isWon || _isResultTold || _eraseRuntime.gameMode != QGameMode.NORMAL) return;
        if (_state == State.BONUS_TIME && !_eraseRuntime.goal.IsCoinGoal && Ui.GetTop() is QM3GameSuccessDialog dialog)
            dialog.OnSkipBonus();
        TellResult(true);
    }

    void FinishChallenge(bool success)
    {
        if (Ui.GetTop() is QM3WeeklySuccessDialog dialog) dialog.Finish(Tell);
        else Tell();

        void Tell() => Send(EraseChallengeFinish.Create(_eraseRuntime, success));
    }
}
