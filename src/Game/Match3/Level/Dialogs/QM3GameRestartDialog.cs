using GameEvents;
using QMatch3;

namespace FernWick.Game;

/// <summary>After a lost level: another try, or home.</summary>
public sealed class QM3GameRestartDialog : QM3StartBaseDialog
{
    public Node energyBar = null!;
    public Label power = null!;

    static int EnterLife => QGameRuntime.Instance.GameConfig.EnterLife;

    static bool HasTooLittleEnergy =>
        QGameRuntime.Instance.userData.energyData is { hasUnlimitedEnergy: false } energy && energy.curValue < EnterLife;

    public override void Init(QGameMode mode, int id, int index)
    {
        base.Init(mode, id, index);
        power.Text = $"-{EnterLife}";
        energyBar.SetActive(HasTooLittleEnergy);
    }

    public void Play()
    {
        if (isClosing || !isPushed) return;
        QGameEventComponent events = GetEventComp();
        if (HasTooLittleEnergy)
        {
            events.Send<ShowEnergyDialog>();
            return;
        }
        string[] boosters = GetUsedBoosters();
        events.Send<EraseEndGame>();
        events.Send(ErasePlayLevel.Create(_levelId, _eraseMapDatas, boosters));
    }

    public override void OnClose()
    {
        if (isClosing || !isPushed) return;
        QGameEventComponent events = GetEventComp();
        dialogManager.PopDialog(this, () => events.Send(ScreenFade.Create(QCommonPromptLayer.ScreenFadeType.M3_BG, uncover =>
        {
            try
            {
                events.Send<EraseEndGame>();
                events.Send(GameToHome.Create(false, false, null, null));
            }
            finally { uncover(); }
        }, () => events.Send(PopCondition.Create(QPopDialogLogic.PopCondition.m3_fail)))));
    }
}
