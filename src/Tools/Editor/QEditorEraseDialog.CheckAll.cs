using System.Collections;
using QMatch3;

namespace QMatch3Editor;

// The check of all pages that come with the game: each is loaded, and the first that could not be saved stays on the screen.
public sealed partial class QEditorEraseDialog
{
    /// <summary>The paths of the pages that have passed; a later check goes on behind them.</summary>
    readonly HashSet<string> checkedFiles = [];
    bool _isChecking;

    /// <summary>The page on the screen may be the mended one that stopped the last check, so it is not dropped unasked.</summary>
    void OnCheckAllAnswered(bool isOk)
    {
        if (!isOk || _isChecking) return;
        if (CurrentFile is not { } file) StartRoutine(CheckAllLevel());
        else if (!SaveCheck(out QEraseMapData? page)) return;
        else if (IsSavedIn(file, page)) StartRoutine(CheckAllLevel());
        else ShowTip($"{_fileName} has changed. Save it first?", shallSave =>
        {
            if (shallSave) WriteFile(file, page);
            StartRoutine(CheckAllLevel());
        });
    }

    static bool IsSavedIn(string file, QEraseMapData page)
    {
        try
        {
            QEraseMapData saved = PageFile.Read(file);
            // An old file has fewer creators than the editor writes; only those that it lacks and the board uses are a change.
            return PageLosses.Between(saved, page).Count == 0
                && PageLosses.Between(page, saved).TrueForAll(change => change.StartsWith("creators[", StringComparison.Ordinal));
        }
        catch (Exception e) when (PageFile.IsBadInput(e)) { return false; }
    }

    IEnumerator CheckAllLevel()
    {
        string[] files = PageFile.ListIn(GameLevelFolder, PageFile.Extension);
        var failures = new List<string>();
        _isChecking = true;
        try
        {
            foreach (string file in files.Where(file => !checkedFiles.Contains(file)))
            {
                yield return null;
                Log.Info($"checking {Path.GetFileNameWithoutExtension(file)}");
                if (TryShowFile(file) is { } failure) failures.Add(failure);
                else if (SaveCheck(out _)) checkedFiles.Add(file);
                else yield break;
            }
        }
        finally { _isChecking = false; }
        ShowTip(string.Join('\n', [$"{files.Length - failures.Count} of {files.Length} files passed.", .. failures]), null);
    }

    /// <summary>Null when the editor shows the whole file; else what is wrong with it.</summary>
    string? TryShowFile(string file)
    {
        try
        {
            return ShowFile(file) is { Count: > 0 } losses ? $"{_fileName}: the editor can't show {string.Join("; ", losses)}" : null;
        }
        catch (Exception e) when (PageFile.IsBadInput(e)) { return e.Message; }
    }
}
