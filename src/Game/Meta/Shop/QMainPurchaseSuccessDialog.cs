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

    /// <summary>However the dialog closes, the opener is told, and lets what was bought fly.</summary>
    public override float OnPop(Action? callback)
    {
        _callback?.Invoke();
        return base.OnPop(callback);
    }
}
