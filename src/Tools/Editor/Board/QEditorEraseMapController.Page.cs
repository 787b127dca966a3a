/*
 * Moves the whole edited board, with its weights and queues of pieces, into a page and back, and
 * counts goals on it. Save reads the model and the controller's tables. Load begins with a fresh
 * board, fills the model without drawing, then draws it cell by cell; weights and queues go
 * through the setters, which update model and view together. The counts read the model alone.
 */
using System.Globalization;
using QMatch3;

namespace QMatch3Editor;

// The board as the fields of a page and back, and the goals that are counted on it.
public sealed partial class QEditorEraseMapController
{
    /// <summary>Adds the board to a page that has its goals already: a jam goal needs a layer to lay its jam in.</summary>
    public void Save(QEraseMapData page)
    {
        _eraseMap.Save(page);
        SaveWeights(_cellWeights, page.cellWeightConfig);
        SaveWeights(_itemBoosters, page.itemBoosterConfig);
        SaveWeights(_collectionWeights, page.collectionWeightConfig);
        for (int x = 0; x < _editWidth; x++)
        {
            // A queue ends at its first empty place: with places 0, 1 and 3 filled, 0 and 1 are
            // written.
            var queue = new List<string>();
            while (queue.Count < _editHeight && _prePlacedItems.Get(x, queue.Count) is { } piece) queue.Add(piece.name.ToString());
            // An empty queue is added too, because Load takes a list's position as its column.
            page.prePlacedElement.Add(new(queue));
        }
    }

    /// <summary>
    /// Class 0 isn't written; a cell in neither list is normal.
    /// </summary>
    void SaveWeights(QMapUtil<int> classes, QEraseMapData.ItemBoosterConfig config)
    {
        config.special1Cells.AddRange(_eraseMap.EditedArea.Where(co => classes.Get(co.x, co.y) == 1));
        config.special2Cells.AddRange(_eraseMap.EditedArea.Where(co => classes.Get(co.x, co.y) == 2));
    }

    public void Load(QEraseMapData page)
    {
        // Also resets weights and queues, so nothing of the previous level is left where the page
        // is silent.
        InitMap();
        _eraseMap.Load(page);
        // The map's Load leaves the view alone, so ground and cells are brought up to date here.
        _eraseMapBoard.SyncMapSize(_eraseMap);
        foreach (QCoordinate co in _eraseMap.Grid) ShowCell(co);
        LoadWeights(page.cellWeightConfig, SetCellWeightType);
        LoadWeights(page.itemBoosterConfig, SetItemBoosterType);
        LoadWeights(page.collectionWeightConfig, SetCollectionWeightType);
        // Comes after the map's Load, as queued pieces are drawn above the page's real height.
        // Lists beyond the page's width are skipped.
        foreach ((int x, QEraseMapData.PrePlaceList queue) in page.prePlacedElement.Take(_editWidth).Index())
            foreach ((int place, QElementName name) in queue.GetElements().Index())
                SetPrePlaceElement(new(x, place), name);
    }

    void ShowCell(QCoordinate co)
    {
        // Null means a hole, which has nothing to show.
        if (_eraseMap.GetExtraInfo(co) is not { } info) return;
        foreach (QElementLayer layer in QEditorEraseMap.Layers) _eraseMapBoard.ShowPiece(_eraseMap.PieceAt(co, layer));
        _eraseMapBoard.SetDrop(co, info.dropIndex, info.type);
        _eraseMapBoard.SetCollectPoint(co, info.collectPoint);
        _eraseMapBoard.SetCollectionDrop(co, info.collectionDrop);
    }

    static void LoadWeights(QEraseMapData.ItemBoosterConfig config, Action<QCoordinate, int> setClass)
    {
        foreach (QCoordinate co in config.special1Cells) setClass(co, 1);
        // Runs second, so a cell named in both lists ends in class 2.
        foreach (QCoordinate co in config.special2Cells) setClass(co, 2);
    }

    // ---- counting

    /// <summary>The goal of a jam level: every cell that is neither hole nor air and has no jam yet.</summary>
    public int CountCellWithoutJamInMap() => _eraseMap.EditedArea.Count(co => _eraseMap.IsInside(co)
        && _eraseMap.PieceAt(co, QElementLayer.OBJECT)?.name != QElementName.AIR
        && _eraseMap.PieceAt(co, QElementLayer.SAND)?.name != QElementName.JAM);

    /// <summary>
    /// A wide piece lies in each cell that it covers but counts only at its own coordinate, so a 2
    /// × 2 piece counts once.
    /// </summary>
    public int CountTargetInMap(QElementLayer layer, QLvTarget target) =>
        _eraseMap.EditedArea.Sum(co => _eraseMap.PieceAt(co, layer) is { } piece && piece.coordinate == co ? Worth(piece, target) : 0);

    /// <summary>
    /// A dish counts by its level. A rainbow cake counts the bits set in its parameter apart from
    /// None, so three such bits are worth 3; a parameter that is no whole number throws.
    /// </summary>
    static int Worth(QEraseElement piece, QLvTarget target) => (target, piece.name) switch
    {
        (QLvTarget.PLANT, QElementName.DISH) => piece.level,
        (QLvTarget.TOWEL, QElementName.RAINBOW_CAKE) =>
            int.PopCount(int.Parse(piece.param!, CultureInfo.InvariantCulture) & ~(int)RainBowColor.None),
        _ => QTargetHelper.GetTarget(piece.name) == target ? 1 : 0,
    };
}
