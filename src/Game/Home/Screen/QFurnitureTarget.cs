namespace FernWick.Game;

/// <summary>Where furniture that was won flies to.</summary>
public sealed class QFurnitureTarget : QUserResourceTarget
{
    public override bool Takes(QUserData.ItemType type) => type is QUserData.ItemType.FURNITURE or QUserData.ItemType.FURNITURE_GROUP;
}
