using QMatch3;

namespace FernWick.Game;

/// <summary>Offers more time, or more moves, at the end of a coin level.</summary>
public sealed class QGameGoldLevelAddTimeDialog : QM3ContinueBaseDialog
{
    public Node goldX1 = null!, goldX2 = null!, goldX3 = null!, extraRoot = null!;
    public Image extra = null!;
    public Label coins = null!;

    public override void Init(QEraseRuntimeData runtime, Action<bool> callback)
    {
        base.Init(runtime, callback);
        ShowExtra(extraRoot, extra);
        coins.Text = $"{runtime.goal.coins}";
        goldX1.SetActive(runtime.glodMultiply == 1);
        goldX2.SetActive(runtime.glodMultiply == 2);
        goldX3.SetActive(runtime.glodMultiply is not (1 or 2));
    }

    public override void ShowSample() => Init(SampleRun.MakeCoinLevel(), _ => { });
}
