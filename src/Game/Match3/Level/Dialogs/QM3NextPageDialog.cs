namespace QMatch3;

/// <summary>The card between two pages of a level.</summary>
public sealed class QM3NextPageDialog : QGameDialogBase
{
    protected override void OnStarted() => PlaySound("m_next");
    public override void OnAppearFinished() => Delay(0.5f, CloseDialog);
}
