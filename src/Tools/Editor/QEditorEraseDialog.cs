using GameEvents;
using QMatch3;

namespace QMatch3Editor;

/// <summary>
/// The level editor's one screen. It holds the page under edit, as the texts and ticks of its panels and as the board, and draws its
/// panels anew in every frame. This file has the start, the modes and the tip window; each panel and each way to run a page has its own.
/// </summary>
public sealed partial class QEditorEraseDialog : QGameDialogBase
{
    public enum EditorMode { Edit, Play }

    /// <summary>The pages of the right column.</summary>
    public enum Editor { Basic, Drops, AI }

    /// <summary>The panels need so much width; in a narrower window they shrink.</summary>
    const float DesignWidth = 1920;
    const float TipWidth = 900, AnswerSeconds = 0.1f;
    const int MostTipLines = 8;

    public Node mapArea = null!, editScreen = null!, playBar = null!, dropDowns = null!, windows = null!;
    public Node fileBar = null!, toolArea = null!, pageTabs = null!, controlArea = null!;
    public ScrollView pageScroll = null!;
    public Label fileLabel = null!, statusLabel = null!;

    /// <summary>The folder of the controls' templates.</summary>
    public string uiSkin = "";

    readonly GuiList<Editor> _mainMenu = new(("基础", Editor.Basic), ("掉落", Editor.Drops), ("AI测试", Editor.AI));
    QEditorEraseMapController _mapController = null!;
    ToolGui _gui = null!;
    ErrorLog _errorLog = null!;
    Action _drawGui = null!;
    EditorMode _mode;
    bool _inited;

    /// <summary>By how many cells the board is shifted against the area that takes clicks.</summary>
    QCoordinate _mapOffset;

    bool _showTip, _isTipAnswered;
    string _tipStr = "";
    Action<bool>? _tipCallback;

    /// <summary>The file to load at the start.</summary>
    internal string? FirstFile { get; set; }

    // ---- start

    protected override void OnStarted()
    {
        QTableManager.Instance.LoadTables($"{QGameConfig.TABLE_ROOT_PATH}/0");
        PrepareForPlay();
        InitUI();
        InitMap();
        _inited = true;
        Log.Written += HandleException;
        World.Get<Focus>().Confirm += OnEnterKey;
        if (FirstFile is { } file) Attempt(() => LoadFile(file));
    }

    protected override void OnDestroyed()
    {
        Log.Written -= HandleException;
        World.Get<Focus>().Confirm -= OnEnterKey;
    }

    /// <summary>A level's screen wants texts, sounds and a player's record. This record is never saved.</summary>
    static void PrepareForPlay()
    {
        QGameRuntime game = QGameRuntime.Instance;
        game.Enabled = false;       // so its own start never runs
        QLocalizationManager.Instance.Init();
        QGameSettings.Instance.Init();
        game.userData = QUserDataLogic.CreateRecord();
        new Node(nameof(QAudioLogic)).Add<QAudioLogic>();
        new Node(nameof(QEraseLogic)).Add<QEraseLogic>();
        QAudioManager.Instance.MusicSetting(false);
    }

    void InitUI()
    {
        Listen<EraseAction>(OnEraseAction);
        Listen<EraseWaitForInput>(_ => OnWaitForInput());
        Listen<EraseGameFinish>(_ => OnLevelOver());
        Listen<EraseGameFailed>(_ => OnLevelOver());
        _errorLog = new ErrorLog(World.Get<DataFolder>().PathOf(ErrorLog.FileName));
        _gui = new ToolGui(uiSkin);
        _gui.Refused += message => ShowTip(message, null);
        _drawGui = DrawGui;
        InitDrops();
        ClearWormHoles();
    }

    void InitMap()
    {
        FitWindow();
        _mapController = new QEditorEraseMapController(mapArea);
        _mapController.FillDefaultMap();
    }

    /// <summary>Resets what the panels hold of a page. The board, the file and the bot's settings stay.</summary>
    void Clear()
    {
        _mapOffset = QCoordinate.zero;
        _autoPlay = false;
        ClearBasicInfo();
        ClearWeights();
        ClearWormHoles();
        InitDrops();
    }

    // ---- each frame

    public override void Update(float dt)
    {
        if (!_inited) return;
        if (!World.Get<Pointer>().IsPressed) _strokeEnd = null;
        FitWindow();
        int tree = World.TreeVersion;
        _gui.Pass(_drawGui);
        if (World.TreeVersion != tree) Layout.ArrangeBelow(Node);       // new controls can be clicked in this very frame
    }

    void FitWindow()
    {
        Vector2 screen = World.Root.Size;
        float scale = MathF.Min(1, screen.X / DesignWidth);
        (Node.Scale, Node.Size) = (new(scale), screen / scale);
    }

    void SetMode(EditorMode mode)
    {
        _mode = mode;
        _mapController.eraseMapBoard.Node.SetActive(mode == EditorMode.Edit);
        editScreen.SetActive(mode == EditorMode.Edit);
        playBar.SetActive(mode == EditorMode.Play);
    }

    void DrawGui()
    {
        if (_mode == EditorMode.Play) PlayMenu();
        else EditUI();
        using (_gui.Area(dropDowns)) DrawDropDowns();
        using (_gui.Area(windows))
        {
            _chooser?.Draw(_gui);
            if (_showTip) DoTip();
        }
    }

    void EditUI()
    {
        using (_gui.Area(fileBar)) MainMenu();
        using (_gui.Area(toolArea)) ItemMenu();
        using (_gui.Area(pageTabs))
        {
            int before = _mainMenu.currentIndex;
            Tabs("pages", _mainMenu, _gui.Width);
            if (_mainMenu.currentIndex != before) pageScroll.Offset = Vector2.Zero;
        }
        using (_gui.Area(pageScroll.Content))
            switch (_mainMenu.GetId())
            {
                case Editor.Basic: BasicInfo(); break;
                case Editor.Drops: DropInfo(); break;
                case Editor.AI: AIInfo(); break;
            }
        using (_gui.Area(controlArea)) ControlMenu();
    }

    /// <summary>The board can be shifted down, to make room above it for the pieces that fall in first.</summary>
    void ControlMenu()
    {
        const int mostRows = QEditorEraseMapController.GridHeight;
        int rows = (_gui.Button("上移", 120) ? 1 : 0) - (_gui.Button("下移", 120) ? 1 : 0);
        if (rows == 0) return;
        _mapOffset = new(0, Math.Clamp(_mapOffset.y + rows, -mostRows, mostRows));
        _mapController.UpdateOffset(_mapOffset);
    }

    // ---- tips and faults

    /// <param name="callback">Hears whether the answer was "OK".</param>
    void ShowTip(string text, Action<bool>? callback)
    {
        string[] lines = text.Split('\n');
        _tipStr = lines.Length <= MostTipLines
            ? text
            : $"{string.Join('\n', lines[..MostTipLines])}\n… and {lines.Length - MostTipLines} more";
        _tipCallback = callback;
        _showTip = true;
    }

    void DoTip()
    {
        using var window = _gui.Window("tip", TipWidth);
        _gui.Text("message", _tipStr);
        using var buttons = _gui.Row();
        float width = ToolGui.Share(TipWidth - 64, 2);
        if (_gui.Button("OK", width, isLit: true)) AnswerTip(true);
        if (_gui.Button("NO", width)) AnswerTip(false);
    }

    /// <summary>The first click decides.</summary>
    void AnswerTip(bool isOk)
    {
        if (_isTipAnswered) return;
        _isTipAnswered = true;
        Action<bool>? callback = _tipCallback;
        Delay(AnswerSeconds, () =>
        {
            _showTip = _isTipAnswered = false;
            Attempt(() => callback?.Invoke(isOk));
        });
    }

    /// <summary>Does what the user asked for; when a field, a file or a folder is in the way, a tip says which.</summary>
    bool Attempt(Action action)
    {
        try
        {
            action();
            return true;
        }
        catch (Exception e) when (PageFile.IsBadInput(e))
        {
            ShowTip(e.Message, null);
            return false;
        }
    }

    void HandleException(string message, string stackTrace, LogKind kind)
    {
        if (World.IsRunning && World.Current != World) return;      // the log is shared by all worlds of the process
        if (kind == LogKind.Exception) _errorLog.Append(message, stackTrace);
    }
}
