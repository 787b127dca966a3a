/*
 * Plays a scripted check by ticking the match flow's timeline in a plain loop. Each time the flow
 * asks for input, Run makes the script's next action; at the end the script judges the board. The
 * flow reports back through EraseEnd and WaitForInput, which only set flags that Run reads after a
 * tick.
 */
namespace QMatch3;

/// <summary>Runs one scripted check on its page, headless.</summary>
public sealed class QUnitRunner : IEraseFlowListener
{
    const int MaxTicksWithoutInput = 5000;
    const int Seed = 1;                             // a check must find the same board each time

    readonly QEraseMap _eraseMap;
    readonly QEraseFlow _eraseFlow;
    readonly QUnitTest _unitTask;
    bool _isWaitingForInput;
    bool _isEnded;
    bool _isSuccess;

    public QUnitRunner(QEraseMapData mapData, QUnitTestData taskData)
    {
        // Comes before the map and flow are built, so that their random draws already follow the
        // fixed seed.
        QEraseRandom.SetSeed(Seed);
        _eraseMap = new QEraseMap(mapData, null);
        _unitTask = new QUnitTest(taskData);
        var runtimeData = new QEraseRuntimeData(0, [mapData], [], null, QGameMode.NORMAL);
        _eraseFlow = new QEraseFlow(runtimeData, null, null, this) { isAi = true };
        if (!taskData.canDrop) _eraseFlow.DisableDrop();
    }

    public bool Run()
    {
        _eraseFlow.Start(_eraseMap, true);
        _isEnded = false;
        int action = 0;
        for (int idleTicks = 0; !_isEnded; idleTicks++)
        {
            if (idleTicks == MaxTicksWithoutInput) return false;
            _eraseFlow.timeline.Tick();
            if (!_isWaitingForInput) continue;
            // The script is used up but the level may still be open: _isSuccess is then false, so
            // a Success goal fails while element counts can still pass.
            if (action == _unitTask.actionCount) break;
            if (!_unitTask.DoAction(_eraseFlow, action))
            {
                RuleLog.Error("操作失败！");
                return false;
            }
            _isWaitingForInput = false;
            action++;
            idleTicks = 0;
        }
        return _unitTask.IsTaskPassed(_eraseMap, _isSuccess);
    }

    public void EraseEnd(EraseEndType type)
    {
        _isEnded = true;
        _isSuccess = type != EraseEndType.FAILED;
    }

    public void WaitForInput() => _isWaitingForInput = true;
}
