using QMatch3;

namespace FernWick.Game;

/// <summary>The dialog before a level, with its goals and boosters.</summary>
public sealed class QM3PregameDialog : QM3StartBaseDialog
{
    const float SecondsBetweenPlays = 3;

    public Node targetParent = null!, gold = null!, timed = null!;
    public Label goldTitle = null!, timedText = null!;
    double lastClickTime;

    public override void Init(QGameMode mode, int id, int index)
    {
        base.Init(mode, id, index);
        gold.SetActive(_isCoinLevel);
        targetParent.SetActive(!_isCoinLevel);
        if (_isCoinLevel) QLocalizeLabel.SetText(goldTitle, "TID_CODE_LEVEL", _levelId);
        int seconds = _eraseMapDatas.Where(page => page.mode == QMapMode.TIME).Sum(page => page.limit);
        timed.SetActive(seconds > 0);
        if (seconds > 0) QLocalizeLabel.SetText(timedText, "TID_UI_TIMED_LEVEL", seconds);
    }

    public override void InitForDailyTask(int dailyTaskId)
    {
        if (_mode != QGameMode.NORMAL) return;
        QEraseGameLogic.UnlockBoosters();
        Init(QGameMode.NORMAL, Player.GetLevel(), 0);
    }

    public void Play()
    {
        double now = World.Time.Total;
        if (now - lastClickTime <= SecondsBetweenPlays) return;
        lastClickTime = now;
        if (_mode == QGameMode.CHALLENGE || !HasTooLittleEnergy) BeginBehindWallpaper(Begin);
        else Begin();
    }

    void Begin()
    {
        Send(_mode == QGameMode.CHALLENGE
            ? GameEvents.ErasePlayChallenge.Create(_stageId, _stageLevelindex, _eraseMapDatas, GetUsedBoosters())
            : GameEvents.ErasePlayLevel.Create(_levelId, _eraseMapDatas, GetUsedBoosters()));
        OnClose();
    }
}
