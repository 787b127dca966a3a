using System.Globalization;
using GameEvents;
using static FernWick.Game.QIntroManager.Group;

namespace FernWick.Game;

/// <summary>Knows every lesson of the tutorial, which of them belong together, and whether one runs.</summary>
public sealed partial class QIntroManager
{
    const string LevelPrefix = "intro_level_";

    static readonly Group[] HomeOrder =
    [
        IntroFirstSofaBuy, IntroFirstWallBuy, IntroFirstSofaSet, IntroFirstWallSet,
        IntroFirstSofaSetUnnecessary, IntroFirstWallSetUnnecessary,
        IntroFirstSofaSetUnnecessaryDeprecated, IntroFirstWallSetUnnecessaryDeprecated,
        IntroSecondFloor, IntroThirdGotoMatchDeprecated, IntroFourthRematch,
        IntroTakePhotoBeforeFifth, IntroTakePhotoNextUnnecessary,
        IntroFifthFurnitureBeauty1, IntroFifthFurnitureBeauty2, IntroFifthFurnitureBeauty3,
        IntroSixthChangeRoom, IntroSixthChangeRoomBefore,

        IntroFirstSofaBuyTrigger, IntroFirstWallBuyTrigger, IntroFirstSofaSetTrigger, IntroFirstWallSetTrigger,
        IntroFirstSofaSetPreTrigger, IntroFirstWallSetPreTrigger,
        IntroSecondFloorTrigger, IntroThirdGotoMatchTriggerDeprecated,
        IntroTakePhotoNextTrigger, IntroTakePhotoBreakTrigger,
        IntroFifthFurnitureBeauty1Trigger, IntroFifthFurnitureBeauty2Trigger, IntroFifthFurnitureBeauty3Trigger,
    ];

    /// <summary>Once one of a row's check points is finished, the row's other list of groups is closed for good.</summary>
    static readonly (Group[] CheckPoints, Group[] Closed)[] CoGroupTable =
    [
        ([IntroFirstSofaBuy, IntroFirstWallBuy],
        [
            IntroFirstSofaBuy, IntroFirstWallBuy, IntroFirstSofaBuyTrigger, IntroFirstWallBuyTrigger,
        ]),
        ([
            IntroFirstSofaSetUnnecessary, IntroFirstWallSetUnnecessary,
            IntroFirstSofaSetUnnecessaryDeprecated, IntroFirstWallSetUnnecessaryDeprecated,
        ],
        [
            IntroFirstSofaSet, IntroFirstWallSet, IntroFirstSofaSetTrigger, IntroFirstWallSetTrigger,
            IntroFirstSofaSetPreTrigger, IntroFirstWallSetPreTrigger, IntroFirstSofaSetUnnecessary, IntroFirstWallSetUnnecessary,
        ]),
        ([IntroSecondFloor], [IntroSecondFloor, IntroSecondFloorTrigger]),
        ([IntroThirdGotoMatchDeprecated], [IntroThirdGotoMatchDeprecated, IntroThirdGotoMatchTriggerDeprecated]),
        ([IntroFourthRematch], [IntroFourthRematch]),
        ([IntroTakePhotoNextUnnecessary],
        [
            IntroTakePhotoBeforeFifth, IntroTakePhotoBreakTrigger, IntroTakePhotoNextTrigger, IntroTakePhotoNextUnnecessary,
        ]),
        ([IntroFifthFurnitureBeauty1, IntroFifthFurnitureBeauty2, IntroFifthFurnitureBeauty3],
        [
            IntroFifthFurnitureBeauty1, IntroFifthFurnitureBeauty2, IntroFifthFurnitureBeauty3,
            IntroFifthFurnitureBeauty1Trigger, IntroFifthFurnitureBeauty2Trigger, IntroFifthFurnitureBeauty3Trigger,
        ]),
        ([IntroSixthChangeRoom], [IntroSixthChangeRoom, IntroSixthChangeRoomBefore]),
    ];

    static readonly SortedDictionary<Group, string> TemplateNames = new(Enum.GetValues<Group>().ToDictionary(group => group, NameOf));

    readonly List<List<Group>> _coGroupCheckPointList = [], _coGroupSaveGroupList = [];
    readonly Dictionary<int, List<int>> _triggerNormalGroupMap = [];

    /// <summary>A step has executed and not yet finished.</summary>
    public bool IsIntroRunning { get; internal set; }
    public string CurrentStepId { get; internal set; } = "";
    public int CurrentRunningGroupValue { get; internal set; }

    /// <summary>A screen fade is showing.</summary>
    public bool IsLoadingToMainDialog { get; internal set; }

    /// <summary>The group that a step marked as passed before its last step has ended.</summary>
    public Group SavedEarly { get; internal set; }

    bool _currentSaveBeforeFinish => SavedEarly != Group.None;

    // ---- names and kinds

    /// <summary>Empty for a group without a template.</summary>
    public static string IntroTemplateByGroup(Group group) => TemplateNames.GetValueOrDefault(group, "");

    /// <summary>IntroFifthFurnitureBeauty1Trigger becomes intro_fifth_furniture_beauty_1_trigger.</summary>
    static string NameOf(Group group)
    {
        if (group is Group.None or Group.IntroFirstSofaSetUnnecessaryDeprecated or Group.IntroFirstWallSetUnnecessaryDeprecated) return "";
        string member = group.ToString().Replace("Deprecated", "");
        bool BeginsWord(int i) => i > 0 && (char.IsUpper(member[i]) || (char.IsDigit(member[i]) && !char.IsDigit(member[i - 1])));
        return string.Concat(member.Select((letter, i) => (BeginsWord(i) ? "_" : "") + char.ToLowerInvariant(letter)));
    }

    public static Group PfbNameToType(string name)
    {
        foreach ((Group group, string template) in TemplateNames)
            if (template == name) return group;
        Log.Error("PfbNameToType cannot resolve, " + name);
        return Group.None;
    }

    /// <summary>0 for a lesson that belongs to no level.</summary>
    public static int GetLevelFTELevel(Group group) =>
        IsGroupLevelFTE(group) ? int.Parse(IntroTemplateByGroup(group).AsSpan(LevelPrefix.Length), CultureInfo.InvariantCulture) : 0;

    public static bool IsGroupNormalGroup(Group group) => QUserData.IsNormalGroup((int)group);
    public static bool IsGroupTriggerGroup(Group group) => QUserData.IsTriggerGroup((int)group);
    public static bool IsGroupLevelFTE(Group group) => (int)group is >= 2000 and < 5000;
    public static bool IsGroupSpecialGroup(Group group) => (int)group >= 5000;

    /// <summary>The order in which groups are considered for loading.</summary>
    public static List<Group> SortedGroups =>
        [.. HomeOrder, .. TemplateNames.Keys.Where(group => group >= Group.IntroLevel1)];

    // ---- groups that belong together

    public void InitCoGroup()
    {
        _coGroupCheckPointList.Clear();
        _coGroupSaveGroupList.Clear();
        foreach ((Group[] checkPoints, Group[] closed) in CoGroupTable)
        {
            _coGroupCheckPointList.Add([.. checkPoints]);
            _coGroupSaveGroupList.Add([.. closed]);
        }
    }

    /// <summary>The groups that are closed once this one is finished.</summary>
    public IReadOnlyList<Group> CoGroups(Group group) =>
        _coGroupCheckPointList.FindIndex(points => points.Contains(group)) is >= 0 and var entry ? _coGroupSaveGroupList[entry] : [];

    /// <summary>The groups that lead into a lesson of the home screen, as far as their templates were loaded.</summary>
    public IReadOnlyList<int> GetTriggerGroups(int normalTrigger) => _triggerNormalGroupMap.GetValueOrDefault(normalTrigger) ?? [];

    public void LinkTriggerStepWithNormalStep(int triggerGroup, int normalGroup)
    {
        if (!_triggerNormalGroupMap.TryGetValue(normalGroup, out var triggers)) _triggerNormalGroupMap[normalGroup] = triggers = [];
        if (!triggers.Contains(triggerGroup)) triggers.Add(triggerGroup);
    }

    // ---- finishing

    /// <summary>While one group is saved early, none counts as finished.</summary>
    public bool IsGroupFinished(Group group) => !_currentSaveBeforeFinish && !IsGroupTriggerGroup(group) && Player.IsFTEPassed((int)group);

    public void FinishGroup(Group group)
    {
        SavedEarly = Group.None;
        CurrentRunningGroupValue = 0;
        Player.SetFTEPassed((int)group);
        Send(FteEnd.Create(IntroTemplateByGroup(group)));
    }

    public void SetSaveBeforeFinish(Group group)
    {
        SavedEarly = group;
        Player.SetFTEPassed((int)group);
    }
}
