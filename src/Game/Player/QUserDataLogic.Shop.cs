using GameEvents;
using static FernWick.Game.QUserData;

namespace FernWick.Game;

/// <summary>What the player sees of gaining and lacking something.</summary>
public sealed partial class QUserDataLogic
{
    partial void ShowNewBalance(ItemType type) => GetEventComp().Send(type == ItemType.ENERGY
        ? UserResSyncAnim.Create<LableUpdateAnimNone>(type, true)
        : UserResSyncAnim.Create<LabelUpdateAnimCommon>(type, true));
}
