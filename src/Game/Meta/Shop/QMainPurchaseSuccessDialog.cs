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
        row.ForAllBoosters(AddLine);
    }

    public override void ShowSample() =>
        Init(QTableManager.Instance.GetIapStore().entries.Last(QGameTableTools.IsPackWithItems), 12000, null);

    void AddLine(string booster, int count)
    {
        if (count <= 0 || boosterItem?.Parent is not { } list) return;
        bool isTime = booster == "unlimited_energy";
        var line = boosterItem.Copy(list);
        var text = line.FindDeep("Text")!.Get<Label>()!;
        if (isTime) QLocalizeLabel.SetText(text, "TID_CODE_HOUR", count / 3600);
        else text.Text = $"x{count}";
        string? picture = QTableManager.Instance.GetBoosterByID(booster)?.Resource ??
            (isTime ? QTableManager.Instance.GetItemByID(
                QGameTableTools.GetItemIdOfType(QUserData.ItemType.UNLIMITED_ENERGY))?.Icon : null);
        if (picture != null) line.FindDeep("Image")!.Get<Image>()!.SetPicture(picture);
        line.SetActive(true);
    }

    public override void OnClose()
    {
        if (!isPushed) return;
        base.OnClose();
        _callback?.Invoke();
    }
}
