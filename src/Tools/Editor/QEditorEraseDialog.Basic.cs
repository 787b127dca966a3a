/*
 * Holds a level's basic settings as the texts and ticks that the controls show, and draws them
 * anew each time BasicInfo runs. Each control returns its new value, which goes straight back into
 * the field it was drawn from. The typed size reaches the map only through ConfirmSize, on a
 * button press; the other entries simply stay in their fields. GameTarget hands a running count of
 * ticked goals from row to row, and TargetToggle uses it to keep to MaxTarget, so the order of
 * drawing decides which goals stay.
 */
using QMatch3;

namespace QMatch3Editor;

// The first page of the right column: size, limit, boosters for trying, and goals.
public sealed partial class QEditorEraseDialog
{
    /// <summary>So many goals can be ticked at once.</summary>
    public const int MaxTarget = 2;

    const float FieldWidth = 80;

    /// <summary>
    /// BoosterIds, BoosterCaptions and _levelItems belong together by index. A new booster needs a
    /// caption at the same place, or GameItem reads past the end of the captions.
    /// </summary>
    static readonly string[] BoosterIds =
        [QEraseDefine.BOOSTER_PRE_DOUBLE_BOMB, QEraseDefine.BOOSTER_PRE_LINE_ERASE, QEraseDefine.BOOSTER_PRE_COLOR_ERASE];

    static readonly string[] BoosterCaptions = ["道具1", "道具2", "道具3"];
    static readonly string ExtraLimitNote = $"+ {LevelFiles.ExtraLimit} in the game";

    /// <summary>
    /// Kept as text so that half-typed input survives from one drawing to the next.
    /// </summary>
    string _map_width = "11", _map_height = "9", _map_limit = "20";
    bool _moveMode = true;
    bool[] _levelItems = new bool[BoosterIds.Length];

    GuiList<QLvTarget> _normalTarget = QEditorUIBuilder.BuildNormalTarget(), _specialTarget = QEditorUIBuilder.BuildSpecialTarget();
    GuiList<QLvTarget>.Item _breadTarget = new(), _bubbleTarget = new();
    EditorCollectionTarget _collectionTarget = new();
    /// <summary>
    /// _collectionTargetGroup starts true, but colours A and B are ticked too and drawn first. They
    /// bring the count to 2, so the first drawing of the goals turns it off.
    /// </summary>
    bool _normalTargetGroup = true, _collectionTargetGroup = true, _bubbleAutoCount = true;

    void ClearBasicInfo()
    {
        (_map_width, _map_height) = ("11", "9");
        (_moveMode, _map_limit) = (true, "20");
        _levelItems = new bool[BoosterIds.Length];
        // Built anew rather than unticked, which brings back the starting counts as well as the
        // ticks.
        _normalTarget = QEditorUIBuilder.BuildNormalTarget();
        _specialTarget = QEditorUIBuilder.BuildSpecialTarget();
        _breadTarget = new();
        _bubbleAutoCount = true;
    }

    /// <summary>
    /// Follows the order of BoosterIds, not the order in which the boosters were ticked.
    /// </summary>
    string[] GetUsedItems() => [.. BoosterIds.Where((_, i) => _levelItems[i])];

    void BasicInfo()
    {
        MapSize();
        GameMode();
        GameItem();
        GameTarget();
    }

    void MapSize()
    {
        using var box = _gui.Box("size");
        using var row = _gui.Row();
        _gui.Label("宽", 30);
        _map_width = _gui.Field("width", _map_width, FieldWidth);
        _gui.Space(12);
        _gui.Label("高", 30);
        _map_height = _gui.Field("height", _map_height, FieldWidth);
        _gui.Space(68);
        // Goes through Attempt because ConfirmSize throws a FormatException for a text that is no
        // number in range.
        if (_gui.Button("确认", 120)) Attempt(ConfirmSize);
    }

    /// <summary>
    /// Both numbers are parsed before SetMapSize is called, so a wrong height doesn't let a new
    /// width through.
    /// </summary>
    void ConfirmSize() => _mapController.SetMapSize(
        TypedNumber.Strict(_map_width, "宽", 1, QEditorEraseMapController.GridWidth),
        TypedNumber.Strict(_map_height, "高", 1, QEditorEraseMapController.GridHeight));

    void GameMode()
    {
        _gui.Heading("游戏模式");
        using var box = _gui.Box("mode");
        // The two rows act as one choice between moves and time. Unticking the moves makes
        // _moveMode false, and the next line then draws the time row ticked; unticking the time
        // brings the moves back in the same way, so one of the two is always on.
        _moveMode = LimitRow("步数", _moveMode);
        _moveMode = !LimitRow("时间", !_moveMode);
    }

    /// <summary>
    /// Only a ticked row draws the number. Both rows use _map_limit, so a typed 20 stays 20 when
    /// the mode changes from moves to time.
    /// </summary>
    bool LimitRow(string caption, bool isOn)
    {
        using var row = _gui.Row();
        isOn = _gui.Toggle(isOn, caption, 100);
        if (!isOn) return false;
        _map_limit = _gui.Field("limit", _map_limit, FieldWidth);
        _gui.Label(ExtraLimitNote);
        return true;
    }

    void GameItem()
    {
        _gui.Heading("游戏道具");
        using var box = _gui.Box("boosters");
        float width = ToolGui.Share(_gui.Width, _levelItems.Length);
        using var row = _gui.Row();
        for (int i = 0; i < _levelItems.Length; i++) _levelItems[i] = _gui.Toggle(_levelItems[i], BoosterCaptions[i], width);
    }

    // ---- goals

    void GameTarget()
    {
        _gui.Heading("游戏目标");
        using var box = _gui.Box("goals");
        float third = ToolGui.Share(_gui.Width, 3);
        // Starts at 0 in each drawing and is raised by TargetToggle alone; a goal drawn without
        // that method would escape the limit.
        int ticked = 0;

        ColorTargets(ref ticked);
        using (_gui.Row(nameof(QLvTarget.BREAD)))
        {
            _breadTarget.selected = TargetToggle(_breadTarget.selected, "面包", QLvTarget.BREAD, third, ref ticked);
            if (_breadTarget.selected) _breadTarget.value = _gui.Field("count", _breadTarget.value, FieldWidth);
        }
        _collectionTargetGroup = TargetToggle(_collectionTargetGroup, "掉落物", QLvTarget.COLLECTION, third, ref ticked);
        if (_collectionTargetGroup) CollectionFields(third);
        using (_gui.Grid("counted", 3))
            foreach (GuiList<QLvTarget>.Item goal in _specialTarget.items)
                goal.selected = TargetToggle(goal.selected, goal.name, goal.id, third, ref ticked);
        using (_gui.Row(nameof(QLvTarget.BUBBLE)))
        {
            _bubbleTarget.selected = TargetToggle(_bubbleTarget.selected, "泡泡", QLvTarget.BUBBLE, third, ref ticked);
            // Leaving early still closes the row and the box, as their using scopes end with the
            // method.
            if (!_bubbleTarget.selected) return;
            _bubbleAutoCount = _gui.Toggle(_bubbleAutoCount, "自动计算", third);
            if (!_bubbleAutoCount) _bubbleTarget.value = _gui.Field("count", _bubbleTarget.value, FieldWidth);
        }
    }

    void ColorTargets(ref int ticked)
    {
        _normalTargetGroup = _gui.Toggle(_normalTargetGroup, "普通元素");
        if (!_normalTargetGroup)
        {
            // The hidden goals lose their ticks so that they take none of the MaxTarget places.
            // Their counts stay and show again when the group is reopened, but the ticks don't
            // come back.
            _normalTarget.items.ForEach(static goal => goal.selected = false);
            return;
        }
        using var indented = _gui.Row();
        _gui.Space(24);
        using var grid = _gui.Grid("colors", 2);
        foreach (GuiList<QLvTarget>.Item goal in _normalTarget.items)
        {
            using var row = _gui.Row(goal.id.ToString());
            goal.selected = TargetToggle(goal.selected, goal.name, goal.id, 108, ref ticked);
            // The count can be typed before the colour is ticked, unlike bread, whose field
            // appears only with its tick.
            goal.value = _gui.Field("count", goal.value, FieldWidth);
            _gui.Space(10);
        }
    }

    void CollectionFields(float third)
    {
        EditorCollectionTarget things = _collectionTarget;
        things.total = TextFieldWithLabel(24, "收集数量", things.total);
        things.min = TextFieldWithLabel(24, "掉落阀值", things.min);
        using var row = _gui.Row();
        things.collection1 = _gui.Toggle(things.collection1, "掉落物1", third, PiecePictures.Of(QElementName.COLLECTION1));
        things.collection2 = _gui.Toggle(things.collection2, "掉落物2", third, PiecePictures.Of(QElementName.COLLECTION2));
        things.collection3 = _gui.Toggle(things.collection3, "掉落物3", third, PiecePictures.Of(QElementName.COLLECTION3));
    }

    /// <summary>When too many goals are ticked, the first ones in the panel stay.</summary>
    bool TargetToggle(bool isOn, string caption, QLvTarget goal, float width, ref int ticked)
    {
        if (!_gui.Toggle(isOn, caption, width, PiecePictures.Of(goal))) return false;
        // With COIN and TIRE ticked, ticking BREAD, which is drawn earlier, brings the count to 1;
        // COIN makes it 2, and TIRE is then turned off here.
        if (ticked == MaxTarget) return false;
        ticked++;
        return true;
    }

    string TextFieldWithLabel(float indent, string caption, string text)
    {
        // The row is named after its caption because the field in it is called "count" each time.
        using var row = _gui.Row(caption);
        _gui.Space(indent);
        _gui.Label(caption, 108);
        return _gui.Field("count", text, FieldWidth);
    }
}
