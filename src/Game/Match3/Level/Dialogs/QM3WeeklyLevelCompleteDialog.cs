using GameEvents;
using QMatch3;

namespace FernWick.Game;

/// <summary>The tickets of a won stage. They have been paid already; here they are celebrated.</summary>
public sealed class QM3WeeklyLevelCompleteDialog : QGameDialogBase
{
    const float FlightSeconds = 1.5f;

    public Label ticket = null!;
    public Node ticketImg = null!;
    public QUserTicketLabel userTickets = null!;
    Action? _callback;
    bool _continueTaped;

    public void Init(QEraseRuntimeData runtime, Action? callback)
    {
        _callback = callback;
        int reward = QTableManager.Instance.GetM3StageWeeklyByID(runtime.stageId)?.RewardTicket ?? 0;
        ticket.Text = $"{reward}";
        userTickets.SetInitValue(Player.GetTickets() - reward);
        PlaySound("ui_weekly_complete");
    }

    public void OnContinue()
    {
        if (_continueTaped || dialogManager.GetTop() != this) return;
        _continueTaped = true;
        Send(UserAddItemWithAnim.Create(QUserData.ItemType.TICKET, 0, "", ticketImg.WorldPosition));
        Delay(FlightSeconds, () => dialogManager.PopDialog(this, _callback));
    }

    public override void ShowSample() => Init(SampleRun.Make(), null);
}
