using GameEvents;

namespace QMatch3;

// How a page ends: with the next one, with the bonus, or with the level's result.
public sealed partial class QEraseMapController
{
    const float BonusCalmSeconds = 2, BonusHaste = 0.3f, BonusFastest = 4;
    const float BoardFadeSeconds = 0.3f;

    float _bonusSeconds;
    bool _isWon, _isWinTold;

    static QUIManager Ui => QUIManager.Instance;
    static GameTime Time => World.Current.Time;

    public void EraseEnd(EraseEndType type)
    {
        if (_eraseRuntime.isGivenUp) return;
        // In a coin level the player may buy more time or moves, once, if any move is left to make. The editor sells nothing.
        if (!isEditor && _state != State.BONUS_TIME && _eraseRuntime.goal.IsCoinGoal && eraseMap.HasPossibleMove()
            && Ui.PushDialog(Dialogs.Game_Gold_Level_Add_Time_Dialog) is { } offer)
        {
            offer.Init(_eraseRuntime, continuePlay =>
            {
                // A late login may have called the player home meanwhile.
                if (!continuePlay && QEraseManager.Instance.eraseController == this) DealEndGame(type);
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
            FinishGame(false);
        }
        else ShowBanner(Dialogs.Game_Weekly_Success_Dialog, () => FinishGame(true));
    }

    void ShowLevelSuccess(Action shown) => ShowBanner(Dialogs.Game_Success_Dialog, shown)?.Init(this);

    /// <summary>What the player sees as won is in the record already, however the program ends from now on.</summary>
    T? ShowBanner<T>(DialogId<T> banner, Action shown) where T : QGameDialogBase
    {
        _isWon = true;
        Send(EraseRunWon.Create(_eraseRuntime));
        Ui.ClearDialogsTillLevel(1);
        T? dialog = Ui.PushDialog(banner, shown);
        if (dialog is null) shown();
        return dialog;
    }

    void FinishGame(bool success)
    {
        switch (Ui.GetTop())
        {
            case QM3GameSuccessDialog banner: banner.Finish(Tell); break;
            case QM3WeeklySuccessDialog banner: banner.Finish(Tell); break;
            default: Tell(); break;
        }

        void Tell() => TellResult(success);
    }

    void TellResult(bool success)
    {
        _isWinTold = success;
        if (_eraseRuntime.gameMode == QGameMode.CHALLENGE) Send(EraseChallengeFinish.Create(_eraseRuntime, success));
        else Send(EraseGameFinish.Create(_eraseRuntime, success));
    }

    /// <summary>
    /// Before the level ends from outside, by a closed window or a record from the server: after the winning move that doesn't cost the
    /// victory, even if its banner hasn't come yet. The bonus is paid as if it had been skipped.
    /// </summary>
    public void TellWin()
    {
        if (isEditor || !(_isWon || IsDecided) || _isWinTold || _eraseRuntime.challengeRestart || _eraseRuntime.isGivenUp) return;
        if (_state == State.BONUS_TIME && !_eraseRuntime.goal.IsCoinGoal && Ui.FindDialog(Dialogs.Game_Success_Dialog) is { } dialog)
            dialog.OnSkipBonus();
        if (_state != State.ENDED) _eraseRuntime.End(QTimeUtils.GetLocalStableTime());
        TellResult(true);
    }

    /// <summary>Nothing can spoil the victory any more. A coin level is won with its last move, whatever it has brought.</summary>
    bool IsDecided => _eraseRuntime.isInMainPage
        && (_eraseRuntime.goal.IsCoinGoal ? _eraseRuntime.IsLevelEnded() : _eraseRuntime.goal.IsTargetFinished());
}
