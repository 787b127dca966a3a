namespace FernWick.Game;

/// <summary>One of the things in a chest of the quests.</summary>
public sealed class QMainDailyQuestRewardItem : QComponentBase
{
    public Image imgReward = null!;
    public Label txtNum = null!;
    public Label? txtName;

    public void Init(QTableItem.Entry item, int num)
    {
        imgReward.SetPicture(item.Icon);
        txtNum.Text = $"{num}";
        if (txtName is not null) QLocalizeLabel.SetText(txtName, item.Title);
    }

    /// <summary>Hides this one, and shows a copy beside it for each item of the chest.</summary>
    public List<QMainDailyQuestRewardItem> CopyFor(QTableQuestActivityReward.Entry chest)
    {
        Node.SetActive(false);
        Dictionary<int, int> counts = [];
        foreach ((int itemId, int count) in chest._RewardItem.Zip(chest._RewardItemNum))
            if (count > 0) counts[itemId] = count;

        List<QMainDailyQuestRewardItem> copies = [];
        foreach ((int itemId, int count) in counts)
        {
            if (QTableManager.Instance.GetItemByID(itemId) is not { } item) continue;
            var copy = Node.Copy<QMainDailyQuestRewardItem>();
            copy.Node.SetActive(true);
            copy.Init(item, count);
            copies.Add(copy);
        }
        return copies;
    }
}
