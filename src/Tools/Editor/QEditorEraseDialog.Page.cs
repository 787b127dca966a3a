/*
 * Turns the dialog's texts, ticks and board into one QEraseMapData, and fills them again from such
 * a page. Save reads the shared fields and throws a FormatException when a strictly read number
 * fails; Load overwrites the same fields. LossesOf joins the two: it saves what was just loaded
 * and compares the result with the loaded page. SaveCheck stands before writing and playing:
 * through CheckedPage it runs the editor's own checks, then Save, then the game's faults, and
 * hands out a page only when all of them pass.
 */
using System.Diagnostics.CodeAnalysis;
using QMatch3;
using static QMatch3.QEraseMapData;

namespace QMatch3Editor;

// The screen's texts, ticks and board as one page, and back.
public sealed partial class QEditorEraseDialog
{
    /// <summary>
    /// Upper bounds for typed numbers: the moves or seconds run from 1 to MostLimit, the
    /// collection's total and threshold from 0 to MostThings.
    /// </summary>
    const int MostLimit = 9999, MostThings = 9999;

    // ---- to a page

    /// <summary>The page as it stands. Its size is the confirmed one, and the two fields go back to that.</summary>
    /// <exception cref="FormatException">A field holds no number that makes sense; the message names it.</exception>
    public QEraseMapData Save()
    {
        // The size comes from the map, not from the two fields, so a size that was typed but not
        // confirmed is overwritten here, even if a later field makes Save throw.
        QEditorEraseMap map = _mapController.GetMap();
        (_map_width, _map_height) = ($"{map.realWidth}", $"{map.realHeight}");
        // Creators are written in list order and without gaps, because a generator cell names its
        // creator by its index; leaving one out would shift those behind it.
        var page = new QEraseMapData
        {
            width = map.realWidth,
            height = map.realHeight,
            mode = _moveMode ? QMapMode.MOVE : QMapMode.TIME,
            limit = TypedNumber.Strict(_map_limit, _moveMode ? "步数" : "时间", 1, MostLimit),
            manualCount = !_bubbleAutoCount,
            jamBagCountLimit = TypedNumber.OrZero(_jamBagCountLimit),
            itemBoosterConfig = SaveWeights(_itemBoosterMenu, WeightMenu.Booster),
            cellWeightConfig = SaveWeights(_cellWeightMenu, WeightMenu.Cell),
            collectionWeightConfig = SaveWeights(_collectionWeightMenu, WeightMenu.Collection),
            creators = [.. _dropConfigs.Select((creator, index) => SaveCreator(creator.cfg, creator.type, CreatorCaption(index)))],
            magicBoxCreator = SaveCreator(_magicBoxDropConfig, CreatorType.Default, "神秘礼盒"),
        };
        // These three calls complete the page in place. SaveTargets can still throw, so the page
        // counts as finished only when it is returned.
        SaveWormHoles(page);
        SaveTargets(page);
        _mapController.Save(page);
        return page;
    }

    /// <summary>
    /// The numbers come from the first argument; the second only picks the caption for an error,
    /// such as "权重, 田字消权重, 绿" for the second weight of the Cell map.
    /// </summary>
    ItemBoosterConfig SaveWeights(EditorItemBooster weights, WeightMenu map)
    {
        return new(Read(weights.normalWeight, "白"), Read(weights.special1Weight, "绿"), Read(weights.special2Weight, "红"));

        int Read(string text, string color) =>
            TypedNumber.Strict(text, $"权重, {_weightLayerMenu.names[(int)map]}, {color}", 0, TypedNumber.MostWeight);
    }

    /// <summary>Jelly comes last: the rules lay it over falling pieces only when it ends the list.</summary>
    static CreatorData SaveCreator(DropCfgItem[] entries, CreatorType kind, string caption) => new()
    {
        creatorType = (int)kind,
        elements =
        [
            .. from entry in entries
               where entry.TakesPart
               orderby entry.type is QElementName.JELLY_L1 or QElementName.JELLY_L2
               select new KeyValue($"{entry.type}",
                   TypedNumber.Strict(entry.weight, $"{caption}, {entry.name}", 0, TypedNumber.MostWeight)),
        ],
    };

    /// <summary>
    /// Goals are added in a fixed order: normal, bread, bubble, special, collection. Normal and
    /// bread goals take the typed count, special ones the count on the board, and bubbles either
    /// one, as _bubbleAutoCount says.
    /// </summary>
    void SaveTargets(QEraseMapData page)
    {
        foreach (var goal in _normalTarget.items.Where(goal => goal.selected)) Add(goal.id, TypedNumber.OrZero(goal.value));
        if (_breadTarget.selected) Add(QLvTarget.BREAD, TypedNumber.OrZero(_breadTarget.value));
        if (_bubbleTarget.selected)
            Add(QLvTarget.BUBBLE, _bubbleAutoCount ? CountOnBoard(QLvTarget.BUBBLE) : TypedNumber.OrZero(_bubbleTarget.value));
        foreach (var goal in _specialTarget.items.Where(goal => goal.selected)) Add(goal.id, CountOnBoard(goal.id));
        // Without the collection group, the page keeps the collectionTarget that it was created
        // with, and texts left in its fields are not read, so they can't stop the save.
        if (!_collectionTargetGroup) return;

        CollectionTarget things = page.collectionTarget;
        things.isTarget = true;
        things.total = TypedNumber.Strict(_collectionTarget.total, "收集数量", 0, MostThings);
        things.min = TypedNumber.Strict(_collectionTarget.min, "掉落阀值", 0, MostThings);
        if (_collectionTarget.collection1) things.elements.Add(nameof(QElementName.COLLECTION1));
        if (_collectionTarget.collection2) things.elements.Add(nameof(QElementName.COLLECTION2));
        if (_collectionTarget.collection3) things.elements.Add(nameof(QElementName.COLLECTION3));
        // The total is stored twice, in collectionTarget and as the count of a COLLECTION goal; a
        // change to one must reach the other.
        Add(QLvTarget.COLLECTION, things.total);

        // The goal is named by its enum text, which is what Tick looks for on loading.
        void Add(QLvTarget goal, int count) => page.targets.Add(new Target { name = goal.ToString(), count = count });
    }

    /// <summary>
    /// Jam is counted the other way round: its number is the cells that have no jam yet. Other
    /// goals are counted as pieces in the layer that belongs to them.
    /// </summary>
    int CountOnBoard(QLvTarget goal) => goal == QLvTarget.JAM
        ? _mapController.CountCellWithoutJamInMap()
        : _mapController.CountTargetInMap(QTargetHelper.GetTargetLayer(goal), goal);

    // ---- from a page

    /// <summary>Shows a page that <see cref="PageFile.ReadForEditing"/> has accepted.</summary>
    public void Load(QEraseMapData page)
    {
        // Clearing comes first because the steps below overwrite only what the page holds;
        // creators that it lacks, for example, stay as they are after this call.
        Clear();
        (_map_width, _map_height) = ($"{page.width}", $"{page.height}");
        (_moveMode, _map_limit) = (page.mode == QMapMode.MOVE, $"{page.limit}");
        _bubbleAutoCount = !page.manualCount;
        _jamBagCountLimit = $"{page.jamBagCountLimit}";
        _itemBoosterMenu = LoadWeights(page.itemBoosterConfig);
        _cellWeightMenu = LoadWeights(page.cellWeightConfig);
        _collectionWeightMenu = LoadWeights(page.collectionWeightConfig);
        _mapController.Load(page);
        LoadWormHoles(page);
        // Creators beyond the editor's own number are dropped. A page with three creators replaces
        // indexes 0 to 2 and leaves the rest alone.
        foreach ((int index, CreatorData creator) in page.creators.Take(_dropConfigs.Count).Index())
        {
            // The slot is rebuilt in the page's own kind, since the kind decides which pieces the
            // entries list. GetCreatorPoint throws for a kind that it doesn't know.
            _dropConfigs[index] = GetCreatorPoint((CreatorType)creator.creatorType, zeroWeights: true);
            LoadCreator(creator, _dropConfigs[index].cfg);
        }
        LoadCreator(page.magicBoxCreator, _magicBoxDropConfig);
        LoadTargets(page.targets);
        LoadCollectionTarget(page.collectionTarget);
    }

    static EditorItemBooster LoadWeights(ItemBoosterConfig config) =>
        new() { normalWeight = $"{config.normal}", special1Weight = $"{config.special1}", special2Weight = $"{config.special2}" };

    /// <summary>
    /// Fills the array in place; the loop goes by ref so that the weights reach the entries
    /// themselves and not copies.
    /// </summary>
    static void LoadCreator(CreatorData? creator, DropCfgItem[] entries)
    {
        foreach (ref DropCfgItem entry in entries.AsSpan())
        {
            string piece = entry.type.ToString();
            // A missing creator or piece gives "0". If a piece is listed twice, the last one
            // counts: weights 5 and then 8 show as "8". Pieces that have no entry here are passed
            // over.
            entry.weight = $"{creator?.elements.FindLast(element => element.k == piece)?.v ?? 0}";
        }
    }

    /// <summary>The counts of the goals that are counted on the board are not read.</summary>
    void LoadTargets(List<Target> targets)
    {
        // Every goal is visited, not only those in the page, so that a goal the page lacks loses
        // its tick.
        foreach (var goal in _normalTarget.items) Tick(goal, goal.id);
        foreach (var goal in _specialTarget.items) Tick(goal, goal.id);
        Tick(_breadTarget, QLvTarget.BREAD);
        Tick(_bubbleTarget, QLvTarget.BUBBLE);
        // The group has no flag in the page; it is taken as on when at least one normal goal is
        // ticked.
        _normalTargetGroup = _normalTarget.items.Exists(goal => goal.selected);

        void Tick(GuiList<QLvTarget>.Item item, QLvTarget goal)
        {
            // The last goal of that name wins. When there is none, only the tick is removed and
            // the old count text stays.
            Target? target = targets.FindLast(target => target.name == goal.ToString());
            item.selected = target is not null;
            if (target is not null) item.value = $"{target.count}";
        }
    }

    /// <summary>
    /// isTarget rules the rest: when it is false, the three ticks go off whatever elements holds,
    /// and the texts for total and threshold are left as they were.
    /// </summary>
    void LoadCollectionTarget(CollectionTarget things)
    {
        _collectionTargetGroup = things.isTarget;
        _collectionTarget.collection1 = Counts(QElementName.COLLECTION1);
        _collectionTarget.collection2 = Counts(QElementName.COLLECTION2);
        _collectionTarget.collection3 = Counts(QElementName.COLLECTION3);
        if (things.isTarget) (_collectionTarget.total, _collectionTarget.min) = ($"{things.total}", $"{things.min}");

        bool Counts(QElementName thing) => things.isTarget && things.elements.Contains(thing.ToString());
    }

    /// <summary>What saving would change of the page that was just loaded.</summary>
    List<string> LossesOf(QEraseMapData loaded)
    {
        try
        {
            // Saving straight after loading shows what the round trip alters. If a loaded number
            // is outside what Save accepts, its message becomes the only entry.
            List<string> losses = PageLosses.Between(loaded, Save());
            if (loaded.targets.Count > MaxTarget) losses.Add($"targets: {loaded.targets.Count} goals, and the editor keeps {MaxTarget}");
            return losses;
        }
        catch (FormatException e) { return [e.Message]; }
    }

    // ---- checks

    /// <summary>
    /// Whether the page may be saved or played; if not, a tip says why. What only spoils the page, such as a goal that is reached at
    /// once, shows below the board.
    /// </summary>
    public bool SaveCheck([NotNullWhen(true)] out QEraseMapData? page)
    {
        // A lambda can't capture an out parameter, so the result goes through this local. It stays
        // null when CheckedPage throws, and then the method returns false.
        QEraseMapData? sound = null;
        if (Attempt(() => sound = CheckedPage())) statusLabel.Text = LevelPageReview.Of(sound!) is [var first, ..] ? $"Note: {first}" : "";
        page = sound;
        return page is not null;
    }

    /// <summary>
    /// Gives the page or throws, with the message meant for the user. The first three checks look
    /// at the board and the lists directly and stop at the first failure; the game's faults need a
    /// finished page and are reported together.
    /// </summary>
    QEraseMapData CheckedPage()
    {
        if (!QEditorCheckUtils.CheckSpecialCreator(_mapController, _dropConfigs))
            throw new FormatException($"某个特殊掉落点的掉落的特殊元素数量不在0到{QEditorCheckUtils.MostSpecialKinds}之间");
        if (!QEditorCheckUtils.CheckIceberg(_mapController)) throw new FormatException("制冰机下面有沙地或者果酱");
        if (!QEditorCheckUtils.CheckJam(_mapController, _specialTarget))
            throw new FormatException("目标中有地毯但是盘面上却没有地毯或者地毯包");
        QEraseMapData page = Save();
        IReadOnlyList<string> faults = LevelPageFaults.Of(page);
        return faults.Count == 0 ? page : throw new FormatException(string.Join('\n', ["The game would refuse this page.", .. faults]));
    }
}
