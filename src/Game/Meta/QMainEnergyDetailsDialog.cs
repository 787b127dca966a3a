namespace FernWick.Game;

/// <summary>Tells when energy comes back, and offers to fill it.</summary>
public sealed partial class QMainEnergyDetailsDialog : QGameDialogBase
{
    public void Init() { }
}
