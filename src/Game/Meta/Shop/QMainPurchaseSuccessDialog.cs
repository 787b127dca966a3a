namespace FernWick.Game;

/// <summary>Lists what a bought product has brought. All of it is the player's already.</summary>
public sealed class QMainPurchaseSuccessDialog : QGameDialogBase
{
    Action? _callback;

    public Label? title;
    public Label txtGem = null!;
    public Node? boosterItem;

    /// <param name="gems">How many gems there were; a first purchase may bring more than the row says.</param>
    public void Init(QTableIapStore.Entry row, int gems, Action? callback)
    {
        _callback = callback;
        if (title != null) QLocalizeLabel.SetText(title, row.Title);
        txtGem.Text = $"{gems}";
        PackContents.List(row, boosterItem);
    }

    public override void ShowSample() =>
        Init(QTableManager.Instance.GetIapStore().entries.Where(QGameTableTools.IsPackWithItems).MaxBy(row => row.GemNum)!, 12000, null);

    public override void OnClose()
    {
        if (!isPushed) return;
        base.OnClose();
        _callback?.Invoke();
    }
}
