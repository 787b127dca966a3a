using GameEvents;

namespace FernWick.Game;

/// <summary>Lets the player choose when this device and the server both have changes that the other lacks.</summary>
public sealed class QAccountLogic : QLogicBase
{
    QMainDataChangeDialog? _question;

    protected override void registerEvents()
    {
        Listen<UserProfilesMergeConflict>(_ => AskPlayer());
        Listen<StartLogin>(_ => _question = null);
    }

    /// <summary>
    /// The login waits for the answer while the home goes on opening: a story's next scene would cover the question, and a room that
    /// has finished loading would close it.
    /// </summary>
    public override void LateUpdate(float dt)
    {
        if (_question is not { IsAnswered: false }) return;
        QUIManager ui = QUIManager.Instance;
        if (!ui.IsDialogShow(_question)) AskPlayer();
        else if (ui.GetTop() is not (QMainDataChangeDialog or QMainDataConfirmDialog))
        {
            ui.ForceDialogTop(Dialogs.Main_Data_Change_Dialog);
            ui.ForceDialogTop(Dialogs.Main_Data_Confirm_Dialog);
        }
    }

    void AskPlayer()
    {
        _question = QUIManager.Instance.PushDialog(Dialogs.Main_Data_Change_Dialog);
        _question?.Init(Player, QAccountManager.Instance.userDataServer);
    }
}
