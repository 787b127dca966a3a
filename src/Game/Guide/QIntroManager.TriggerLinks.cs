namespace FernWick.Game;

public partial class QIntroManager
{
    readonly Dictionary<int, List<int>> _triggerNormalGroupMap = [];

    /// <summary>The groups that lead into a lesson of the home screen, as far as their templates were loaded.</summary>
    public IReadOnlyList<int> GetTriggerGroups(int normalTrigger) => _triggerNormalGroupMap.GetValueOrDefault(normalTrigger) ?? [];

    public void LinkTriggerStepWithNormalStep(int triggerGroup, int normalGroup)
    {
        if (!_triggerNormalGroupMap.TryGetValue(normalGroup, out var triggers)) _triggerNormalGroupMap[normalGroup] = triggers = [];
        if (!triggers.Contains(triggerGroup)) triggers.Add(triggerGroup);
    }

    public static bool IsGroupTriggerGroup(int group) => QUserData.IsTriggerGroup(group);
    public static bool IsGroupNormalGroup(int group) => QUserData.IsNormalGroup(group);
}
