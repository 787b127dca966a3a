namespace QMatch3;

/// <summary>A bomb that counts the pieces of its colour down to the moment when it goes off.</summary>
public sealed class QEraseEnergyBombView : QEraseElementView
{
    const string childName = "Num";

    public Image icon = null!;

    QEraseNumView? _num;

    public override void InitElement(QEraseElement element)
    {
        base.InitElement(element);
        SetElementImg(element, icon);
        _num ??= Node.FindDeep(childName)?.Get<QEraseNumView>();
        EnergyChanged();
    }

    public void EnergyChanged() => _num?.SetNum(element.energy);
}
