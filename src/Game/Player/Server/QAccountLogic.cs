using GameEvents;

namespace FernWick.Game;

/// <summary>
/// Asks what only the player can settle: to reconnect when the account has gone on elsewhere, and which record goes on when this device
/// and the server both have changes that the other lacks.
/// </summary>
public sealed class QAccountLogic : QLogicBase
{
    Func<QGameDialogBase?>? _ask;
    QGameDialogBase? _question;
    bool _mustReconnect;

    static QAccountManager Account => QAccountManager.Instance;

    protected override void registerEvents()
    {
        Listen<UserProfilesMergeConflict>(_ => Insist(AskWhichRecord));
        Listen<ShowUserConflict>(_ => OnRefused());
        Listen<StartLogin>(_ => OnLoginBegun());
        Listen<UserLoadRemote>(_ => OnAnswered());
        Listen<ServerUserDataGot>(sent => OnLoginAnswered(sent.isSuccess));
    }

    /// <summary>
    /// Nothing is sent to the server before the answer, while the game goes on: a story's next scene would cover the question, and a room
    /// that has finished loading would close it.
    /// </summary>
    public override void LateUpdate(float dt)
    {
        if (_ask is null || _question is QMainDataChangeDialog { IsAnswered: true }) return;
        QUIManager ui = QUIManager.Instance;
        if (_question is null || !ui.IsDialogShow(_question)) Show(_ask);
        else if (ui.GetTop() != _question && ui.GetTop() is not QMainDataConfirmDialog)
        {
            ui.ForceDialogTop(_question);
            ui.ForceDialogTop(Dialogs.Main_Data_Confirm_Dialog);
        }
    }

    void Insist(Func<QGameDialogBase?> ask)
    {
        _ask = ask;
        Show(ask);
    }

    void Show(Func<QGameDialogBase?> ask)
    {
        _question = ask();
        Account.IsPlayerAsked = _question is not null;
    }

    void OnAnswered()
    {
        _ask = null;
        Account.IsPlayerAsked = false;
    }

    static QMainDataChangeDialog? AskWhichRecord()
    {
        var question = QUIManager.Instance.PushDialog(Dialogs.Main_Data_Change_Dialog);
        question?.Init(Player, Account.userDataServer);
        return question;
    }

    // ---- in use elsewhere

    void OnRefused()
    {
        _mustReconnect = true;
        QUIManager.Instance.ClearDialogsTillLevel(1);
        Insist(AskToReconnect);
    }

    static QCommonMessageDialog AskToReconnect()
    {
        QCommonMessageDialog notice = QCommonMessageDialog.Tell("TID_UI_OTHER_LOGIN", "TID_UI_RECONNECT", Reconnect);
        notice.DisableBackKey();
        return notice;
    }

    static void Reconnect()
    {
        Send(ProcessConflict.Create());
        Send(StartLogin.Create());
    }

    void OnLoginBegun()
    {
        OnAnswered();
        Account.BeginLogin();
    }

    /// <summary>A level that was begun while the reconnect was on its way is played to its end before the player is asked again.</summary>
    void OnLoginAnswered(bool isSuccess)
    {
        if (isSuccess) _mustReconnect = false;
        else if (_mustReconnect) Insist(() => Ask<bool>(IsInGame.Create) ? null : AskToReconnect());
    }
}
