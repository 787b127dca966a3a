using QMatch3;

namespace QMatch3Editor;

/// <summary>The pictures beside the captions of palettes and goals.</summary>
static class PiecePictures
{
    /// <summary>Null for an id that has nothing to show, such as a tab or a hole.</summary>
    public static string? Of<T>(T id) where T : struct, Enum => Paths<T>.ById[id];

    static string? Find(Enum id) => id switch
    {
        QElementName.NULL or QElementName.EMPTY => null,
        QElementName name => QEraseFlyElement.IconPath + name,
        QLvTarget goal when QTableManager.Instance.GetM3GoalByID(goal) is { } row => QEraseFlyElement.IconPath + row.Resource,
        _ => null,
    };

    static class Paths<T> where T : struct, Enum
    {
        public static readonly Dictionary<T, string?> ById = Enum.GetValues<T>().ToDictionary(id => id, id => Find(id));
    }
}
