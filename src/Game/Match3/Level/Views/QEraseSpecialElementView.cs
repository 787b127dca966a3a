namespace QMatch3;

/// <summary>A piece with a template of its own, whose parts lie over each other as they stand there.</summary>
public sealed class QEraseSpecialElementView : QEraseElementView
{
    public override void InitElement(QEraseElement element)
    {
        base.InitElement(element);
        Node.SortingOrder = QEraseDefine.ElementLayerToOrder(element.layer, false);
    }
}
