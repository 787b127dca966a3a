/*
 * Decides whether a step may begin on a given trigger; ShouldExec joins all the checks, so one
 * failing condition is enough to hold the step back. WaitsFor compares the trigger's kind and
 * payload with the step's flags and param, FitsPast looks at what the player has already passed,
 * and FitsPresent at the current state of player, board and challenge. None of them changes state.
 */
using GameEvents;
using QMatch3;
using static FernWick.Game.QIntroManager;

namespace FernWick.Game;

// When a step may begin.
public partial class QIntroBase
{
    const StringComparison AnyCase = StringComparison.OrdinalIgnoreCase;

    /// <summary>
    /// Running steps read this too: when it turns false, HasAim fails and the mask is hidden, and
    /// IsStuck lets repeated taps abandon the step.
    /// </summary>
    bool IsOwnDialogOnTop => topDialogName == "" || QUIManager.Instance.GetTop()?.dialogName == topDialogName;

    /// <summary>Changes nothing, and may be asked again and again.</summary>
    public virtual bool ShouldExec(IntroTrigger trigger) => MayAct && IsOwnDialogOnTop && WaitsFor(trigger) && FitsPast() && FitsPresent();

    bool WaitsFor(IntroTrigger trigger)
    {
        string info = trigger.info ?? "";
        // A flag that is off accepts every kind. A trigger has one kind, so flags for two
        // different kinds, such as stepFinish and homeAnimDone, can't be met together.
        bool Unless(bool isAsked, Trigger kind) => !isAsked || trigger.trigger == kind;
        // The flags share one param, read differently by each. For groupFinished it is a comma
        // list without trimming: "a,b" accepts "B", but "a, b" doesn't. For beautyValueAchieved,
        // text that isn't a number keeps the step from beginning.
        return Unless(dialogPush || dialogPushBegin, Trigger.DialogPush)
            && Unless(dialogClosed || newRoomUnlockUIClosed, Trigger.DialogPopFinish)
            && Unless(bridgeTriggered, Trigger.BridgeTriggered)
            && Unless(stepFinish, Trigger.StepFinished)
            && Unless(roomDialogLoaded, Trigger.RoomLoaded)
            && Unless(gamePageEntered, Trigger.GamePageEntered)
            && Unless(photoButtonShown, Trigger.PhotoButtonShown)
            && Unless(boosterItemExpanded, Trigger.BoosterItemExpanded)
            && Unless(homeAnimDone, Trigger.HomeAnimDone)
            && Unless(furnitureUpdated, Trigger.FurnitureUpdated)
            && Unless(groupFinished, Trigger.GroupFinished)
            && Unless(mainDecorationSelectOpened, Trigger.MainDecorationSelectOpened)
            && Unless(beautyValueAchieved, Trigger.BeautyValueAchieved)
            && Unless(propAnimDone, Trigger.PropAnimDone)
            && (!(dialogPush || dialogPushBegin || dialogClosed || propAnimDone) || info == param)
            && (!(stepFinish || gamePageEntered) || info.Equals(param, AnyCase))
            && (!bridgeTriggered || info == IntroTemplateByGroup(Group))
            && (!groupFinished || param.Split(',').Contains(info, StringComparer.OrdinalIgnoreCase))
            && (!newRoomUnlockUIClosed || (trigger.info2 is QMainNewRoomDialog dialog && $"{dialog.RoomId}" == param))
            && (!beautyValueAchieved || (int.TryParse(param, out int beauty) && Player.ownedHouses.beautyValue >= beauty));
    }

    /// <summary>
    /// One passed entry of ftePassedOr is enough, whereas a single passed entry of fteNotPassed
    /// blocks the step. passedStoryOption counts only together with passedStory.
    /// </summary>
    bool FitsPast()
    {
        static bool IsPassed(string name) => Player.IsFTEPassed((int)PfbNameToType(name));
        return (conditionStepFinish == "" || Runner.IsStepFinished(conditionStepFinish))
            && (ftePassedOr.Count == 0 || ftePassedOr.Exists(IsPassed))
            && !fteNotPassed.Exists(IsPassed)
            && (passedStory == "" || Player.IsStoryPassed(passedStory))
            && (passedStory == "" || passedStoryOption < 1 || Player.GetPassedStoryOptionId(passedStory) == passedStoryOption)
            && !(IsGroupLevelFTE(Group) && Player.m3UserData.IsIntroFinished(progressLevel));
    }

    /// <summary>
    /// A progressLevel of 12 fits level 12 only, not 13. Unlike the others, inChallengeM3 has no
    /// neutral value: false demands that no challenge is being played.
    /// </summary>
    bool FitsPresent() =>
        (progressLevel == 0 || progressLevel == Player.GetLevel())
        && Player.ownedHouses.beautyValue >= beautyValue
        && inChallengeM3 == QEraseManager.Instance.isInChallengeM3
        && (challengeState == ChallengState.ANY || IsChallengeIn(challengeState))
        && (boosterOwned == "" || Player.m3UserData.GetBoosterCount(boosterOwned) > 0);

    /// <summary>
    /// CLOSE fits every state except OPEN. ANY would be treated like CLOSE here, so the caller has
    /// to sort it out first.
    /// </summary>
    static bool IsChallengeIn(ChallengState state) =>
        (state == ChallengState.OPEN) == (Player.challengeData.state == QUserChallengeData.State.OPEN);
}
