using GameEvents;
using QMatch3;

namespace FernWick.Game;

/// <summary>After a lost level: another try, or home.</summary>
public sealed class QM3GameRestartDialog : QM3StartBaseDialog
{
    public Node energyBar = null!;
    public Label power = null!;

    public override void Init(QGameMode mode, int id, int index)
    {
        base.Init(mode, id, index);
        power.Text = $"-{EnterLife}";
        energyBar.SetActive(HasTooLittleEnergy);
    }

    public void Play()
    {
        if (!HasEnergy()) return;
        string[] boosters = GetUsedBoosters();
        BeginBehindWallpaper(() =>
        {
            if (!HasEnergy()) return; // unlimited energy has ended meanwhile
            Send<EraseEndGame>();
            Send(ErasePlayLevel.Create(_levelId, _eraseMapDatas, boosters));
        });
    }

    /// <summary>Offers energy when it doesn't suffice.</summary>
    bool HasEnergy()
    {
        if (!HasTooLittleEnergy) return true;
        Send<ShowEnergyDialog>();
        return false;
    }

    public override void OnClose()
    {
        CloseThen(() => Send(ScreenFade.Create(QCommonPromptLayer.ScreenFadeType.M3_BG, uncover =>
        {
            try
            {
                Send<EraseEndGame>();
                Send(GameToHome.Create(false, false, null, null));
            }
            finally { uncover(); }
        }, () => Send(PopCondition.Create(QPopDialogLogic.PopCondition.m3_fail)))));
    }
}
