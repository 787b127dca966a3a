/*
 * Checks a level page and returns its faults as texts; an empty list means that none was found. Of
 * makes one instance per page and runs the checks in stages, because later ones index by what
 * earlier ones have proved: first size and null entries, then the layers, then creators, wormholes
 * and goals. A stage with faults ends the run, so a repaired page may show new ones. The checks
 * share the fault list, the cells already covered, the object layer and a note of whether a gift
 * box was named.
 */
using QMatch3;

namespace FernWick.Game;

/// <summary>Finds what would break a board, or never let it come to rest. Nothing here judges whether a page is any fun.</summary>
public sealed class LevelPageFaults
{
    /// <summary>
    /// Creator numbers must lie below this as well as below the length of the list: of 25 creators,
    /// only 0 to 19 can be used.
    /// </summary>
    const int MaxCreators = 20;

    /// <summary>
    /// Looks pieces up by exact spelling, case included. Two members of the enum with one value
    /// would give the same text twice, and ToDictionary would throw.
    /// </summary>
    static readonly Dictionary<string, QElementName> Names = Enum.GetValues<QElementName>()
        .Where(name => name != QElementName.COUNT).ToDictionary(name => name.ToString());

    readonly QEraseMapData _page;
    readonly List<string> _faults = [];
    /// <summary>
    /// Keyed by the layer that a piece's row names, which need not be the layer of the page that
    /// lists it.
    /// </summary>
    readonly HashSet<(QElementLayer, QCoordinate)> _taken = [];
    /// <summary>
    /// One entry per cell, at x + y * width. Empty until CheckLayers fills it, so HasCell and Above
    /// can't be used earlier.
    /// </summary>
    QElementName[] _objects = [];
    /// <summary>
    /// Set by CheckNames for whatever field it reads, and asked for at the end of CheckCreators,
    /// after the layers, the falling pieces and the preplaced ones have been read.
    /// </summary>
    bool _hasGiftBox;

    LevelPageFaults(QEraseMapData page) => _page = page;

    /// <summary>Each fault names the field, what was found there and what would be right.</summary>
    public static IReadOnlyList<string> Of(QEraseMapData page)
    {
        var check = new LevelPageFaults(page);
        check.CheckHead();
        check.CheckForNulls();
        if (check._faults.Count > 0) return check._faults;      // all further checks depend on the size
        check.CheckLayers();
        if (check._faults.Count > 0) return check._faults;
        check.CheckCreators();
        check.CheckWormHoles();
        check.CheckGoals();
        return check._faults;
    }

    void CheckHead()
    {
        if (_page.width is < 1 or > QEraseDefine.DEFAULT_MAP_W)
            Report($"width: {_page.width} is not from 1 to {QEraseDefine.DEFAULT_MAP_W}");
        if (_page.height is < 1 or > QEraseDefine.DEFAULT_MAP_H)
            Report($"height: {_page.height} is not from 1 to {QEraseDefine.DEFAULT_MAP_H}");
        if (!Enum.IsDefined(_page.mode)) Report($"mode: {(int)_page.mode} is neither 0 (moves) nor 1 (seconds)");
    }

    // The JSON reader refuses null for a field, but not for an entry of a list.
    void CheckForNulls()
    {
        Check(_page.layers, "layers");
        Check(_page.prePlacedElement, "prePlacedElement");
        Check(_page.creators, "creators");
        Check(_page.genPositions, "genPositions");
        Check(_page.targets, "targets");
        Check(_page.magicBoxCreator?.elements, "magicBoxCreator.elements");
        // A null creator has been reported by the check of the list itself; here it only must not
        // throw.
        for (int i = 0; i < _page.creators.Count; i++) Check(_page.creators[i]?.elements, $"creators[{i}].elements");

        void Check<T>(List<T>? entries, string field) where T : class
        {
            // FindIndex gives -1 when no entry is null, and a missing list gives null; neither
            // fits the pattern. Only the first null entry of a list is reported.
            if (entries?.FindIndex(entry => entry is null) is >= 0 and int index) Report($"{field}[{index}]: null instead of a record");
        }
    }

    void CheckLayers()
    {
        var seen = new HashSet<string>();
        for (int i = 0; i < _page.layers.Count; i++)
        {
            var data = _page.layers[i];
            string field = $"layers[{i}]";
            // NULL and COUNT are members of the enum, but no layers, so they are refused by name.
            if (!IsMember<QElementLayer>(data.layer) || data.layer is "NULL" or "COUNT")
                Report($"{field}.layer: there is no layer '{data.layer}'");
            else if (!seen.Add(data.layer)) Report($"{field}.layer: {data.layer} is there twice");
            int size = _page.width * _page.height;
            if (data.elements.Count != size) Report($"{field}.elements: {data.elements.Count} entries, the board has {size} cells");
            if (data.eleParams is { Count: > 0 } && data.eleParams.Count != size)
                Report($"{field}.eleParams: {data.eleParams.Count} entries, the board has {size} cells");
            CheckNames(data.elements, $"{field}.elements", mayBeWide: true);
        }
        if (!seen.Contains(nameof(QElementLayer.OBJECT))) Report("layers: OBJECT is missing");
        // From here on lists are indexed by cell and names are looked up without a check, which
        // needs the right lengths and known pieces.
        if (_faults.Count > 0) return;

        _objects = _page.FindLayer(QElementLayer.OBJECT)!.GetElements();
        // As the board is built: what lies on top first, the objects last.
        foreach (var data in _page.layers.OrderBy(data => data.layer == nameof(QElementLayer.OBJECT))) CheckPieces(data);
    }

    void CheckPieces(QEraseMapData.LayerData data)
    {
        var names = data.GetElements();
        // Goes up each column from the left, so a wide piece is met first at its lowest, leftmost
        // cell. A 2 × 2 piece at 3,4 covers 3,4 to 4,5 and is met at 3,4 before its other cells.
        for (int x = 0; x < _page.width; x++)
            for (int y = 0; y < _page.height; y++)
            {
                int i = x + y * _page.width;
                if (!QEraseDefine.IsFixedElement(names[i])) continue;
                var row = QTableManager.Instance.GetM3ElementByID(names[i])!;
                var co = new QCoordinate(x, y);
                string place = $"layers {data.layer}: {names[i]} at {x},{y}";
                // Must run before CheckFootprint, which takes the cell. This way a wide cake is
                // checked once, at its first cell, and not again at the others.
                if (row.Group == QElementGroup.RAINBOW_CAKE && !_taken.Contains((row.Layer, co))) CheckCakeColors(data.eleParams, i, place);
                CheckFootprint(row, co, place);
            }
    }

    void CheckFootprint(QTableM3Element.Entry row, QCoordinate co, string place)
    {
        bool isWide = row.Width * row.Height > 1;
        if (isWide && _taken.Contains((row.Layer, co))) return;        // named again in each cell that it covers
        for (int x = co.x; x < co.x + row.Width; x++)
            for (int y = co.y; y < co.y + row.Height; y++)
            {
                // One missing cell is enough; the rest of the footprint is then neither checked
                // nor taken.
                if (isWide && !HasCell(x, y))
                {
                    Report($"{place}: covers {row.Width} × {row.Height} cells, and there is none at {x},{y}");
                    return;
                }
                // Add stands first so that pieces of one cell are recorded too, though only a wide
                // piece reports a clash.
                if (!_taken.Add((row.Layer, new QCoordinate(x, y))) && isWide) Report($"{place}: something else lies at {x},{y}");
            }
    }

    void CheckCakeColors(List<string?>? parameters, int i, string place)
    {
        string? text = parameters is { Count: > 0 } ? parameters[i] : null;
        // The number must be odd and from 1 to 127: 7 passes, 6 lacks the 1, and 129 is too large.
        // Missing or unreadable text fails in TryParse.
        if (!int.TryParse(text, out int colors) || (colors & 1) == 0 || colors is < 0 or > 127)
            Report($"{place}: the colours are '{text}'. Write the sum of 1 and its colours, 127 for all six");
    }

    void CheckCreators()
    {
        // Sorted, so that faults come in the order of creator numbers; each creator is checked
        // once however many cells use it.
        var used = new SortedSet<int>();
        var generators = new HashSet<QCoordinate>();
        for (int i = 0; i < _page.genPositions.Count; i++)
        {
            var gen = _page.genPositions[i];
            used.Add(gen.creator);
            if (!new QCoordinate(gen.x, gen.y).IsInBox(_page.width, _page.height))
                Report($"genPositions[{i}]: {gen.x},{gen.y} lies outside the board");
            if (!generators.Add(new QCoordinate(gen.x, gen.y))) Report($"genPositions[{i}]: {gen.x},{gen.y} is there twice");
        }
        // The first creator also serves cells left to chance, and those in front of a special creator.
        if (used.Count > 0 || _objects.Contains(QElementName.RANDOM)) used.Add(0);
        foreach (int number in used)
        {
            // The range is checked before the list is indexed. Of three creators, 0 to 2 are
            // valid.
            if (number < 0 || number >= Math.Min(_page.creators.Count, MaxCreators)) Report($"genPositions: there is no creator {number}");
            else CheckCreator(_page.creators[number], $"creators[{number}]");
        }
        // The board reads every creator, also those that nothing falls from.
        for (int i = 0; i < _page.creators.Count; i++)
            if (!used.Contains(i)) CheckSpelling([.. _page.creators[i].elements.Select(entry => entry.k)], $"creators[{i}].elements");
        // CheckColors looks names and creators up without checks and takes the last entry of a
        // list, so it would throw on a bad number, an unknown name or an empty creator.
        if (_faults.Count == 0) CheckColors();
        for (int x = 0; x < _page.prePlacedElement.Count; x++)
            CheckNames(_page.prePlacedElement[x].elements, $"prePlacedElement[{x}].elements", mayBeWide: false);

        // The level editor always writes this creator, and leaves it empty on a page without gift boxes.
        if (_page.magicBoxCreator is { elements.Count: > 0 }) CheckCreator(_page.magicBoxCreator, "magicBoxCreator");
        else if (_hasGiftBox) Report("magicBoxCreator: missing or empty, and the gift boxes hold nothing");
    }

    // Too few colours match again and again as they fall, and the player's turn never comes.
    void CheckColors()
    {
        var all = new HashSet<string>();
        // Only creators with a generator cell count. Creator 0, when added just for cells left to
        // chance, is left out.
        foreach (int number in _page.genPositions.Select(gen => gen.creator).Distinct())
        {
            var elements = _page.creators[number].elements;
            string[] kinds = [.. elements.Where(entry => entry.v > 0).Select(entry => entry.k)];
            if (kinds.Length == 0) kinds = [elements[^1].k];            // without any weights the last kind falls
            string[] colors = [.. kinds.Where(kind => QEraseDefine.IsNormalElement(Names[kind]))];
            // A single colour is a fault only if nothing else falls with it; together with another
            // kind of piece it passes here.
            if (colors.Length == 1 && kinds.Length == 1)
                Report($"creators[{number}]: nothing but {colors[0]} falls in, and always matches");
            all.UnionWith(colors);
        }
        // Counted over the whole board: one creator with colours A and B and another with B and C
        // make three, which passes. No colours at all pass too, as nothing then matches by colour.
        if (all.Count is 1 or 2) Report($"creators: {all.Count} colours fall in; with fewer than three the board never comes to rest");
    }

    void CheckCreator(QEraseMapData.CreatorData creator, string field)
    {
        if (creator.elements.Count == 0) Report($"{field}.elements: empty");
        if (creator.creatorType is not (0 or 1))
            Report($"{field}.creatorType: {creator.creatorType} is neither 0 (default) nor 1 (special)");
        CheckNames([.. creator.elements.Select(entry => entry.k)], $"{field}.elements", mayBeWide: false, mayBeMark: false);
        // A weight of 0 is allowed and means that the kind doesn't fall as long as another has a
        // weight.
        foreach (var entry in creator.elements)
            if (entry.v < 0) Report($"{field}.elements: the weight of {entry.k} is {entry.v}");
    }

    void CheckWormHoles()
    {
        // Maps the end of a wormhole to its start, so that the way of a falling piece can be
        // followed backwards.
        var entrances = new Dictionary<QCoordinate, QCoordinate>();
        for (int i = 0; i < _page.wormHole.Count; i++)
        {
            var (from, to) = (_page.wormHole[i].from, _page.wormHole[i].to);
            if (!HasCell(from.x, from.y) || !HasCell(to.x, to.y))
                Report($"wormHole[{i}]: from {from} to {to}, and there is no cell at one end");
            if (!entrances.TryAdd(to, from)) Report($"wormHole[{i}].to: {to} is the end of two wormholes");
        }
        // Walks upstream from each exit, through the wormhole or to the cell above, until it
        // leaves the cells or meets one twice. With a wormhole from 2,1 to 2,5 the walk goes 2,5,
        // 2,1, 2,2 and up to 2,5 again: a loop.
        foreach (QCoordinate exit in entrances.Keys)
        {
            var way = new HashSet<QCoordinate>();
            QCoordinate co = exit;
            while (HasCell(co.x, co.y) && way.Add(co)) co = entrances.TryGetValue(co, out var entrance) ? entrance : Above(co);
            // A walk caught in a loop further up stops at another cell, and that loop is reported
            // from its own exit. The count rules out an exit without a cell, where the walk never
            // began.
            if (co == exit && way.Count > 0) Report($"wormHole: the one that ends at {exit} feeds itself");
        }
    }

    /// <summary>
    /// Steps at least once and skips AIR. Above the top row it returns a y equal to the height,
    /// where HasCell is false and the walk ends. The x must lie on the board.
    /// </summary>
    QCoordinate Above(QCoordinate co)
    {
        do co += QDirection.TOP;
        while (co.y < _page.height && _objects[co.x + co.y * _page.width] == QElementName.AIR);
        return co;
    }

    void CheckGoals()
    {
        for (int i = 0; i < _page.targets.Count; i++)
        {
            var target = _page.targets[i];
            if (!IsMember<QLvTarget>(target.name) || target.name == "NULL") Report($"targets[{i}].name: there is no goal '{target.name}'");
        }
        if (_page.IsJamLevel() && _page.GetLayer(QElementLayer.SAND) == null)
            Report("layers: the goal JAM needs a SAND layer; it may be EMPTY");
        List<string> things = _page.collectionTarget.elements;
        // When collecting is no goal the names must still be known pieces, but the list may be
        // empty and may hold wide pieces or marks.
        if (!_page.collectionTarget.isTarget) CheckSpelling(things, "collectionTarget.elements");
        else if (things.Count == 0) Report("collectionTarget.elements: empty");
        else CheckNames(things, "collectionTarget.elements", mayBeWide: false, mayBeMark: false);
    }

    /// <summary>False when one of the texts is no name of a piece.</summary>
    bool CheckSpelling(List<string> texts, string field)
    {
        // Compares counts, so that faults found earlier don't make these names look wrong.
        int known = _faults.Count;
        for (int i = 0; i < texts.Count; i++)
            if (texts[i] == null || !Names.ContainsKey(texts[i])) Report($"{field}[{i}]: there is no piece '{texts[i]}'");
        return _faults.Count == known;
    }

    void CheckNames(List<string> texts, string field, bool mayBeWide, bool mayBeMark = true)
    {
        // The lookup below would throw on an unknown name, so one misspelt entry puts off the
        // other checks of the whole list.
        if (!CheckSpelling(texts, field)) return;
        for (int i = 0; i < texts.Count; i++)
        {
            QElementName name = Names[texts[i]];
            if (!QEraseDefine.IsFixedElement(name))
            {
                if (!mayBeMark) Report($"{field}[{i}]: {name} is no piece");
                continue;
            }
            var row = QTableManager.Instance.GetM3ElementByID(name);
            if (row == null) Report($"{field}[{i}]: {name} has no row in m3_element");
            else if (!mayBeWide && row.Width * row.Height > 1) Report($"{field}[{i}]: {name} is wider than a cell and can't fall");
            // A name without a row counts as no gift box, and once set the note stays set.
            _hasGiftBox |= row?.Group == QElementGroup.GIFT_BOX;
        }
    }

    /// <summary>
    /// Compares with the names themselves, because parsing would also accept a number written as
    /// text, such as "3".
    /// </summary>
    static bool IsMember<T>(string text) where T : struct, Enum => Enum.GetNames<T>().Contains(text);

    /// <summary>
    /// The box test comes first and keeps the index within the object layer.
    /// </summary>
    bool HasCell(int x, int y) =>
        new QCoordinate(x, y).IsInBox(_page.width, _page.height) && QEraseDefine.HasCell(_objects[x + y * _page.width]);

    void Report(string fault) => _faults.Add(fault);
}
