namespace QMatch3;

/// <summary>A piece that stands on a ground of its own. Blasts don't push it.</summary>
public sealed class QEraseHasGroundElementView : QEraseElementView
{
    public Image elementImg = null!, groundImg = null!;

    public override void InitElement(QEraseElement element)
    {
        base.InitElement(element);
        SetElementImg(element, elementImg);
        groundImg.Node.SortingOrder = QEraseDefine.ElementLayerToOrder(element.layer, true);
    }
}
