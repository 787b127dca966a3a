using GameEvents;
using QMatch3;

namespace FernWick.Game;

/// <summary>Asks before a stage of the weekly challenge is left: its moves are lost, unless gems pay for them.</summary>
public sealed class QM3WeeklyEndConfirmDialog : QM3EndGameDialog
{
    public Label moveUsed = null!, gemCost = null!;

    static int Price => QGameRuntime.Instance.GameConfig.WeeklyChRestartGem;

    public override void Init(QEraseRuntimeData runtime)
    {
        _runtime = runtime;
        UpdateTarget();
        moveUsed.Text = $"-{runtime.moveUsed}";
        gemCost.Text = $"{Price}";
    }

    public override void OnEnd() => CloseThen(() => Send(EraseChallengeFailed.Create(reduceMove: true, flyStep: false)));

    public void OnBuy()
    {
        if (!Player.challengeData.IsRunning) Prompt("TID_CODE_WEEKLY_CH_TIME_OUT");
        else Send(UserCheckAndCostItem.Create(QUserData.ItemType.GEM, Price, isPaid =>
        {
            if (!isPaid) return;
            CloseDialog();
            Send(EraseChallengeFailed.Create(reduceMove: false, flyStep: true));
        }, ""));
    }
}
