/*
 * Carries the messages around the tutorial, the dialogs that pop up by themselves and the rating
 * prompt. Tutorial progress goes through one event, IntroTrigger: its static factories all end in
 * the Create that takes the four fields, and they differ in the trigger, the group and the text
 * they fill in. The tutorial's own controls, such as pausing, highlighting and touch areas, are
 * separate events. Where a sender needs an answer, as with IsCoordValidInFTE or TryPopDialog, the
 * event carries a callback and the answer comes through it, not as a return value.
 */
using QMatch3;

namespace GameEvents;

// ---- Tutorial

/// <summary>Something happened that tutorial steps may be waiting for.</summary>
[Event]
public partial class IntroTrigger(QIntroManager.Trigger trigger, QIntroManager.Group group, string? info, object? info2)
{
    /// <summary>
    /// Leaves the group at its default value, so a listener can't learn a group from an event made
    /// here. Four arguments select the Create with all fields, so this doesn't call itself.
    /// </summary>
    public static IntroTrigger Create(QIntroManager.Trigger t, string? info = null, object? info2 = null) =>
        Create(t, default, info, info2);

    /// <summary>
    /// The one factory here that sets a group; the step's name travels in info, and info2 stays
    /// null.
    /// </summary>
    public static IntroTrigger StepFinished(string name, QIntroManager.Group gp) =>
        Create(QIntroManager.Trigger.StepFinished, gp, name, null);
    /// <summary>
    /// Makes an IntroTrigger, not the DialogPush event of QUIEvents; sending one doesn't send the
    /// other.
    /// </summary>
    public static IntroTrigger DialogPush(string name) => Create(QIntroManager.Trigger.DialogPush, name);
    public static IntroTrigger RoomLoaded() => Create(QIntroManager.Trigger.RoomLoaded);
    public static IntroTrigger MainDecorationSelectOpened() => Create(QIntroManager.Trigger.MainDecorationSelectOpened);
    public static IntroTrigger BridgeTriggered(string name) => Create(QIntroManager.Trigger.BridgeTriggered, name);
    public static IntroTrigger GamePageEntered(string pageId) => Create(QIntroManager.Trigger.GamePageEntered, pageId);
    public static IntroTrigger PhotoButtonShown() => Create(QIntroManager.Trigger.PhotoButtonShown);
    public static IntroTrigger BoosterItemExpanded() => Create(QIntroManager.Trigger.BoosterItemExpanded);
    public static IntroTrigger HomeAnimDone() => Create(QIntroManager.Trigger.HomeAnimDone);
    public static IntroTrigger FurnitureUpdated() => Create(QIntroManager.Trigger.FurnitureUpdated);
    public static IntroTrigger BeautyValueAchieved() => Create(QIntroManager.Trigger.BeautyValueAchieved);
    /// <summary>
    /// The finished group is named only by the text in info; the group field still holds its
    /// default.
    /// </summary>
    public static IntroTrigger GroupFinished(string groupName) => Create(QIntroManager.Trigger.GroupFinished, groupName);
    /// <summary>
    /// Format "D" writes the enum's number, not its name: a member with the value 3 arrives as "3".
    /// Whatever compares info must use the number as text, and renumbering ItemType changes what is
    /// matched.
    /// </summary>
    public static IntroTrigger PropAnimDone(QUserData.ItemType itemType) =>
        Create(QIntroManager.Trigger.PropAnimDone, itemType.ToString("D"));
}

[Event] public partial class FteStart(string fteId);
[Event] public partial class FteEnd(string fteId);
[Event] public partial class FteTriggerNextOne(string fteName);
[Event] public partial class FteForceFinishAll;
[Event] public partial class IntroPause(bool clear);                            // clear: the running step is dropped
[Event] public partial class IntroResume;
[Event] public partial class IntroClickTarget(string[] intros, bool isMask);
[Event] public partial class IntroUpdateHighlight(string[] intros, Node area);
[Event] public partial class IntroUpdateTouchable(string[] intros, Node area);
[Event] public partial class IntroEnable(QIntroManager.Group group, bool enable);
[Event] public partial class IntroReverseStep;
[Event] public partial class IsCoordsValidInFTE(List<QCoordinate> coords, Action<bool> validCallback);
[Event] public partial class IsCoordValidInFTE(QCoordinate coord, Action<bool> validCallback);
[Event] public partial class StartChangeNameFte;
[Event] public partial class EndChangeNameFte;

// ---- Dialogs that pop up by themselves

[Event] public partial class PopCondition(QPopDialogLogic.PopCondition condition);
[Event] public partial class PopEnterOrExitCondition(QPopDialogLogic.PopCondition condition, bool isEnter);
[Event] public partial class PopQueryPrevent(Action prevent);

/// <summary>Asks the feature behind <paramref name="eventType"/> to open its dialog and to answer with it, or with null.</summary>
[Event]
public partial class TryPopDialog(QPopDialogLogic.PopCondition condition, QPopDialogLogic.PopEvent eventType,
    int index, Action<QGameDialogBase?> trigger);

[Event] public partial class NewFeatureShown(QTableNewFeature.Entry entry);

// ---- Rating

[Event] public partial class TryRateIt(Action? onSuccess, Action? onFail);
[Event] public partial class PopUpRateBDialog(Action? onClose);
[Event] public partial class RateIt;
[Event] public partial class DontRateIt;
[Event] public partial class DumpRateInfo;
