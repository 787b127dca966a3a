using static FernWick.Game.QIntroManager;

namespace FernWick.Game;

// Which lessons are loaded: only the next few, so that a trigger has few steps to check.
public sealed partial class QIntroLogic
{
    public const string TemplateFolder = "Prefabs/Intro/";

    /// <summary>The lesson of a level is unloaded this many levels later.</summary>
    const int LevelsKept = 10;

    sealed record GroupData(Node root, List<QIntroBase> steps)
    {
        /// <summary>The group still runs, although it counts as finished.</summary>
        public bool ignoreFinish { get; set; }
        public bool enable { get; init; } = true;
    }

    readonly OrderedDictionary<Group, GroupData> _intros = [];
    int MAX_NORMAL_COUNT = 8, MAX_TRIGGER_COUNT = 16, MAX_LEVEL_COUNT = 10;

    public IEnumerable<Group> LoadedGroups => _intros.Keys;

    int normalGroupCount => LoadedGroups.Count(IsGroupNormalGroup);
    int triggerGroupCount => LoadedGroups.Count(IsGroupTriggerGroup);
    int levelGroupCount => LoadedGroups.Count(IsGroupLevelFTE);

    /// <summary>For developers.</summary>
    public void ForceLoadAllIntros()
    {
        MAX_NORMAL_COUNT = MAX_TRIGGER_COUNT = MAX_LEVEL_COUNT = 100;
        _LoadIntros();
    }

    void _LoadIntros()
    {
        if (Registry.SavedEarly != Group.None) return; // no group counts as finished now; its end loads again
        List<Group> all = SortedGroups;
        HashSet<Group> closed = [.. all.Where(IsLeftBehind), .. all.Where(Registry.IsGroupFinished).SelectMany(Registry.CoGroups)];
        foreach (Group group in closed) FinishGroup(group, needSave: false);
        foreach (Group group in all)
            if (!closed.Contains(group) && !Registry.IsGroupFinished(group) && HasRoomFor(group)) _LoadOneIntro(group);
    }

    static bool IsLeftBehind(Group group) => IsGroupLevelFTE(group) && GetLevelFTELevel(group) + LevelsKept < Player.GetLevel();

    bool HasRoomFor(Group group) =>
        IsGroupNormalGroup(group) ? normalGroupCount < MAX_NORMAL_COUNT
        : IsGroupTriggerGroup(group) ? triggerGroupCount < MAX_TRIGGER_COUNT
        : !IsGroupLevelFTE(group) || levelGroupCount < MAX_LEVEL_COUNT;

    void _LoadOneIntro(Group group)
    {
        string path = TemplateFolder + IntroTemplateByGroup(group);
        if (_intros.ContainsKey(group) || !Templates.Exists(path) || QUIManager.LoadTemplateToFront(path) is not { } root) return;

        List<QIntroBase> steps = [];
        root.GetAllBelow(steps);
        steps.RemoveAll(step => !step.Enabled);
        foreach (QIntroBase step in steps)
        {
            step.Group = group;
            step.isFirstStep = step == steps[0];
        }
        _intros[group] = new(root, steps);
        if (IsGroupTriggerGroup(group))
        {
            string next = steps.Find(step => step.nextFteName != "")?.nextFteName ?? "";
            Registry.LinkTriggerStepWithNormalStep((int)group, (int)PfbNameToType(next));
        }
    }

    /// <summary>Unloads the group, and releases the input that its steps block.</summary>
    void FinishGroup(Group group, bool needSave)
    {
        if (needSave) Registry.FinishGroup(group);
        if (!_intros.Remove(group, out GroupData? data)) return;
        if (Registry.SavedEarly == group) Registry.SavedEarly = Group.None;
        if (Registry.CurrentRunningGroupValue == (int)group) Registry.CurrentRunningGroupValue = 0;
        if (_waitingDialogAppear.RemoveAll(data.steps.Contains) > 0 && _runningStep is null) FreeBoard();
        if (_runningStep?.Group == group)
        {
            _runningStep.Release();
            _runningStep = null;
        }
        data.root.Destroy();
    }

    void ClearGroups()
    {
        foreach (Group group in LoadedGroups.ToArray()) FinishGroup(group, needSave: false);
    }
}
