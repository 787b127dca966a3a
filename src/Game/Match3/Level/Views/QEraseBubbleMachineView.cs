namespace QMatch3;

/// <summary>A machine that blows bubbles. Its lamp tells how many hits it still needs.</summary>
public sealed class QEraseBubbleMachineView : QEraseElementView
{
    static readonly Color[] Lamps = [Color.White, new(0, 0, 255), new(128, 128, 128)];

    /// <summary>The lamp.</summary>
    public Image main = null!;

    public override void InitElement(QEraseElement element)
    {
        this.element = element;
        Node.SortingOrder = QEraseDefine.ElementLayerToOrder(element.layer, false);
        ShowLevel(element.level);
    }

    public void ShowLevel(int level)
    {
        if (level >= 1 && level <= Lamps.Length) main.Color = Lamps[level - 1];
    }
}
