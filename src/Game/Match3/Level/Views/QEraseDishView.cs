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
        (dish.Node.SortingLayer, dish.Node.SortingOrder) = (null, null);
        (dish.Node.Scale, dish.Node.Rotation) = (Vector2.One, 0);
        for (int i = 0; i < child.Length; i++) ActiveChild(i, true);
    }

    /// <summary>Animates the loss of a plant. The empty tray comes forward and vanishes.</summary>
    public void PlayDish(bool isEmpty)
    {
        if (isEmpty) (dish.Node.SortingLayer, dish.Node.SortingOrder) = (SortingLayer.Effect, -1);
        dish.Get<Animator>()?.Play(isEmpty ? "fx_dish" : "fx_dish_A");
    }

    public void ActiveChild(int level, bool active) => child[level].Node.SetActive(active);
}
