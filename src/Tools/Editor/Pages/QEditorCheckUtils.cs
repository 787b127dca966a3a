using QMatch3;

namespace QMatch3Editor;

/// <summary>Finds pieces, generators and goals that contradict each other. Each check is true when the board passes.</summary>
public static class QEditorCheckUtils
{
    /// <summary>The sign above a special generator has room for so many pieces.</summary>
    public const int MostSpecialKinds = 3;

    /// <summary>Every special generator on the board drops at least one kind that is no plain colour, and not too many.</summary>
    public static bool CheckSpecialCreator(QEditorEraseMapController controller, List<CreatorPoint> creatorPointList)
    {
        QEditorEraseMap map = controller.GetMap();
        return map.Grid.All(co => map.GetExtraInfo(co) is not { type: CreatorType.Special, dropIndex: >= 0 } info
            || creatorPointList[info.dropIndex].cfg.Count(IsSpecial) is >= 1 and <= MostSpecialKinds);

        static bool IsSpecial(DropCfgItem entry) =>
            entry.TakesPart && QTableManager.Instance.GetM3ElementByID(entry.type)!.Group != QElementGroup.NORMAL;
    }

    /// <summary>An ice maker never leaves, so no sand or jam may lie under it.</summary>
    public static bool CheckIceberg(QEditorEraseMapController controller)
    {
        QEditorEraseMap map = controller.GetMap();
        return !map.Grid.Any(co => map.PieceAt(co, QElementLayer.OBJECT)?.name == QElementName.ICEBERG
            && map.PieceAt(co, QElementLayer.SAND)?.group is QElementGroup.SAND or QElementGroup.JAM);
    }

    /// <summary>A jam goal needs jam to spread from, or a jam bag.</summary>
    public static bool CheckJam(QEditorEraseMapController controller, GuiList<QLvTarget> specialTarget)
    {
        if (!specialTarget.items.Exists(goal => goal is { selected: true, id: QLvTarget.JAM })) return true;
        QEditorEraseMap map = controller.GetMap();
        return map.Grid.Any(co => map.PieceAt(co, QElementLayer.SAND)?.group == QElementGroup.JAM
            || map.PieceAt(co, QElementLayer.OBJECT)?.group == QElementGroup.JAM_BAG);
    }
}
