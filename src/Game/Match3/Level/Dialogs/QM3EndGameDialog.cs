using GameEvents;
using QMatch3;

namespace FernWick.Game;

/// <summary>Asks before a level is given up.</summary>
public class QM3EndGameDialog : QGameDialogBase
{
    public QMatch3.M3Target[] targets = [];
    protected QEraseRuntimeData _runtime = null!;
    public Label? _showMsg, _energy;

    public virtual void Init(QEraseRuntimeData runtime)
    {
        _runtime = runtime;
        UpdateTarget();
        // A property answers within the call, so the listener goes at once. The answer doesn't change the price.
        GetEventComp().RemoveListener(Listen<EraseGameEnergyStatus>(_ => ShowPrice()));
    }

    void ShowPrice()
    {
        int price = QGameRuntime.Instance.GameConfig.EnterLife;
        if (_showMsg is not null) QLocalizeLabel.SetText(_showMsg, "TID_UI_END_GAME_INFO", -price);
        if (_energy is not null) _energy.Text = $"-{price}";
    }

    public void UpdateTarget() => QMatch3.M3Target.ShowProgress(targets, _runtime.goal);

    public virtual void OnEnd() => CloseThen(() => Send(EraseGameFailed.Create(_runtime.levelId, exitManually: true)));

    public void OnPlay()
    {
        dialogManager.PopDialog(Dialogs.Game_Settings_Dialog);
        OnClose();
    }

    public override void ShowSample()
    {
        Init(SampleRun.Make());
        ShowPrice();
    }
}
