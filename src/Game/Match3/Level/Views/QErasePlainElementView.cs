namespace QMatch3;

/// <summary>A piece that is one picture: most of them.</summary>
public sealed class QErasePlainElementView : QEraseElementView
{
    public Image icon = null!;

    public override void InitElement(QEraseElement element)
    {
        base.InitElement(element);
        SetElementImg(element, icon);
    }
}
