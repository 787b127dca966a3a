using GameEvents;

namespace FernWick.Game;

/// <summary>
/// Of two stories that fall due together only one is told at once. The other follows in the next calm moment, before the player leaves the
/// room that it is about.
/// </summary>
public sealed partial class QStoryLogic
{
    /// <summary>Longer than the pauses before the dialog and the lesson that a story may lead to.</summary>
    const float CalmSeconds = 2;

    bool _mayStoriesWait;
    float _secondsOfCalm;

    /// <summary>A story would begin unseen, and the reward of a video would open over it.</summary>
    internal static bool IsBehindAd => QGameRuntime.Instance.GetLogic<QAdLogic>() is { IsShowingAd: true };

    bool IsHomeCalm => !HasStoryRunning && !_isChoosingStyle && !_isChangeShowing && !QIntroManager.Instance.IsIntroRunning
        && !IsBehindAd && QMainWaitingDialog.waitingDepth == 0 && QUIManager.Instance.GetTop() is QMainDialog { IsCalm: true };

    void ListenToWhatMayWait()
    {
        Listen<QGH_FirstFurnitureSetInFurnitureGroup>(_ => _mayStoriesWait = true);
        Listen<NewRoomUnlocked>(_ => _mayStoriesWait = true);
        Listen<StoryEnd>(_ => _mayStoriesWait = true);
    }

    public override void Update(float dt)
    {
        _secondsOfCalm = _mayStoriesWait && IsHomeCalm ? _secondsOfCalm + dt : 0;
        if (_secondsOfCalm >= CalmSeconds) _mayStoriesWait = TellWaitingStory();
    }

    bool TellWaitingStory() =>
        TryIfAny(QGameTableTools.GetUntriggeredStoryForFurGroupUnlocked(Player, CurrentRoom))
        || TryIfAny(QGameTableTools.GetUntriggeredStoryForFurGroupShown(Player, CurrentRoom))
        || TryIfAny(QGameTableTools.IsFurnitureActionRecordNeeded(Player).Find(story => HasEnough(story, ReadCount(story))))
        || TryIfAny(FindStoryForBeauty())
        || TryIfAny(QGameTableTools.GetUntriggeredStoryForRoomUnlocked(Player))
        || CurrentRoom is { decorated: true } && TryIfAny(QGameTableTools.GetUntriggeredStoryForLevel(Player));
}
