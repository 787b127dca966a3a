namespace QMatch3;

/// <summary>Offers more time where coins are collected.</summary>
public sealed class QGameGoldLevelAddTimeDialog : QGameDialogBase
{
    public void Init(QEraseRuntimeData runtime, Action<bool> answer) => ClosedEvent += () => answer(false);
}
