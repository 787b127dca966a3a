namespace QMatch3;

/// <summary>A tray with four plants that are taken away one by one.</summary>
public sealed class QEraseDishView : QEraseElementView
{
    public Image dish = null!;

    /// <summary>The plants: lower right, lower left, upper right, upper left.</summary>
    public Image[] child = null!;

    public override void InitElement(QEraseElement element)
    {
        this.element = element;
        Node.SortingOrder = QEraseDefine.ElementLayerToOrder(element.layer, false);
        for (int i = 0; i < child.Length; i++) ActiveChild(i, true);
    }

    public void ActiveChild(int level, bool active) => child[level].Node.SetActive(active);
}
