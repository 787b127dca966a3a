/*
 * Compares a page as read with the page as saved by writing both as pairs of field name and text
 * and comparing the texts. Between drives this: Fields lists the pairs, and the Describe overloads
 * and Sorted write contents so that differences without meaning give equal text. The comparison
 * goes from the file's side, so a field name that only the saved page has is not reported.
 */
using QMatch3;

namespace QMatch3Editor;

/// <summary>Tells what a page loses on its way through the editor. The order within a list, and empty lists, count for nothing.</summary>
static class PageLosses
{
    /// <summary>
    /// Counts both texts together: 50 and 30 characters are quoted, 50 and 31 give only the field's
    /// name.
    /// </summary>
    const int LongestQuote = 80;

    /// <summary>One line for each field of the file that the saved page has otherwise.</summary>
    public static List<string> Between(QEraseMapData file, QEraseMapData saved)
    {
        // Field names must differ within the saved page, since ToDictionary throws on a duplicate
        // key.
        Dictionary<string, string> after = Fields(saved).ToDictionary();
        var losses = new List<string>();
        foreach ((string field, string was) in Fields(file))
        {
            // A field missing from the saved page counts as empty text, so dropping an empty layer
            // or creator is no loss.
            string becomes = after.GetValueOrDefault(field, "");
            if (becomes != was) losses.Add(was.Length + becomes.Length > LongestQuote ? field : $"{field}: '{was}' becomes '{becomes}'");
        }
        return losses;
    }

    /// <summary>
    /// Only what is yielded here is compared; a new member of the page goes unnoticed until it gets
    /// a line. The order here is also the order of the report.
    /// </summary>
    static IEnumerable<(string Field, string Content)> Fields(QEraseMapData page)
    {
        yield return ("size", $"{page.width} × {page.height}");
        yield return ("limit", $"{page.limit} {page.mode}");
        // Keyed by the layer's name rather than its index, so layers may change places.
        foreach (QEraseMapData.LayerData layer in page.layers) yield return ($"layers {layer.layer}", Describe(layer));
        // Joined in its own order and not passed through Sorted, so two pieces that swap places in
        // a queue do count.
        foreach ((int x, var queue) in page.prePlacedElement.Index())
            yield return ($"prePlacedElement[{x}]", string.Join(", ", queue.elements));
        foreach ((int i, var creator) in page.creators.Index()) yield return ($"creators[{i}]", Describe(creator));
        yield return ("magicBoxCreator", Describe(page.magicBoxCreator));
        yield return ("jamBagCountLimit", $"{page.jamBagCountLimit}");
        yield return ("genPositions", Sorted(page.genPositions.Select(gen => $"<{gen.x},{gen.y}> {gen.creator}")));
        yield return ("targets", Sorted(page.targets.Select(target => $"{target.name} {target.count}")));
        yield return ("wormHole", Sorted(page.wormHole.Select(pair => $"{pair.from} {pair.to}")));

        QEraseMapData.CollectionTarget things = page.collectionTarget;
        // When collecting is no goal, the numbers and elements are left out, so leftovers in the
        // file raise no loss.
        yield return ("collectionTarget", things.isTarget ? $"{things.total} {things.min} {Sorted(things.elements)}" : "");
        yield return ("collectionTarget.genPos", Sorted(things.genPos));
        yield return ("collectionTarget.collectPos", Sorted(things.collectPos));
        yield return ("itemBoosterConfig", Describe(page.itemBoosterConfig));
        yield return ("cellWeightConfig", Describe(page.cellWeightConfig));
        yield return ("collectionWeightConfig", Describe(page.collectionWeightConfig));
    }

    // Holes and empty cells mean something in the layer of objects only.
    static string Describe(QEraseMapData.LayerData layer) => string.Join(", ", layer.GetElements().Index()
        .Where(cell => layer.layer == nameof(QElementLayer.OBJECT) || QEraseDefine.IsFixedElement(cell.Item))
        .Select(cell => $"{cell.Index} {cell.Item}{layer.eleParams?.ElementAtOrDefault(cell.Index)}"));

    // The one order that matters: jelly is laid only when it ends the list, and saving puts it there.
    static string Describe(QEraseMapData.CreatorData? creator)
    {
        List<QEraseMapData.KeyValue> entries = creator?.elements ?? [];
        // The last entry counts even with weight 0: JELLY_L1 at 5 followed by NORMAL_A at 0 is
        // marked idle. Saving moves the jelly to the end, the mark goes, and the texts differ.
        // entries[^1] is reached only after Exists has found an entry, so the list isn't empty
        // there.
        bool isJellyIdle = entries.Exists(entry => IsJelly(entry) && entry.v > 0) && !IsJelly(entries[^1]);
        return Sorted(entries.Where(entry => entry.v > 0).Select(entry => $"{entry.k} {entry.v}")) + (isJellyIdle ? " (jelly idle)" : "");

        static bool IsJelly(QEraseMapData.KeyValue entry) => entry.k is nameof(QElementName.JELLY_L1) or nameof(QElementName.JELLY_L2);
    }

    static string Describe(QEraseMapData.ItemBoosterConfig weights) =>
        $"{weights.normal}; {weights.special1} {Sorted(weights.special1Cells)}; {weights.special2} {Sorted(weights.special2Cells)}";

    /// <summary>
    /// Duplicates stay, so a lost repeat shows. Ordinal order puts "10" before "9", which does no
    /// harm as both pages are sorted alike.
    /// </summary>
    static string Sorted<T>(IEnumerable<T> items) => string.Join(", ", items.Select(item => $"{item}").Order(StringComparer.Ordinal));
}
