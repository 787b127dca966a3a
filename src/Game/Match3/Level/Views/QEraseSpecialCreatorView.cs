namespace QMatch3;

/// <summary>A sign over a cell where special pieces come in, with up to three of them on it.</summary>
public sealed class QEraseSpecialCreatorView : QComponentBase
{
    const float Tilt = 35;

    /// <summary>The places for one, for two and for three pictures.</summary>
    public Image[] items1 = null!, items2 = null!, items3 = null!;
    public Node itemRoot = null!;

    public void Init(QEraseElementCreator.CreatorNormal creator)
    {
        var kinds = new List<QTableM3Element.Entry>();
        foreach (QElementName name in creator.elements)
            if (QTableManager.Instance.GetM3ElementByID(name) is { } row && row.Group != QElementGroup.NORMAL) kinds.Add(row);

        Image[] items = SetupDisplay(kinds.Count);
        for (int i = 0; i < items.Length && i < kinds.Count; i++)
        {
            items[i].SetPicture(QEraseFlyElement.IconPath + kinds[i].Resource);
            items[i].Node.Rotation += GetResRotate(kinds[i].Id);
        }
    }

    Image[] SetupDisplay(int count)
    {
        Image[] shown = count < 2 ? items1 : count == 2 ? items2 : items3;
        foreach (Image[] items in (Image[][])[items1, items2, items3])
            foreach (Image item in items) item.Node.SetActive(items == shown);
        return shown;
    }

    static float GetResRotate(QElementName name) =>
        name is QElementName.BOMB or QElementName.COLOR_ERASE or QElementName.SQUARE_ERASE ? Tilt : 0;
}
