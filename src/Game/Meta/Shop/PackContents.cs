namespace FernWick.Game;

/// <summary>Shows what a pack holds besides gems.</summary>
static class PackContents
{
    /// <param name="template">An inactive line with an "Image" and a "Text"; each thing gets a copy beside it.</param>
    public static void List(QTableIapStore.Entry row, Node? template) => row.ForAllBoosters((booster, count) =>
    {
        if (count <= 0 || template?.Parent is not { } list) return;
        bool isTime = booster == "unlimited_energy";
        Node line = template.Copy(list);
        Label text = line.FindDeep("Text")!.Get<Label>()!;
        if (isTime) QLocalizeLabel.SetText(text, "TID_CODE_HOUR", count / GameUtils.ONE_HOUR);
        else text.Text = $"x{count}";
        string? picture = QTableManager.Instance.GetBoosterByID(booster)?.Resource ?? (isTime ? UnlimitedEnergyIcon : null);
        if (picture is not null) line.FindDeep("Image")!.Get<Image>()!.SetPicture(picture);
        line.SetActive(true);
    });

    static string? UnlimitedEnergyIcon =>
        QTableManager.Instance.GetItemByID(QGameTableTools.GetItemIdOfType(QUserData.ItemType.UNLIMITED_ENERGY))?.Icon;
}
