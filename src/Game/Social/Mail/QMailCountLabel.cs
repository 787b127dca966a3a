namespace FernWick.Game;

/// <summary>A badge with the number of waiting mails; hidden when there are none.</summary>
public sealed class QMailCountLabel : QComponentBase
{
    public Node numRoot = null!;
    public Label numLabel = null!;

    protected override void OnCreated() => Listen<GameEvents.MailCount>(told =>
    {
        numRoot.SetActive(told.count > 0);
        numLabel.Text = $"{told.count}";
    });
}
