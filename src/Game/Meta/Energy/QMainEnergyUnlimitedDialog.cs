namespace FernWick.Game;

/// <summary>Tells how long playing still costs nothing, and goes on to the next level.</summary>
public sealed class QMainEnergyUnlimitedDialog : QGameDialogBase
{
    public Label unlimitedEnergyRemainingTime = null!;

    protected override void OnStarted() => Update(0);

    public override void Update(float dt) => QEnergyTimeFormatUtils.UpdateUnlimitedRemainTime(unlimitedEnergyRemainingTime);

    void OnGo() => CloseThen(() => QEventManager.Instance.Send(GameEvents.ErasePrepare.Create(Player.GetLevel())));
}
