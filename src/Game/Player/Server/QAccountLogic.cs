using GameEvents;

namespace FernWick.Game;

/// <summary>Lets the player choose when this device and the server both have changes that the other lacks.</summary>
public sealed class QAccountLogic : QLogicBase
{
    protected override void registerEvents() => Listen<UserProfilesMergeConflict>(_ =>
        QUIManager.Instance.PushDialog(Dialogs.Main_Data_Change_Dialog)
            ?.Init(QGameRuntime.Instance.userData, QAccountManager.Instance.userDataServer));
}
