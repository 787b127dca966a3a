/*
 * Draws the tool area above the board and keeps the choices made there. ItemMenu draws the layer
 * tabs and then the tools of the chosen tab: object groups with their palettes, wormholes,
 * weights, or a plain palette from _layerMenus. Each draw method also takes in clicks and typing,
 * and stores the result in the menu or weights object that it was given. The weights and the jam
 * bag limit stay as raw text here; they become numbers only when the page is saved.
 */
using System.Runtime.InteropServices;
using QMatch3;
using static QMatch3.QElementName;
using static QMatch3Editor.QEditorUIBuilder;
using Group = QMatch3Editor.Editor_Element_Group;

namespace QMatch3Editor;

// The tabs and palettes above the board, which choose what a click on a cell does.
public sealed partial class QEditorEraseDialog
{
    /// <summary>
    /// The values serve as indexes into _weightLayerMenu.names when a weight error is worded, so
    /// their order must match that list.
    /// </summary>
    public enum WeightMenu { Booster, Cell, Collection }
    /// <summary>
    /// Each kind of mark has two entries, one that sets it and one that takes it away, since these
    /// tools have no EMPTY piece to erase with.
    /// </summary>
    public enum Editor_Other_Layer { Gen, RemoveGen, CollectionGen, RemoveCollectionGen, CollectPoint, RemoveCollectPoint }

    /// <summary>
    /// The field's first text, and what a new page puts back. ClearWeights doesn't touch the limit.
    /// </summary>
    const string NoJamBagLimit = "-1";
    const int GroupsPerRow = 7;
    const float PaletteButtonWidth = 128, WeightWidth = 120;

    /// <summary>
    /// A tab added here needs its own case in ItemMenu or an entry in _layerMenus; otherwise the
    /// lookup throws as soon as the tab is chosen.
    /// </summary>
    readonly GuiList<Editor_Layer> _layerMenu = new(
        ("元素", Editor_Layer.Object), ("沙地", Editor_Layer.Sand), ("藤蔓", Editor_Layer.Cirrus), ("冰块", Editor_Layer.Jelly),
        ("蜂蜜", Editor_Layer.Ice), ("木板", Editor_Layer.Wood), ("泡泡", Editor_Layer.Bubble), ("传送门", Editor_Layer.WormHole),
        ("权重", Editor_Layer.Weight), ("其它", Editor_Layer.Other));

    readonly GuiList<Group> _objectGroupMenu = BuildObjectMenu();

    /// <summary>
    /// Every group that _objectGroupMenu offers needs a key here, or ObjectPalette throws. Each
    /// group has a list of its own, so its chosen piece is still there after a visit to another
    /// group.
    /// </summary>
    readonly Dictionary<Group, GuiList<QElementName>> _objectMenus = new()
    {
        [Group.Cell] = BuildObjectCellMenu(),
        [Group.Normal] = BuildObjectNormalMenu(),
        [Group.Booster] = BuildObjectBoosterMenu(),
        [Group.EnergyBomb] = BuildObjectEnergyBombMenu(),
        [Group.Collection] = BuildObjectCollectionMenu(),
        [Group.Stone] = BuildObjectStoneMenu(),
        [Group.Statue] = BuildObjectStatueMenu(),
        [Group.Bulb] = BuildObjectBulbMenu(),
        [Group.Hanoi] = BuildObjectHanoiMenu(),
        [Group.RainBowCake] = BuildObjectRainbowCakeMenu(),
        [Group.GiftBox] = BuildObjectGiftBoxMenu(),
        [Group.JamBag] = BuildObjectJamBagMenu(),
        [Group.JewelryBox] = BuildObjectJewelryBoxMenu(),
        [Group.Other] = BuildObjectOtherMenu(),
    };

    /// <summary>The tabs that paint what lies over or under the objects. EMPTY takes the layer's piece away.</summary>
    readonly Dictionary<Editor_Layer, (QElementLayer Layer, GuiList<QElementName> Palette)> _layerMenus = new()
    {
        [Editor_Layer.Sand] = (QElementLayer.SAND,
            new(("沙地1", SAND_L1), ("沙地2", SAND_L2), ("沙地3", SAND_L3), ("果酱", JAM), ("扩散沙地", SPREAD_SAND), ("删除", EMPTY))),
        [Editor_Layer.Cirrus] = (QElementLayer.CIRRUS, BuildCirrusMenu()),
        [Editor_Layer.Jelly] = (QElementLayer.JELLY, new(("冰块1", JELLY_L1), ("冰块2", JELLY_L2), ("删除", EMPTY))),
        [Editor_Layer.Ice] = (QElementLayer.ICE, BuildIceMenu()),
        [Editor_Layer.Wood] = (QElementLayer.WOOD, new(("木板1层", WOOD_1), ("木板2层", WOOD_2), ("木板3层", WOOD_3), ("删除", EMPTY))),
        [Editor_Layer.Bubble] = (QElementLayer.BUBBLE, BuildBubbleMenu()),
    };

    /// <summary>
    /// Keep this in the order of WeightMenu: SaveWeights finds the caption by the enum's number, so
    /// Cell, which is 1, must be the second entry.
    /// </summary>
    readonly GuiList<WeightMenu> _weightLayerMenu =
        new(("预埋道具", WeightMenu.Booster), ("田字消权重", WeightMenu.Cell), ("掉落物生成", WeightMenu.Collection));

    readonly GuiList<Editor_Other_Layer> _otherLayerMenu = new(
        ("生成点+", Editor_Other_Layer.Gen), ("生成点-", Editor_Other_Layer.RemoveGen),
        ("收集生成+", Editor_Other_Layer.CollectionGen), ("收集生成-", Editor_Other_Layer.RemoveCollectionGen),
        ("收集点+", Editor_Other_Layer.CollectPoint), ("收集点-", Editor_Other_Layer.RemoveCollectPoint));

    EditorItemBooster _itemBoosterMenu = new();
    /// <summary>
    /// Only the first two weights are set; the third keeps the default of EditorItemBooster.
    /// </summary>
    EditorItemBooster _cellWeightMenu = new() { normalWeight = "10", special1Weight = "1" };
    EditorItemBooster _collectionWeightMenu = new() { normalWeight = "10", special1Weight = "1" };
    string _jamBagCountLimit = NoJamBagLimit;

    GuiList<QElementName> ObjectPalette => _objectMenus[_objectGroupMenu.GetId()];

    /// <summary>
    /// Gives the weights object of the chosen map, which GUIItemGen then edits. The last arm stands
    /// for Collection and would also catch a new map.
    /// </summary>
    EditorItemBooster ChosenWeights => _weightLayerMenu.GetId() switch
    {
        WeightMenu.Booster => _itemBoosterMenu,
        WeightMenu.Cell => _cellWeightMenu,
        _ => _collectionWeightMenu,
    };

    /// <summary>All three begin with the boosters' weights; at the editor's start the other two have their own.</summary>
    void ClearWeights()
    {
        // New objects also forget the chosen brush colour, not only the weights.
        _itemBoosterMenu = new();
        _cellWeightMenu = new();
        _collectionWeightMenu = new();
        _weightLayerMenu.currentIndex = 0;
    }

    void ItemMenu()
    {
        // The tabs are drawn before the switch reads the choice, so a click shows the new tab's
        // tools in the same pass.
        Tabs("layers", _layerMenu, _gui.Width);
        _gui.Space(0);
        switch (_layerMenu.GetId())
        {
            case Editor_Layer.Object: ElementGroup(); break;
            case Editor_Layer.WormHole: GUIWormHole(); break;
            case Editor_Layer.Weight: WeightTools(); break;
            case Editor_Layer.Other: ToolBarMenu(_otherLayerMenu); break;
            // Takes the tabs that have no case above; for those the dictionary must hold a
            // palette.
            case var tab: ToolBarMenu(_layerMenus[tab].Palette); break;
        }
        if (HintFor(_layerMenu.GetId()) is not { } hint) return;
        _gui.Space(0);
        _gui.Text("hint", hint, "tool.toolSoft");
    }

    /// <summary>
    /// Null means no hint, and ItemMenu then leaves out the space as well. The last arm serves the
    /// tabs that paint a layer over or under the objects.
    /// </summary>
    static string? HintFor(Editor_Layer tab) => tab switch
    {
        Editor_Layer.Object or Editor_Layer.Weight => null,
        Editor_Layer.WormHole => "What falls out of a pair's 起点 comes back at its 终点. The list of numbers also has 删除.",
        Editor_Layer.Other => "生成点+ gives a cell the creator that is chosen on the page 掉落.",
        _ => "Click or drag over the cells. Their objects stay where they are.",
    };

    void ElementGroup()
    {
        // The group is settled first because ObjectPalette depends on it; the palette drawn below
        // already belongs to a group clicked in this pass.
        _objectGroupMenu.currentIndex = ToolbarWithFixItem(_objectGroupMenu.names, GroupsPerRow, _objectGroupMenu.currentIndex);
        using var row = _gui.Row();
        // The rainbow cake's pieces are ticked one by one and several may be on; in the other
        // groups one piece is chosen at a time.
        if (_objectGroupMenu.GetId() == Group.RainBowCake) ToggleMenu(ObjectPalette);
        else ToolBarMenu(ObjectPalette);
        if (_objectGroupMenu.GetId() != Group.JamBag) return;
        _gui.Space(16);
        _gui.Label("最大掉落数量:");
        _jamBagCountLimit = _gui.Field("jamBagCountLimit", _jamBagCountLimit, 100);
    }

    /// <summary>The overlay of the map that was chosen last stays on the board under the other tabs.</summary>
    void WeightTools()
    {
        // Must come before ChosenWeights is read, or the fields below would still show the former
        // map for one pass.
        Tabs("weightMaps", _weightLayerMenu, 600);
        GUIItemGen(ChosenWeights);
        WeightMenu map = _weightLayerMenu.GetId();
        // At most one of the three comparisons is true, so turning on one overlay turns off the
        // other two.
        _mapController.SetItemBoosterDisplay(map == WeightMenu.Booster);
        _mapController.SetCellWeightDisplay(map == WeightMenu.Cell);
        _mapController.SetCollectionWeightDisplay(map == WeightMenu.Collection);
    }

    /// <summary>The three colours that a click paints, and below each the weight of its cells.</summary>
    void GUIItemGen(EditorItemBooster weights)
    {
        // The brushes are as wide as the three fields below plus 12 for the gaps: 3 * 120 + 12 =
        // 372. That keeps each colour above its weight.
        weights.selectedIndex = _gui.Toolbar("brushes", ["白", "绿", "红"], weights.selectedIndex, 3 * WeightWidth + 12);
        // The row is named after the map, so that the equally named fields of the three maps don't
        // share one row name.
        using var row = _gui.Row(_weightLayerMenu.GetId().ToString());
        weights.normalWeight = _gui.Field("normal", weights.normalWeight, WeightWidth);
        weights.special1Weight = _gui.Field("special1", weights.special1Weight, WeightWidth);
        weights.special2Weight = _gui.Field("special2", weights.special2Weight, WeightWidth);
    }

    // ---- the ways to draw a list

    void Tabs<T>(string name, GuiList<T> menu, float width) where T : struct, Enum =>
        menu.currentIndex = _gui.Toolbar(name, CollectionsMarshal.AsSpan(menu.names), menu.currentIndex, width);

    /// <summary>One choice among many captions, in rows of so many.</summary>
    int ToolbarWithFixItem(List<string> captions, int perRow, int index)
    {
        // Read before the grid opens, so the shares are reckoned from the width around it.
        float width = _gui.Width;
        int chosen = index;
        using var box = _gui.Grid("groups", perRow);
        // The loop goes on after a click, because stopping would leave the remaining buttons
        // undrawn. Without a click the old index is returned.
        for (int i = 0; i < captions.Count; i++)
            if (_gui.Button(captions[i], ToolGui.Share(width, perRow), isLit: i == index)) chosen = i;
        return chosen;
    }

    void ToolBarMenu<T>(GuiList<T> menu) where T : struct, Enum
    {
        using var row = _gui.Row("palette");
        // The old index is kept for the highlight. If 3 was chosen and 1 is clicked, button 1 is
        // already drawn unlit; comparing with the changed index would leave 3 unlit too, and
        // nothing would be lit in this pass.
        int current = menu.currentIndex;
        for (int i = 0; i < menu.count; i++)
            if (_gui.PaletteButton(menu.names[i], PiecePictures.Of(menu.GetId(i)), PaletteButtonWidth, i == current)) menu.currentIndex = i;
    }

    void ToggleMenu<T>(GuiList<T> menu) where T : struct, Enum
    {
        using var row = _gui.Row("palette");
        // Each item keeps its own tick, and currentIndex plays no part, so whoever reads this list
        // must go by selected.
        foreach (GuiList<T>.Item item in menu.items) item.selected = _gui.Toggle(item.selected, item.name, 150, PiecePictures.Of(item.id));
    }
}
