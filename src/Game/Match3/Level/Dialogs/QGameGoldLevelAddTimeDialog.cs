using QMatch3;

namespace FernWick.Game;

/// <summary>Offers more time, or more moves, at the end of a coin level.</summary>
public sealed class QGameGoldLevelAddTimeDialog : QM3ContinueBaseDialog
{
    public Node goldX1 = null!, goldX2 = null!, goldX3 = null!, extraRoot = null!;
    public Image extra = null!, gainIcon = null!;
    public Label title = null!;

    public override void Init(QEraseRuntimeData runtime, Action<bool> callback)
    {
        base.Init(runtime, callback);
        ShowExtra(extraRoot, extra);
        bool isTime = runtime.mode == QMapMode.TIME;
        QLocalizeLabel.SetText(title, isTime ? "TID_UI_MORE_TIME" : "TID_UI_MORE_MOVES");
        gainIcon.SetPicture(isTime ? "Icons/menu_hourglass" : "Icons/menu_hand");
        goldX1.SetActive(runtime.glodMultiply == 1);
        goldX2.SetActive(runtime.glodMultiply == 2);
        goldX3.SetActive(runtime.glodMultiply is not (1 or 2));
    }
}
