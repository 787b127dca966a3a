namespace FernWick.Game;

/// <summary>Where boosters fly to.</summary>
public sealed class QBoosterTarget : QUserResourceTarget
{
    public override bool Takes(QUserData.ItemType type) => type == QUserData.ItemType.BOOSTER;
}
