using QMatch3;

namespace QMatch3Editor;

// The file bar: a new page, loading and saving.
public sealed partial class QEditorEraseDialog
{
    const string LevelFolderKey = "LEVEL_PATHS";
    const float FileButtonWidth = 96;

    /// <summary>Name and folder of the page's file; a new page has no name.</summary>
    string? _fileName, _filePath;
    FileChooser? _chooser;

    string? CurrentFile => _fileName is null || _filePath is null ? null : Path.Combine(_filePath, _fileName);
    string GameLevelFolder => Path.Combine(World.Get<ContentFiles>().Root, "Levels");

    /// <summary>The folder that was used last.</summary>
    string LevelFolder => World.Get<Preferences>().GetText(LevelFolderKey, GameLevelFolder);

    void MainMenu()
    {
        fileLabel.Text = _fileName ?? "#新文件";
        if (_errorLog.HasEntries && _gui.Button(ErrorLog.FileName)) Attempt(_errorLog.Open);
        if (FileButton("试玩", isLit: true)) TryPlay();
        _gui.Space(12);
        if (FileButton("新建")) ShowTip("确定要新建吗？", OnNewAnswered);
        if (FileButton("加载")) Choose(new(FileChooser.Purpose.Open, "加载", LevelFolder), LoadFile);
        if (FileButton("保存")) OnSaveClicked();
        if (FileButton("另存为")) OnSaveAsClicked();
        _gui.Space(12);
        if (FileButton("检查所有关卡")) ShowTip("检查所有关卡会导致当前关卡未保存的数据丢失，确定要继续吗？", OnCheckAllAnswered);
    }

    /// <summary>While all levels are checked, the page on the screen is not the user's.</summary>
    bool FileButton(string caption, bool isLit = false) => _gui.Button(caption, FileButtonWidth, isLit) && !_isChecking;

    /// <param name="onChosen">Not called when the chooser is cancelled.</param>
    void Choose(FileChooser chooser, Action<string> onChosen)
    {
        _chooser = chooser;
        chooser.Asking += ShowTip;
        chooser.Answered += path =>
        {
            _chooser = null;
            if (path.Length > 0) Attempt(() => onChosen(path));
        };
    }

    /// <summary>Enter outside a field. It answers no tip: one may ask whether to replace a file.</summary>
    void OnEnterKey()
    {
        if (!_showTip) _chooser?.Confirm();
    }

    void OnNewAnswered(bool isOk)
    {
        if (!isOk) return;
        _fileName = null;
        Clear();
        _bubbleTarget = new();
        _collectionTarget = new();
        _normalTargetGroup = true;
        _collectionTargetGroup = false;
        _jamBagCountLimit = NoJamBagLimit;
        _mapController.InitMap();
        _mapController.FillDefaultMap();
        statusLabel.Text = "";
    }

    // ---- loading

    /// <summary>A file that can't be read changes nothing.</summary>
    internal void LoadFile(string path)
    {
        List<string> losses = ShowFile(path);
        RememberFolder();
        statusLabel.Text = ShortPath(path);
        if (losses.Count > 0)
            ShowTip(string.Join('\n', [$"{_fileName} holds what the editor can't show. Saving would change:", .. losses]), null);
    }

    /// <returns>What saving would change of the file.</returns>
    List<string> ShowFile(string path)
    {
        QEraseMapData page = PageFile.ReadForEditing(path);
        Load(page);
        SetCurrentFile(path);
        return LossesOf(page);
    }

    void SetCurrentFile(string path) => (_filePath, _fileName) = (Path.GetDirectoryName(Path.GetFullPath(path)), Path.GetFileName(path));
    static string ShortPath(string path) => Path.GetRelativePath(".", path) is [not '.', ..] and var below ? below : path;
    void RememberFolder() => World.Get<Preferences>().Set(LevelFolderKey, _filePath!);

    // ---- saving

    void OnSaveClicked()
    {
        if (!SaveCheck(out QEraseMapData? page)) return;
        if (CurrentFile is { } file) Attempt(() => WriteFile(file, page));
        else Choose(new(FileChooser.Purpose.Save, "保存", LevelFolder, "temp"), path =>
        {
            WriteFile(path, page);
            SetCurrentFile(path);
            RememberFolder();
        });
    }

    /// <summary>Writes a copy: the page keeps its own file.</summary>
    void OnSaveAsClicked()
    {
        if (SaveCheck(out QEraseMapData? page))
            Choose(new(FileChooser.Purpose.Save, "保存", GameLevelFolder, "Level"), path => WriteFile(path, page));
    }

    void WriteFile(string path, QEraseMapData page)
    {
        PageFile.WriteText(path, LevelPages.Write(page));
        checkedFiles.Remove(path);
        statusLabel.Text = $"Saved as {ShortPath(path)}";
        Log.Info($"save sucessfully at {path}");
        if (LevelPageReview.Of(page) is { Count: > 0 } notes)
            ShowTip(string.Join('\n', [$"{Path.GetFileName(path)} is saved, but it won't play well:", .. notes]), null);
    }
}
