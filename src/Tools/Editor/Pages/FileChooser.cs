/*
 * Lets the user walk through folders and pick or type a name, and reports the result through
 * events. Enter reads one folder into _entries or records a _fault, Draw shows that state and
 * takes the input, and Confirm turns _folder and _name into a path for Answered, or into a tip
 * through Asking. The disk is listed only in Enter, so a file that appears later shows once the
 * folder is entered again. The window doesn't close itself; that is left to whoever hears
 * Answered.
 */
namespace QMatch3Editor;

/// <summary>A window of the editor's own controls that asks for a page to open, a name to save under, or a folder.</summary>
sealed class FileChooser
{
    public enum Purpose { Open, Save, Folder }

    const float Width = 1100, ListHeight = 560, ButtonWidth = 140;
    const int Columns = 6, MostEntries = 600, LongestCaption = 12, LongestPath = 1000;

    /// <summary>
    /// Caption may be shortened and is only for show; Name is the full file name, from which paths
    /// are built.
    /// </summary>
    sealed record Entry(string Caption, string Name, bool IsFolder);

    /// <summary>The chosen path; empty when the window was cancelled.</summary>
    public event Action<string>? Answered;

    /// <summary>Something is to be told or asked in a tip; the callback hears whether the answer was "OK".</summary>
    public event Action<string, Action<bool>?>? Asking;

    readonly Purpose _purpose;
    readonly string _title;
    /// <summary>
    /// _folder holds the text as typed, even while it names no folder; ChosenPath makes it
    /// absolute.
    /// </summary>
    string _folder = "", _name;
    /// <summary>
    /// Keeps the former folder's entries when Enter fails, which is why DrawEntries looks at _fault
    /// first.
    /// </summary>
    Entry[] _entries = [];

    /// <summary>Why the folder can't be listed; null when it can.</summary>
    string? _fault;

    public FileChooser(Purpose purpose, string title, string folder, string name = "")
    {
        (_purpose, _title, _name) = (purpose, title, name);
        // Comes after the fields are set, because Enter reads _purpose to decide whether files are
        // listed.
        Enter(folder);
    }

    public void Draw(ToolGui gui)
    {
        using var window = gui.Window("chooser", Width);
        float width = gui.Width;
        gui.Label(_title, name: "title");
        using (gui.Row())
        {
            string typed = gui.Field("folder", _folder, width - 76, LongestPath);
            // Runs at each change of the text, so a half-typed path shows the fault until it names
            // a readable folder.
            if (typed != _folder) Enter(typed);
            // An empty folder is left out, since ".." would then be taken from the program's
            // current directory.
            if (gui.Button("..", 70) && _folder.Length > 0) Enter(Path.GetFullPath(Path.Combine(_folder, "..")));
        }
        using (gui.Box("list"))
        using (gui.Scroll("entries", ListHeight))
            DrawEntries(gui);
        using (gui.Row())
        {
            float rest = width - 2 * (ButtonWidth + 6);
            bool isEntered = false;
            // When a folder is chosen there is no name to type; the empty label fills the space so
            // that the buttons keep their place.
            if (_purpose == Purpose.Folder) gui.Label("", rest);
            else _name = gui.Field("name", _name, rest, LongestPath, out isEntered);
            if (gui.Button("Cancel", ButtonWidth)) Answered?.Invoke("");
            if (gui.Button("OK", ButtonWidth, isLit: true) || isEntered) Confirm();
        }
    }

    void DrawEntries(ToolGui gui)
    {
        if (_fault is not null)
        {
            gui.Text("fault", _fault, "tool.inkBad");
            return;
        }
        float width = ToolGui.Share(gui.Width, Columns);
        using var grid = gui.Grid("files", Columns);
        // Enter puts a new array into _entries, but the loop goes on over the old one, so a click
        // on a folder doesn't disturb the enumeration.
        foreach (Entry entry in _entries)
        {
            if (!gui.Button(entry.Caption, width, isLit: !entry.IsFolder && entry.Name == _name)) continue;
            if (entry.IsFolder) Enter(Path.GetFullPath(Path.Combine(_folder, entry.Name)));
            else _name = entry.Name;
        }
    }

    void Enter(string folder)
    {
        (_folder, _fault) = (folder, null);
        try
        {
            string[] folders = [.. Directory.GetDirectories(folder).Order(PageFile.NameOrder)];
            string[] files = _purpose == Purpose.Folder ? [] : PageFile.ListIn(folder, PageFile.Extension);
            // The limit counts folders first: with 590 folders and 50 files only 10 files are
            // listed. A file left out can still be opened by typing its name.
            _entries = [.. folders.Select(path => EntryOf(path, true)).Concat(files.Select(path => EntryOf(path, false)))
                .Take(MostEntries)];
        }
        catch (Exception e) when (PageFile.IsBadInput(e) || e is ArgumentException)
        {
            _fault = $"There is no folder '{folder}' that can be read.";
        }
    }

    static Entry EntryOf(string path, bool isFolder)
    {
        string name = Path.GetFileName(path);
        // A name of 15 characters keeps its first 11 and gets "…", 12 in all; a folder's slash
        // comes on top of that.
        string caption = name.Length <= LongestCaption ? name : name[..(LongestCaption - 1)] + "…";
        return new Entry(isFolder ? caption + "/" : caption, name, isFolder);
    }

    public void Confirm()
    {
        // The try also covers handlers of Answered called directly from here, so a FormatException
        // thrown by one of them ends as a tip too.
        try
        {
            string path = ChosenPath();
            if (_purpose != Purpose.Save || !File.Exists(path)) Answered?.Invoke(path);
            else Asking?.Invoke($"{path} exists. Replace it?", isOk => { if (isOk) Answered?.Invoke(path); });
        }
        catch (FormatException e) { Asking?.Invoke(e.Message, null); }
    }

    string ChosenPath()
    {
        if (_fault is not null) throw new FormatException(_fault);
        string folder = Path.GetFullPath(_folder);
        if (_purpose == Purpose.Folder) return folder;

        const string ending = "." + PageFile.Extension;
        string path = PageFile.PathIn(folder, _name.Trim());
        // "5" becomes "5.json" and "a.txt" becomes "a.txt.json", while "5.JSON" stays as it is.
        if (!path.EndsWith(ending, StringComparison.OrdinalIgnoreCase)) path += ending;
        return _purpose == Purpose.Save || File.Exists(path) ? path : throw new FormatException($"There is no file {path}.");
    }
}
