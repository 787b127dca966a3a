/*
 * Plays scripts and levels with BotRuns without stopping the editor's drawing. RunScripts and
 * RunLevel are routines that take one file at a time, hand it to a worker through Task.Run and
 * yield until it is done. A null result means the file passed, and a text is its failure message.
 * While they run they update the counts and the current level, which the panels show.
 * _isRunningUnits and _isRunningLevels keep the buttons from starting a second run of the same
 * kind, and a finally clears each.
 */
using System.Collections;

namespace QMatch3Editor;

// Runs over many files: the check scripts of a folder, and one game on each level of a range. A bad file is listed, and the run goes on.
public sealed partial class QEditorEraseDialog
{
    const string UnitFolderKey = "UNIT_PATH", ReportFile = "batch-report.txt", NoFiles = "0 files";
    const int MostLevel = 9999;

    /// <summary>The pages that a level may have: its own, and two that come before it.</summary>
    static readonly string[] PageSuffixes = ["", "_1", "_2"];

    /// <summary>
    /// Empty until the panel is first drawn; UnitTestInfo then fills it from the preferences.
    /// </summary>
    string _unitTestPath = "", _unitUnPassedMsg = "";
    int _unitCount, _unitPassed;
    bool _isRunningUnits;

    /// <summary>
    /// _currentLevel is both the typed start and the progress of a run, so afterwards it stands at
    /// the last level played and must be set back for another full run.
    /// </summary>
    int _currentLevel = 1, _endLevel = 50, _AddMoveCount = 100;
    bool _isRunningLevels;

    // ---- check scripts

    void UnitTestInfo()
    {
        if (_unitTestPath.Length == 0) _unitTestPath = World.Get<Preferences>().GetText(UnitFolderKey, DefaultUnitFolder());
        _gui.Heading("单元测试目录");
        using var box = _gui.Box("scripts");
        float half = ToolGui.Share(_gui.Width, 2);
        _gui.Text("folder", _unitTestPath, "tool.toolSoft");
        _gui.Label($"进度 : {_unitPassed}/{_unitCount}", name: "passed");
        // The check avoids dividing by zero before the first run; 3 passed of 4 give 0.75.
        _gui.Bar("bar", _unitCount < 1 ? 0 : (float)_unitPassed / _unitCount);
        _gui.Space(4);
        using (_gui.Row())
        {
            if (_gui.Button("切换目录", half)) Choose(new(FileChooser.Purpose.Folder, "选择单元测试的目录", _unitTestPath), SetUnitFolder);
            if (_gui.Button("单元测试", half) && !_isRunningUnits) Attempt(() => UnitTest(_unitTestPath));
        }
        if (_unitUnPassedMsg.Length > 0) _gui.Text("result", _unitUnPassedMsg.TrimEnd());
    }

    /// <summary>The project's own scripts, where the editor runs from its source.</summary>
    string DefaultUnitFolder()
    {
        // The folder is looked for beside the content root: one step up, then down to the checks.
        string ofProject = Path.GetFullPath(Path.Combine(World.Get<ContentFiles>().Root, "..", "design", "levels", "checks"));
        return Directory.Exists(ofProject) ? ofProject : World.Get<DataFolder>().PathOf("M3UnitTest");
    }

    /// <summary>
    /// The assignment inside the call sets the field and the stored preference to the same folder.
    /// </summary>
    void SetUnitFolder(string folder) => World.Get<Preferences>().Set(UnitFolderKey, _unitTestPath = folder);

    void UnitTest(string folder)
    {
        if (Directory.Exists(folder)) StartRoutine(RunScripts(PageFile.ListIn(folder, "unit")));
        else ShowTip("目录不存在", null);
    }

    IEnumerator RunScripts(string[] files)
    {
        (_unitCount, _unitPassed, _unitUnPassedMsg) = (files.Length, 0, "");
        _isRunningUnits = true;
        try
        {
            foreach (string file in files)
            {
                // The task touches no field of the dialog; counts and messages change only in the
                // routine, after the task has ended.
                Task<string?> script = Task.Run(() => BotRuns.TryScript(file));
                while (!script.IsCompleted) yield return null;
                // Failures must come back as text. An exception inside the task would be thrown
                // again by Result and end the run, though the finally would still clear the flag.
                if (script.Result is { } failure) _unitUnPassedMsg += failure + "\n";
                else _unitPassed++;
            }
            // An empty folder also gets here, as 0 equals 0; the added "0 files" tells it from a
            // real pass.
            if (_unitPassed == _unitCount) _unitUnPassedMsg = files.Length > 0 ? "全部通过" : $"全部通过 ({NoFiles})";
        }
        finally { _isRunningUnits = false; }
    }

    // ---- one game on each level

    void BatchInfo()
    {
        _gui.Heading("测试关卡能否通过");
        using var box = _gui.Box("batch");
        using (_gui.Row())
        {
            _currentLevel = BatchNumber("from", "从", _currentLevel, 1);
            _endLevel = BatchNumber("to", "到", _endLevel, 1);
            _AddMoveCount = BatchNumber("addedMoves", "增加步数", _AddMoveCount, 0);
        }
        _gui.Space(4);
        if (_gui.Button("开始跑关", _gui.Width, isLit: _isRunningLevels) && !_isRunningLevels)
            TestLevels(summary => ShowTip($"跑完了\n{summary}", null));
    }

    int BatchNumber(string name, string caption, int value, int least)
    {
        _gui.Label(caption);
        return _gui.Number(name, caption, value, least, MostLevel, 90);
    }

    /// <param name="callback">Hears how it went, once the report is written.</param>
    void TestLevels(Action<string> callback) => StartRoutine(RunLevel(callback));

    /// <summary>
    /// Folder, last level and added moves are copied at the start, so typing in the panel during a
    /// run doesn't change what is played.
    /// </summary>
    IEnumerator RunLevel(Action<string> callback)
    {
        (string folder, int last, int addedMoves) = (LevelFolder, _endLevel, _AddMoveCount);
        var failures = new List<string>();
        int files = 0;
        _isRunningLevels = true;
        try
        {
            for (int level = _currentLevel; level <= last; level++)
            {
                _currentLevel = level;
                // Level 12 stands for 12.json, 12_1.json and 12_2.json, in that order. Missing
                // ones are skipped and not counted, so a range without files ends with "all pass"
                // and 0 files.
                foreach (string path in PageSuffixes.Select(suffix => Path.Combine(folder, $"{level}{suffix}.json")).Where(File.Exists))
                {
                    // Drawn before the task starts, so Seeds is called from the routine and not
                    // from the worker.
                    int seed = Seeds.Next();
                    Task<string?> game = Task.Run(() => BotRuns.TryLevel(path, addedMoves, seed));
                    while (!game.IsCompleted) yield return null;
                    if (game.Result is { } failure) failures.Add(failure + "\n");
                    files++;
                }
            }
        }
        finally { _isRunningLevels = false; }

        string report = failures.Count == 0 ? "all pass" : string.Concat(failures), reportPath = World.Get<DataFolder>().PathOf(ReportFile);
        // The callback runs only when Attempt reports success, so the report path in the summary
        // names a file that was written.
        if (Attempt(() => PageFile.WriteText(reportPath, report)))
            callback($"{files} files in {folder}\nReport: {reportPath}\n{report.TrimEnd()}");
    }
}
