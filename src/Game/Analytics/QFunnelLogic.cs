/*
 * Translates dialogs, stories, levels and tutorials into named steps of a new player's progress.
 * Each handler receives a phase, start_ or end_, and puts it before the name of the step. All
 * steps, including those of loading that are called from outside, go through Reach to
 * LogFreshEvent. Nothing here remembers which steps were reached, so handlers may ask for the same
 * one repeatedly.
 */
using GameEvents;

namespace FernWick.Game;

/// <summary>Reports how far a new player gets. Each step is reported once in the life of the installation.</summary>
public sealed class QFunnelLogic : QLogicBase
{
    public const int MAX_START_END_LEVEL = 30;
    /// <summary>
    /// Both a part of the reported name and the value that OnTutorial compares to tell a start from
    /// an end. Changing either text renames the steps.
    /// </summary>
    const string Start = "start_", End = "end_";
    const string LevelTutorial = "intro_level_";

    /// <summary>The levels whose tutorials are steps.</summary>
    static readonly int[] NEW_GUIDE_LEVELS =
        [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 13, 14, 16, 18, 21, 23, 25, 27, 29, 35, 45, 55, 66, 78, 91, 106, 121, 137, 154, 171, 188];

    /// <summary>The tutorials of the home: the step's name, the groups that start it and those that end it.</summary>
    static readonly (string Step, string[] StartedBy, string[] EndedBy)[] HomeTutorials =
    [
        ("decoration", ["intro_first_sofa_buy", "intro_first_wall_buy"], ["intro_first_sofa_set", "intro_first_wall_set"]),
        ("beauty",
            ["intro_fifth_furniture_beauty_1", "intro_fifth_furniture_beauty_2", "intro_fifth_furniture_beauty_3"],
            ["intro_fifth_furniture_beauty_set_1", "intro_fifth_furniture_beauty_set_2", "intro_fifth_furniture_beauty_set_3"]),
        ("unlock_room", ["intro_sixth_change_room"], ["intro_sixth_change_room"]),
        ("unlock_house", [""], [""]),
    ];

    // The steps of loading come before any logic exists.
    public static void appLaunch() => Reach("app_launch");
    public static void startLoad() => Reach("start_loading");
    public static void completeLoading() => Reach("complete_loading");

    protected override void registerEvents()
    {
        Listen<QUIEvents.DialogPush>(e => OnDialog(Start, e.dialogName));
        Listen<QUIEvents.DialogPopFinish>(e => OnDialog(End, e.dialogName));
        Listen<StoryStart>(e => OnStory(Start, e.storyId));
        Listen<StoryEnd>(e => OnStory(End, e.storyId));
        Listen<FteStart>(e => OnTutorial(Start, e.fteId));
        Listen<FteEnd>(e => OnTutorial(End, e.fteId));
        Listen<EraseStartGame>(e => OnLevel(Start, e.levelId));
        Listen<QGF_EndLevel>(e => OnLevel(End, e.level));
    }

    static void OnDialog(string phase, string dialog)
    {
        // Compares with the dialog's type name, so events have to carry exactly that name.
        if (dialog == nameof(Dialogs.Main_Name_Change_Dialog)) Reach(phase + "get_name");
    }

    static void OnStory(string phase, string storyId) => Reach(phase + storyId, new() { ["storyid"] = storyId });

    static void OnLevel(string phase, int level)
    {
        // The limit is included: level 30 gives start_30 and end_30, level 31 nothing. How the
        // level ended isn't looked at.
        if (level <= MAX_START_END_LEVEL) Reach(phase + level);
    }

    static void OnTutorial(string phase, string group)
    {
        if (group.StartsWith(LevelTutorial, StringComparison.Ordinal))
        {
            // For intro_level_13 the rest is 13, which is listed, so the step is
            // start_new_guide_13 or end_new_guide_13. Level 12 is a number but not listed, and is
            // passed over silently.
            if (!int.TryParse(group.Replace(LevelTutorial, ""), out int level)) Log.Info($"The tutorial '{group}' names no level.");
            else if (NEW_GUIDE_LEVELS.Contains(level)) Reach($"{phase}new_guide_{level}");
            // Level tutorials stop here whether or not they gave a step, and aren't looked up
            // among those of the home.
            return;
        }
        // Several groups can lead to one step: any of the three beauty groups gives start_beauty.
        // The group of unlock_room stands on both sides, so only the phase tells its two steps
        // apart.
        foreach ((string step, string[] startedBy, string[] endedBy) in HomeTutorials)
            if ((phase == Start ? startedBy : endedBy).Contains(group)) Reach(phase + step);
    }

    /// <summary>
    /// Adds no common parameters; only stories pass any of their own.
    /// </summary>
    static void Reach(string step, ReportParameters? parameters = null) => QTrackingManager.Instance.LogFreshEvent(step, parameters);
}
