using GameEvents;

namespace FernWick.Game;

/// <summary>Tells how to earn coins or tickets, and takes the player there.</summary>
public sealed class QMainGetCoinDialog : QGameDialogBase
{
    bool _isCoin = true;

    public Label lblCoinTitle = null!, lblTicketTitle = null!, lblCoinContent = null!, lblTicketContent = null!;
    public Image imgCoinContent = null!, imgTicketContent = null!;

    public void Init(bool isCoin)
    {
        _isCoin = isCoin;
        foreach (Component part in (Component[])[lblCoinTitle, lblCoinContent, imgCoinContent]) part.Node.SetActive(isCoin);
        foreach (Component part in (Component[])[lblTicketTitle, lblTicketContent, imgTicketContent]) part.Node.SetActive(!isCoin);
    }

    public override void ShowSample() => Init(isCoin: true);

    protected override void OnStarted() => Init(_isCoin);

    void OnConfirm()
    {
        var record = Player;
        if (_isCoin) Send(ErasePrepare.Create(record.GetLevel()));
        else if (record.challengeData.state == QUserChallengeData.State.OPEN) Send(ChallengePlayM3.Create());
        OnClose();
    }
}
