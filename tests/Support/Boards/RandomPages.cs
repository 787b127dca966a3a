/*
 * Builds level pages from random numbers by trial: Next lets Invent fill a new page and repeats
 * this until LevelPageFaults has no objection. The steps of Invent depend on their order, because
 * generators need the finished OBJECT layer and the creators, and the goals need the generators.
 * All of them write to the shared _page and draw from the one Random, so moving a draw changes the
 * pages of all seeds.
 */
using System.Globalization;
using QMatch3;

namespace FernWick.Support;

/// <summary>Invents level pages: any size and shape, every kind of piece, cover and ground, all of them valid.</summary>
sealed class RandomPages(Random random)
{
    static readonly QTableM3Element.Entry[] Kinds =
        [.. QTableManager.Instance.GetM3Element().entries.Where(kind => QEraseDefine.IsFixedElement(kind.Id))];

    /// <summary>
    /// Must stay below Kinds, as static fields are initialized in the order of the text.
    /// </summary>
    static readonly QTableM3Element.Entry[] Droppable =
        [.. Kinds.Where(kind => kind is { CanDrop: 1, Width: 1, Height: 1, Layer: QElementLayer.OBJECT })];

    QEraseMapData _page = new();

    /// <summary>The same random numbers make the same page.</summary>
    public QEraseMapData Next()
    {
        // Each try goes on with the next random numbers and a new page object, so pages handed out
        // before stay untouched.
        do Invent();
        while (LevelPageFaults.Of(_page).Count > 0);        // mostly wormholes that feed themselves
        return _page;
    }

    void Invent()
    {
        // The upper bound of Random.Next is exclusive, hence the + 1 to reach the full size.
        _page = new QEraseMapData
        {
            width = random.Next(3, QEraseDefine.DEFAULT_MAP_W + 1),
            height = random.Next(3, QEraseDefine.DEFAULT_MAP_H + 1),
            mode = Chance(0.1) ? QMapMode.TIME : QMapMode.MOVE,
            limit = random.Next(1, 25),
            jamBagCountLimit = random.Next(-1, 4),
            magicBoxCreator = Creator(random.Next(1, 4)),
            itemBoosterConfig = new(random.Next(0, 11), 0, 0),
        };
        AddLayers();
        int colors = random.Next(3, 7);
        // At least one, because AddWays gives each generator the index of a creator.
        for (int i = random.Next(1, 4); i > 0; i--) _page.creators.Add(Creator(colors));
        AddWays();
        AddGoals();
    }

    void AddLayers()
    {
        int size = _page.width * _page.height;
        // Drawn once for the page, so that some pages come out nearly plain and others crowded.
        double holes = random.NextDouble() * 0.2, objects = random.NextDouble() * 0.4;
        // Cells are indexed by x + y * width. RANDOM also marks a cell as free for Place.
        string[] board = [.. Enumerable.Repeat("RANDOM", size)];
        string[] parameters = [.. Enumerable.Repeat("", size)];
        for (int i = 0; i < size; i++)
        {
            if (Chance(holes)) board[i] = Chance(0.5) ? "NULL" : "AIR";
            else if (Chance(0.05)) board[i] = "EMPTY";
            else if (Chance(objects)) Place(board, parameters, i % _page.width, i / _page.width);
        }
        _page.layers.Add(new() { layer = "OBJECT", elements = [.. board], eleParams = [.. parameters] });

        foreach (var cover in Kinds.Where(kind => kind.Layer != QElementLayer.OBJECT).GroupBy(kind => kind.Layer))
        {
            if (!Chance(0.4)) continue;
            double share = random.NextDouble() * 0.4;
            var kinds = cover.ToArray();
            _page.layers.Add(new()
            {
                layer = cover.Key.ToString(),
                elements = [.. board.Select(_ => Chance(share) ? Pick(kinds).Id.ToString() : "EMPTY")],
            });
        }
        // Readers of a page must find a layer by its name and not by its position, as AddWays
        // does.
        if (Chance(0.5)) _page.layers.Reverse();
    }

    void Place(string[] board, string[] parameters, int x, int y)
    {
        var kind = Pick(Kinds);
        // A kind of another layer, or one that would stick out, places nothing, so fewer pieces
        // appear than the share drawn.
        if (kind.Layer != QElementLayer.OBJECT || x + kind.Width > _page.width || y + kind.Height > _page.height) return;
        // On a board 7 wide, a piece of 2 by 2 at (3, 1) takes the indexes 10, 17, 11 and 18.
        var cells = from dx in Enumerable.Range(0, kind.Width)
                    from dy in Enumerable.Range(0, kind.Height)
                    select x + dx + (y + dy) * _page.width;
        if (cells.Any(i => board[i] != "RANDOM")) return;
        foreach (int i in cells) board[i] = kind.Id.ToString();
        // Only the corner cell with the lowest x and y gets the parameter, an odd number from 3 to
        // 127.
        parameters[x + y * _page.width] = (1 + 2 * random.Next(1, 64)).ToString(CultureInfo.InvariantCulture);
    }

    QEraseMapData.CreatorData Creator(int colors)
    {
        var creator = new QEraseMapData.CreatorData { creatorType = Chance(0.2) ? 1 : 0 };
        // Relies on the values after NORMAL_A being consecutive: three colors are NORMAL_A and the
        // next two.
        for (int i = 0; i < colors; i++) creator.elements.Add(new((QElementName.NORMAL_A + (uint)i).ToString(), 20));
        if (Chance(0.5))
            for (int i = 0; i < 3; i++) creator.elements.Add(new(Pick(Droppable).Id.ToString(), random.Next(0, 6)));
        if (Chance(0.2)) creator.elements.Add(new("JELLY_L1", random.Next(0, 101)));
        if (Chance(0.1)) creator.elements.Add(new("JELLY_L2", random.Next(0, 101)));
        return creator;
    }

    void AddWays()
    {
        for (int x = 0; x < _page.width; x++)
        {
            // The generator belongs on the highest cell that isn't a hole: with NULL at 8 and AIR
            // at 7, top becomes 6. It stops at 0 even if that is a hole too.
            int top = _page.height - 1;
            while (top > 0 && _page.layers.Find(data => data.layer == "OBJECT")!.elements[x + top * _page.width] is "NULL" or "AIR") top--;
            if (Chance(0.9)) _page.genPositions.Add(new(x, top, random.Next(_page.creators.Count)));
            // Added for each column, even when empty, so that the index in the list stays the
            // column.
            _page.prePlacedElement.Add(
                new([.. Enumerable.Range(0, random.Next(3)).Select(_ => Chance(0.3) ? "RANDOM" : Pick(Droppable).Id.ToString())]));
        }
        if (!Chance(0.2)) return;
        for (int i = random.Next(1, 4); i > 0; i--)
            _page.wormHole.Add(new() { from = Cell(), to = Cell() });
    }

    void AddGoals()
    {
        // The range [1..] leaves out the enum's lowest value. The same goal may be drawn twice.
        for (int i = random.Next(1, 5); i > 0; i--)
            _page.targets.Add(new() { name = Pick(Enum.GetValues<QLvTarget>()[1..]).ToString(), count = random.Next(1, 30) });
        // Asked only once the targets are in. A carpet level gets an empty SAND layer if AddLayers
        // made none.
        if (_page.IsJamLevel() && _page.GetLayer(QElementLayer.SAND) == null)
            _page.layers.Add(new() { layer = "SAND", elements = [.. Enumerable.Repeat("EMPTY", _page.width * _page.height)] });
        if (!Chance(0.3)) return;
        _page.collectionTarget = new()
        {
            isTarget = true,
            total = random.Next(1, 8),
            min = random.Next(0, 4),
            elements = ["COLLECTION1", "COLLECTION3"],
            genPos = [.. _page.genPositions.Select(gen => new QCoordinate(gen.x, gen.y))],
            collectPos = [.. Enumerable.Range(0, _page.width).Select(x => new QCoordinate(x, 0))],
        };
    }

    QCoordinate Cell() => new(random.Next(_page.width), random.Next(_page.height));
    bool Chance(double share) => random.NextDouble() < share;
    /// <summary>
    /// The array must not be empty, or the index 0 is out of range.
    /// </summary>
    T Pick<T>(T[] from) => from[random.Next(from.Length)];
}
