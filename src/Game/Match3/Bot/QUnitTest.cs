/*
 * Carries out a script's actions one by one on a flow, then compares the board with the script's
 * goals. Both arrays must be non-null, empty ones included; with no goals the check passes.
 */
namespace QMatch3;

/// <summary>Makes the moves of a scripted check and judges the board afterwards.</summary>
public sealed class QUnitTest(QUnitTestData taskData)
{
    readonly QUnitTestData _taskData = taskData;

    public int actionCount => _taskData.actions!.Length;

    public bool DoAction(QEraseFlow? eraseFlow, int actionIdx)
    {
        if (eraseFlow == null || actionIdx >= actionCount) return false;
        var action = _taskData.actions![actionIdx];
        return action.action switch
        {
            QUnitTestData.ActionType.Move => eraseFlow.Swap(action.from, action.to),
            QUnitTestData.ActionType.Tap => eraseFlow.Tap(action.from),
            _ => false,
        };
    }

    public bool IsTaskPassed(QEraseMap map, bool isSucceed)
    {
        foreach (var goal in _taskData.goals!)
        {
            // Counts must match exactly: a goal of 3 fails with 4 on the board.
            bool holds = goal.type == QUnitTestData.GoalType.Success ? isSucceed : Count(map, goal.element) == goal.elementCount;
            if (!holds) return false;
        }
        return true;
    }

    static int Count(QEraseMap map, QElementName element)
    {
        // The map counts by table id and layer, so a missing row throws instead of passing for a
        // count of 0.
        var row = QTableManager.Instance.GetM3ElementByID(element)
            ?? throw new KeyNotFoundException($"Table m3_element has no row '{element}'.");
        return map.CountElementOfName(row.Id, row.Layer);
    }
}
