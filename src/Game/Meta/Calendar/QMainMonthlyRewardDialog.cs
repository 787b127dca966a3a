using static FernWick.Game.QUserData;

namespace FernWick.Game;

/// <summary>Presents furniture that came from the calendar or by mail, and tells in which room it waits.</summary>
public sealed class QMainMonthlyRewardDialog : QGameDialogBase
{
    public Image imgItem = null!;
    public Label txtDesc = null!;

    /// <param name="itemIcon">Without one, furniture shows its own picture.</param>
    public void Init(int itemId, string? itemIcon, bool isMail)
    {
        string? ownIcon = Describe(itemId, isMail);
        if ((string.IsNullOrEmpty(itemIcon) ? ownIcon : itemIcon) is { } icon) imgItem.SetPicture(icon);
    }

    public override void ShowSample() => Init(QGameTableTools.GetItemIdOfType(ItemType.FURNITURE), null, isMail: false);

    /// <summary>Fills in the item's description and returns its picture; null for an item that is no furniture.</summary>
    string? Describe(int itemId, bool isMail)
    {
        QTableManager tables = QTableManager.Instance;
        if (tables.GetItemByID(itemId) is not { } item || !int.TryParse(item.TypeParam, out int id)) return null;
        switch (QUserDataUtils.GetSubType(item))
        {
            case ItemType.FURNITURE_GROUP when tables.GetFurnitureGroupByID(id) is { } group:
                TellPlace("TID_CODE_MAIL_REWARD_FURNITURE_GROUP_DESC", group.Title, group.Id);
                return tables.GetFurnitureTypeByID(group.Type)?.UnshowedIcon;
            case ItemType.FURNITURE when tables.GetFurnitureByID(id) is { } furniture:
                string text = isMail ? "TID_CODE_MAIL_REWARD_FURNITURE_DESC" : "TID_CODE_MONTHLY_REWARD_FURNITURE_DESC";
                TellPlace(text, furniture.Title, QGameTableTools.FindGroupForFurniture(id)?.Id ?? 0);
                return furniture.Icon;
            default:
                return null;
        }
    }

    void TellPlace(string text, string title, int groupId)
    {
        if (QGameTableTools.FindRoomForFurnitureGroup(groupId) is not { } room) return;
        string[] titles = [title, QGameTableTools.FindHouseForRoom(room.Id)?.Title ?? "", room.Title];
        QLocalizeLabel.SetText(txtDesc, text, [.. titles.Select(id => QLocalizationManager.Instance.Translate(id))]);
    }
}
