/*
 * Judges a match-3 page by tracing what its pieces could do, without playing it. Of builds one
 * review object, whose constructor turns the page into lookups, then runs the checks in turn; they
 * share those lookups and add texts to _faults, which Of returns. Checks of falling ask Sources
 * where a piece can come from and let a set of cells spread until it stops growing, while checks
 * of matches hand a colour function to Matches. OfLevel stands apart and compares the pages of one
 * level with each other.
 */
using QMatch3;

namespace FernWick.Game;

/// <summary>
/// Finds what spoils a page that could be played: goals that can't be reached, cells that stay empty, a board without a
/// first move. For whoever makes levels; the game itself asks <see cref="LevelPageFaults"/> only.
/// </summary>
public sealed class LevelPageReview
{
    const int MostGoals = 4;
    const int MostWormHoles = 20;
    const double MostBlasts = 0.05;                 // of all that falls in; with more, each blast soon brings the next one

    static readonly QElementLayer[] Covers =
        [QElementLayer.CIRRUS, QElementLayer.WOOD, QElementLayer.ICE, QElementLayer.JELLY, QElementLayer.BUBBLE];

    readonly QEraseMapData _page;
    readonly Dictionary<QElementLayer, QElementName[]> _layers;
    readonly List<QCoordinate> _cells = [];
    readonly Dictionary<QCoordinate, QCoordinate> _entrances;
    readonly List<string> _faults = [];

    LevelPageReview(QEraseMapData page)
    {
        _page = page;
        // ToDictionary throws on a repeated key, so a layer may occur only once, and a cell may be
        // the end of only one wormhole.
        _layers = page.layers.ToDictionary(data => Enum.Parse<QElementLayer>(data.layer), data => data.GetElements());
        _entrances = page.wormHole.ToDictionary(pair => pair.to, pair => pair.from);
        for (int x = 0; x < page.width; x++)
            for (int y = 0; y < page.height; y++)
                if (QEraseDefine.HasCell(page.GetElement(new QCoordinate(x, y)))) _cells.Add(new QCoordinate(x, y));
    }

    /// <summary>The faults of one page that <see cref="LevelPages.Read"/> has accepted.</summary>
    public static IReadOnlyList<string> Of(QEraseMapData page)
    {
        var review = new LevelPageReview(page);
        review.CheckFalls();
        review.CheckWays();
        review.CheckGround();
        review.CheckGoals();
        review.CheckCarpet();
        review.CheckThings();
        review.CheckMoves();
        return review._faults;
    }

    /// <summary>What the pages of one level must have in common; the main page is the last one.</summary>
    public static IEnumerable<string> OfLevel(IReadOnlyList<QEraseMapData> pages)
    {
        // These checks run only when the caller enumerates the result. A goal that pages share
        // counts once: A, B and C on one page with C and D on the next make four, which is
        // allowed.
        if (pages.SelectMany(page => page.targets).Select(target => target.name).Distinct().Count() > MostGoals)
            yield return $"targets: more than {MostGoals} different ones in all pages of a level";
        if (pages.SkipLast(1).Any(page => page.IsCoinLevel())) yield return "targets: COIN only on the last page of a level";
        if (pages.Any(page => page.mode != pages[0].mode)) yield return "mode: all pages of a level must count the same";
    }

    /// <summary>The first creator, and those that a generator names. The level editor writes twenty, used or not.</summary>
    IEnumerable<int> UsedCreators => _page.genPositions.Select(gen => gen.creator).Prepend(0).Distinct();

    void CheckFalls()
    {
        if (_page.limit < 1) Report($"limit: {_page.limit}");
        if (ColorsOf(_page.creators[0]).Count() < 3 || _page.creators[0].creatorType != 0)
            Report("creators[0]: must be a default one of three colours or more");
        foreach (int i in UsedCreators)
        {
            var creator = _page.creators[i];
            foreach (var entry in creator.elements)
                if (entry.v > 0 && RowOf(entry.k).CanDrop != 1) Report($"creators[{i}]: {entry.k} can't fall");
            // Five kinds of positive weight, three of them colours, leave two others, which
            // passes. A special creator without elements is let through.
            int others = creator.elements.Count(entry => entry.v > 0) - ColorsOf(creator).Count();
            if (creator.creatorType == 1 && creator.elements.Count > 0 && others is not (1 or 2 or 3))
                Report($"creators[{i}]: a special one has one to three kinds that are no plain colour");
        }
        // The average goes over generators, not creators, so a creator that feeds many cells
        // weighs more: shares of 0.12 and 0 at two generators give 0.06, above the limit.
        // DefaultIfEmpty supplies 0, because Average throws on an empty sequence.
        double blasts = _page.genPositions.Select(gen => BlastsOf(_page.creators[gen.creator])).DefaultIfEmpty().Average();
        if (blasts > MostBlasts)
            Report($"creators: special pieces and unlimited JAM_BAG are {blasts * 100:0} % of what falls in; "
                + $"above {MostBlasts * 100:0} % a turn or the bonus may last for minutes");
        foreach ((int x, var queue) in _page.prePlacedElement.Index())
            foreach (string name in queue.elements.Distinct())
                if (RowOf(name) is not { CanDrop: 1, Layer: QElementLayer.OBJECT }) Report($"prePlacedElement[{x}]: {name} can't fall");
    }

    void CheckWays()
    {
        foreach (var gen in _page.genPositions)
        {
            var co = new QCoordinate(gen.x, gen.y);
            if (!_cells.Contains(co)) Report($"genPositions: there is no cell at {co}");
            if (_entrances.ContainsKey(co)) Report($"genPositions: {co} is the end of a wormhole");
        }
        if (_entrances.Count > MostWormHoles) Report($"wormHole: more than {MostWormHoles}");

        // Covers are not looked at, so a cell under ice still counts as usable.
        var usable = _cells.Where(IsUsable).ToHashSet();
        var fed = _page.genPositions.Select(gen => new QCoordinate(gen.x, gen.y)).ToHashSet();
        // With a generator on top of an open column of three, the first pass adds the middle cell,
        // the second the lowest, and the third adds nothing and ends the search.
        Grow(fed, usable, (cell, reached) => Sources(cell).Any(reached.Contains));
        foreach (var co in usable.Except(fed)) Report($"layers: no piece can ever fall to {co}");
        // Usable cells all get colour 1, so Matches tests the shape of the board alone: two cells
        // cut off from the rest fit no line or square.
        foreach (var co in usable)
            if (!Matches(co, cell => usable.Contains(cell) ? 1 : 0)) Report($"layers: no match ever fits at {co}");
    }

    void CheckGround()
    {
        foreach (var co in _cells)
        {
            QElementName name = At(QElementLayer.OBJECT, co), ground = At(QElementLayer.SAND, co);
            bool isSand = RowOf(ground).Group is QElementGroup.SAND or QElementGroup.SPREAD_SAND;
            // The else keeps an ICEBERG on fixed sand from being reported twice, since its cell
            // isn't usable either.
            if (name == QElementName.ICEBERG && QEraseDefine.IsFixedElement(ground)) Report($"layers: ICEBERG at {co} stands on {ground}");
            else if (isSand && !IsUsable(co)) Report($"layers: {ground} at {co} lies under {name}, which never leaves");
            if (name == QElementName.DIAMOND && !IsFrozen(co)) Report($"layers: DIAMOND at {co} needs CIRRUS, WOOD or ICE over it");
        }
    }

    void CheckGoals()
    {
        foreach (var target in _page.targets)
        {
            var goal = Enum.Parse<QLvTarget>(target.name);
            if (target.count < 1 && goal != QLvTarget.COIN) Report($"targets: {goal} is reached before the first move");
            // The range relies on NORMAL_A to NORMAL_F standing together in the enum. Plain
            // colours must fall in, whatever lies on the board, while the next group may also be
            // met by stock: 12 SAND with 10 on the board and none falling in is reported. JAM
            // passes here, because CheckCarpet compares its count.
            bool canBeReached = goal switch
            {
                >= QLvTarget.NORMAL_A and <= QLvTarget.NORMAL_F => FallsIn(goal),
                QLvTarget.SAND or QLvTarget.TIRE or QLvTarget.BULB or QLvTarget.STATUE or QLvTarget.BALLOON or QLvTarget.JEWELRY_BOX
                    or QLvTarget.DIAMOND => FallsIn(goal) || OnBoard(goal) >= target.count,
                QLvTarget.SPREAD_SAND => OnBoard(goal) > 0,
                QLvTarget.BREAD => Holds(QElementName.BREAD_MACHINE),
                QLvTarget.BUBBLE => Holds(QElementName.BUBBLE_MACHINE) || OnBoard(goal) >= target.count,
                QLvTarget.PLANT => Plants() >= target.count,
                QLvTarget.TOWEL => Towels() >= target.count,
                QLvTarget.COLLECTION => _page.collectionTarget.isTarget && _page.collectionTarget.total == target.count,
                _ => true,
            };
            if (!canBeReached) Report($"targets: {target.count} of {goal} can't be reached");
        }
    }

    void CheckCarpet()
    {
        if (!_page.IsJamLevel()) return;
        var usable = _cells.Where(IsUsable).ToHashSet();
        if (usable.Count < _cells.Count) Report("targets: JAM can't lie under machines");
        if (usable.Any(co => At(QElementLayer.SAND, co) is not (QElementName.JAM or QElementName.EMPTY)))
            Report("layers: JAM can't lie on sand");
        // With 81 cells, 9 of them JAM, the goal must be exactly 72; a lower count is reported as
        // well as a higher one.
        int open = _cells.Count(co => At(QElementLayer.SAND, co) != QElementName.JAM);
        if (_page.targets.Exists(target => target.name == nameof(QLvTarget.JAM) && target.count != open))
            Report($"targets: JAM is {open} cells");

        // A page with a JAM_BAG on the board needs neither JAM to begin with nor a connected way
        // for it.
        if (_cells.Exists(co => RowOf(At(QElementLayer.OBJECT, co)).Group == QElementGroup.JAM_BAG)) return;
        var reached = usable.Where(co => At(QElementLayer.SAND, co) == QElementName.JAM).ToHashSet();
        if (reached.Count == 0) Report("layers: there is no JAM to begin with");
        else
        {
            Grow(reached, usable, (cell, known) => QEraseDefine.ALL_DIRS.Any(direction => known.Contains(cell + direction)));
            foreach (var co in usable.Except(reached)) Report($"layers: JAM never gets to {co}");
        }
    }

    void CheckThings()
    {
        var things = _page.collectionTarget;
        if (!things.isTarget) return;
        var lying = _cells.Where(co =>
            RowOf(At(QElementLayer.OBJECT, co)).Group is QElementGroup.COLLECTION or QElementGroup.COLLECTION_GEN).ToList();
        if (lying.Count > things.total) Report($"collectionTarget.total: {things.total}, and {lying.Count} are on the board");
        if (lying.Count < things.total && things.min < 1) Report("collectionTarget.min: must be at least 1, or the rest never falls in");

        var usable = _cells.Where(IsUsable).ToHashSet();
        // This search runs against the fall: it starts at the collecting cells and adds the usable
        // cells from which a piece can get to them.
        var leading = things.collectPos.ToHashSet();
        if (!leading.IsSubsetOf(usable)) Report("collectionTarget.collectPos: there is no cell at one of them");
        for (int before = 0; before != leading.Count;)
        {
            before = leading.Count;
            // ToList is needed because the query reads leading itself, and a set must not change
            // while it is enumerated.
            leading.UnionWith(leading.SelectMany(Sources).Where(usable.Contains).ToList());
        }
        bool hasCrates = lying.Exists(co => RowOf(At(QElementLayer.OBJECT, co)).Group == QElementGroup.COLLECTION_GEN);
        // With COLLECTION_GEN on the board, each usable cell must lead to a collecting one;
        // without it, only those where things lie or enter. Except also drops duplicates, so a
        // cell in both lists is reported once.
        foreach (var co in (hasCrates ? usable : lying.Concat(things.genPos)).Except(leading))
            Report($"collectionTarget.collectPos: from {co} nothing can fall to one");
    }

    void CheckMoves()
    {
        // Each RANDOM piece has colour -1, so three in a row would look like a match; asking for a
        // positive colour keeps them out.
        foreach (var co in _cells)
            if (ColorAt(co) > 0 && Matches(co, ColorAt)) Report($"layers: the pieces at {co} match before the first move");
        if (!_cells.Exists(HasMove)) Report("layers: there is no first move");
    }

    // Whether some swap of this cell could match, given lucky random pieces.
    bool HasMove(QCoordinate co)
    {
        int color = ColorAt(co);
        if (color == 0) return false;
        foreach (var direction in QEraseDefine.ALL_DIRS)
        {
            var end = co + direction;
            int other = ColorAt(end);
            // The lambda shows the board as if both pieces had changed places, without touching
            // the page. Fits turns each piece into 1 or 0, so that unequal values can still match:
            // when a piece of colour 2 moves to end, a 2 and a RANDOM next to it in line both give
            // 1 and complete the three. Only the match at end is tested.
            if (other != 0 && Matches(end, at => Fits(at == end ? color : at == co ? other : ColorAt(at)))) return true;
        }
        return false;

        int Fits(int found) => found != 0 && (found < 0 || color < 0 || found == color) ? 1 : 0;
    }

    /// <summary>The colour of a piece that can be matched, -1 for one that is left to chance, 0 for none.</summary>
    int ColorAt(QCoordinate co)
    {
        QElementName name = At(QElementLayer.OBJECT, co);
        // The cover goes first, so a coloured or RANDOM piece that is frozen can neither be
        // swapped nor complete a match.
        if (IsFrozen(co)) return 0;
        return name == QElementName.RANDOM ? -1 : QEraseDefine.IsNormalElement(name) ? RowOf(name).EraseColor : 0;
    }

    // A line of three or a square of one colour goes through the cell.
    static bool Matches(QCoordinate co, Func<QCoordinate, int> colorAt)
    {
        int color = colorAt(co);
        if (color == 0) return false;
        bool Is(int dx, int dy) => colorAt(new QCoordinate(co.x + dx, co.y + dy)) == color;
        // Each side tries the cell as end or middle of a row, then of a column, then as a corner
        // of the two squares on that side. From (2, 0) with side 1, a row needs (3, 0) and either
        // (4, 0) or (1, 0).
        foreach (int side in (int[])[-1, 1])
        {
            if (Is(side, 0) && (Is(2 * side, 0) || Is(-side, 0))) return true;
            if (Is(0, side) && (Is(0, 2 * side) || Is(0, -side))) return true;
            if (Is(side, 0) && (Is(0, 1) && Is(side, 1) || Is(0, -1) && Is(side, -1))) return true;
        }
        return false;
    }

    static void Grow(HashSet<QCoordinate> reached, HashSet<QCoordinate> usable, Func<QCoordinate, HashSet<QCoordinate>, bool> isReached)
    {
        // Starting at -1 forces a first pass. The loop must end, since reached never shrinks and
        // gains usable cells only.
        for (int before = -1; before != reached.Count;)
        {
            before = reached.Count;
            reached.UnionWith(usable.Where(cell => !reached.Contains(cell) && isReached(cell, reached)).ToList());
        }
    }

    IEnumerable<QCoordinate> Sources(QCoordinate co)
    {
        if (_entrances.TryGetValue(co, out var entrance)) yield return entrance;
        else
        {
            // AIR lets pieces through: with AIR at heights 5 and 6, the cell at 4 is fed from 7.
            // The loop stops at the edge of the board at the latest, where At gives NULL.
            var above = co + QDirection.TOP;
            while (At(QElementLayer.OBJECT, above) == QElementName.AIR) above += QDirection.TOP;
            yield return above;
        }
        yield return co + QDirection.LEFT_TOP;
        yield return co + QDirection.RIGHT_TOP;
    }

    /// <summary>
    /// The box test must come first, because the index alone would wrap: at width 9, x = 9 in row 0
    /// would read the first cell of row 1. A layer that the page lacks reads as EMPTY.
    /// </summary>
    QElementName At(QElementLayer layer, QCoordinate co) => !co.IsInBox(_page.width, _page.height) ? QElementName.NULL
        : _layers.TryGetValue(layer, out var names) ? names[co.x + co.y * _page.width] : QElementName.EMPTY;

    // Machines and ice makers stay for ever.
    bool IsUsable(QCoordinate co) =>
        At(QElementLayer.OBJECT, co) is not (QElementName.BREAD_MACHINE or QElementName.BUBBLE_MACHINE or QElementName.ICEBERG);

    bool IsFrozen(QCoordinate co) => Covers.Any(layer => RowOf(At(layer, co)).Frozen == 1);
    bool Holds(QElementName name) => _cells.Exists(co => At(QElementLayer.OBJECT, co) == name);

    int OnBoard(QLvTarget goal) =>
        _cells.Count(co => _layers.Values.Any(names => QTargetHelper.GetTarget(names[co.x + co.y * _page.width]) == goal));

    bool FallsIn(QLvTarget goal) => UsedCreators.SelectMany(number => _page.creators[number].elements)
        .Any(entry => entry.v > 0 && QTargetHelper.GetTarget(Enum.Parse<QElementName>(entry.k)) == goal);

    int Plants()
    {
        var dish = RowOf(nameof(QElementName.DISH));
        // If a dish is 2 by 2 with Level 3, 8 cells are 2 dishes and give 6 plants.
        return _cells.Count(co => At(QElementLayer.OBJECT, co) == QElementName.DISH) / (dish.Width * dish.Height) * dish.Level;
    }

    /// <summary>
    /// Each parameter is a set of bits and gives one towel less than it has bits set: 7 is binary
    /// 111 and gives 2. Text that is no number adds nothing.
    /// </summary>
    int Towels() => _page.FindLayer(QElementLayer.OBJECT)!.eleParams?
        .Sum(text => int.TryParse(text, out int colors) ? int.PopCount(colors) - 1 : 0) ?? 0;

    /// <summary>
    /// Weights of 95 for colours and 5 for a special piece give 0.05. The divisor is at least 1, so
    /// an empty creator gives 0 and not NaN.
    /// </summary>
    double BlastsOf(QEraseMapData.CreatorData creator) =>
        creator.elements.Where(entry => IsBlast(RowOf(entry.k).Group)).Sum(entry => entry.v)
        / Math.Max(creator.elements.Sum(entry => (double)entry.v), 1);

    /// <summary>
    /// Bags with a limit are left out, as they run out.
    /// </summary>
    bool IsBlast(QElementGroup group) =>
        QEraseDefine.IsSpecialElement(group) || (group == QElementGroup.JAM_BAG && _page.jamBagCountLimit < 0);

    static IEnumerable<string> ColorsOf(QEraseMapData.CreatorData creator) =>
        creator.elements.Where(entry => entry.v > 0 && QEraseDefine.IsNormalElement(Enum.Parse<QElementName>(entry.k)))
            .Select(entry => entry.k);

    static QTableM3Element.Entry RowOf(string name) => RowOf(Enum.Parse<QElementName>(name));

    /// <summary>
    /// A name without a row gets the row of EMPTY, so callers need no null check; that row itself
    /// must exist.
    /// </summary>
    static QTableM3Element.Entry RowOf(QElementName name) => QTableManager.Instance.GetM3ElementByID(name)
        ?? QTableManager.Instance.GetM3ElementByID(QElementName.EMPTY)!;

    void Report(string fault) => _faults.Add(fault);
}
