/*
 * Draws the AI page of the right column and plays a page with the bot many times. GO hands the
 * page from SaveCheck to RunAiSim, which resets the shared state and starts AIProcess as a
 * routine. That routine plays the games on worker threads and reads their count once a frame for
 * the progress bar. The outcome goes to _simulation, where SimulationInfo picks it up on its next
 * draw.
 */
using System.Collections;
using QMatch3;

namespace QMatch3Editor;

// The third page of the right column, and its first part: the bot plays the page many times, on all cores.
public sealed partial class QEditorEraseDialog
{
    const int MostRuns = 10_000;

    /// <summary>The bot gets all the moves it needs, and the figures tell how many it used rather than how many it had left.</summary>
    bool _runMoving;
    int _aiSimCount = 20;
    readonly int _runMovingCount = 100, _runMovingLimit = 1000;

    /// <summary>
    /// While set, the progress bar takes the place of GO, so a second run can't start from the
    /// panel.
    /// </summary>
    bool _isRunningAI;
    float _aiSimProcess;

    /// <summary>The latest simulation; its figures don't follow the fields that were changed since.</summary>
    Simulation? _simulation;

    Random Seeds => World.Find<Random>() ?? Random.Shared;

    void AIInfo()
    {
        using (_gui.Box("simulation")) SimulationInfo();
        UnitTestInfo();
        BatchInfo();
    }

    void SimulationInfo()
    {
        float width = _gui.Width;
        using (_gui.Row())
        {
            // Both toggles edit one flag, this one through its negation, so they can't disagree.
            _runMoving = !_gui.Toggle(!_runMoving, "正常模式", ToolGui.Share(width, 2));
            _runMoving = _gui.Toggle(_runMoving, "跑步数模式");
        }
        if (!_runMoving)
            using (_gui.Row())
            {
                _gui.Label("计算次数", 108);
                _aiSimCount = _gui.Number("runs", "计算次数", _aiSimCount, 1, MostRuns, 100);
            }
        Share("winRate", "胜率:", _simulation?.WinRate ?? 0);
        _gui.Space(4);
        if (_isRunningAI) Share("progress", "进度:", _aiSimProcess);
        else if (_gui.Button("GO", width, isLit: true) && SaveCheck(out QEraseMapData? page)) RunAiSim(page, GetUsedItems());
        if (_simulation is { Figures.Length: > 0 }) _gui.Text("figures", _simulation.Figures);
    }

    void Share(string name, string caption, float share)
    {
        _gui.Label($"{caption}{share * 100:0.00}%", name: name);
        _gui.Bar("bar", share);
    }

    void RunAiSim(QEraseMapData page, string[] boosters)
    {
        _simulation = null;
        _aiSimProcess = 0;
        _isRunningAI = true;
        StartRoutine(AIProcess(page, boosters));
    }

    IEnumerator AIProcess(QEraseMapData page, string[] boosters)
    {
        // Copied because the panel stays live during the run, and a toggle there must not change
        // how the finished games are read.
        bool countsUsed = _runMoving;
        string? file = CurrentFile;
        // With this limit of 1000, a game won with 940 left counts as 60 used.
        if (countsUsed) page.limit = _runMovingLimit;
        // All seeds are drawn before the workers start, since a Random of the world must not be
        // shared between threads.
        int[] seeds = [.. Enumerable.Range(0, countsUsed ? _runMovingCount : _aiSimCount).Select(_ => Seeds.Next())];
        var games = new Simulation.Game[seeds.Length];
        int done = 0;
        Task playing = Task.Run(() => Parallel.For(0, seeds.Length, i =>
        {
            QBotTask game = BotRuns.Play(page, file, boosters, successMode: countsUsed, seeds[i]);
            // Each game writes only its own slot, so the array needs no lock; the shared counter
            // does need Interlocked.
            games[i] = new(game.isSuccess, game.leftMoveOrTime, game.shuffCount);
            Interlocked.Increment(ref done);
        }));
        while (!playing.IsCompleted)
        {
            _aiSimProcess = (float)Volatile.Read(ref done) / seeds.Length;
            yield return null;
        }

        _isRunningAI = false;
        // One game that throws discards the whole run: _simulation stays null and a tip shows the
        // fault.
        if (playing.Exception?.GetBaseException() is not { } fault)
            _simulation = new Simulation(games, page.mode, countsUsed ? page.limit : null);
        else
        {
            Log.Exception(fault);
            ShowTip($"The bot could not play this page: {fault.Message}", null);
        }
    }
}
