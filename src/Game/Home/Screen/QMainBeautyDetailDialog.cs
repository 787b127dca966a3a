namespace FernWick.Game;

/// <summary>Tells what the beauty of the room is good for and how much of its furniture is there.</summary>
public sealed class QMainBeautyDetailDialog : QGameDialogBase
{
    public Node goDecorated = null!, goNotDecorated = null!;
    public ProgressBar imgDecorated = null!, imgNotDecorated = null!;
    public Label txtWealth = null!, txtBeautyProgress = null!, txtBeautyDesc = null!, txtFurProgress = null!, txtFurAllCollected = null!;

    public void Init()
    {
        QOwnedHousesData home = Player.ownedHouses;
        if (home.currentHouse?.currentRoom is not { entry: { } row } room) return;
        goDecorated.SetActive(room.decorated);
        goNotDecorated.SetActive(!room.decorated);

        int beauty = room.beautyValue, most = QGameTableTools.GetMaxBeautyValueForRoom(room.id);
        bool goesForMost = room.IsBeautyEnough || row.NextRoom == 0;
        (int aim, int text) = room.IsBeautyMax ? (beauty, 3) : goesForMost ? (most, 2) : (row.BeautyNextRoom, 1);
        (room.decorated ? imgDecorated : imgNotDecorated).Value = aim == 0 ? 1 : (float)beauty / aim;
        txtBeautyProgress.Text = room.IsBeautyMax ? $"{beauty}" : $"{beauty} / {aim}";
        QLocalizeLabel.SetText(txtBeautyDesc, $"TID_UI_STYLE_POINTS_SINGLE_ROOM_DESC_{text}");
        txtWealth.Text = $"{home.GetWealthValue()}";

        int owned = room.GetOwnedFurGroupCount(), total = QGameTableTools.GetFurGroupCount(room.id);
        txtFurProgress.Text = txtFurAllCollected.Text = $"{owned}/{total}";
        txtFurProgress.Node.SetActive(owned != total);
        txtFurAllCollected.Node.SetActive(owned == total);
    }

    public override void ShowSample() => Init();

    void OnHelp() => dialogManager.PushDialogIfNotExist(Dialogs.Main_Beauty_Help_Dialog);
}
