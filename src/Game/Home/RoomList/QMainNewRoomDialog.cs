namespace FernWick.Game;

/// <summary>Announces a new room and leads to the list of rooms.</summary>
public sealed class QMainNewRoomDialog : QGameDialogBase
{
    /// <summary>The first room that a player sees opening.</summary>
    const int SecondRoom = 2;

    int m_roomId;

    public Image icon = null!, background = null!;
    public Label title = null!, desc = null!;
    public Node commonButtonsGo = null!, buttonForRoom2Go = null!, closeButton = null!;

    public int RoomId => m_roomId;

    /// <summary>The list of rooms opens when this dialog has gone.</summary>
    public bool LeadsToRooms { get; private set; }

    public void initialize(int roomId)
    {
        m_roomId = roomId;
        Send(GameEvents.QGH_UnlockANewRoom.Create(roomId));
        bool isSpecial = roomId is SecondRoom or QChallengeHelper.EVENT_ROOM_ID;
        commonButtonsGo.SetActive(!isSpecial);
        buttonForRoom2Go.SetActive(isSpecial);
        closeButton.SetActive(isSpecial);
        if (QTableManager.Instance.GetRoomByID(roomId) is { } row)
        {
            icon.SetPicture(row._Icon[0] ?? "");
            background.SetPicture(row.BackgroundUnlock);
            QLocalizeLabel.SetText(title, row.Title);
            QLocalizeLabel.SetText(desc, row.Desc);
        }
        PlaySound("ui_room_unlock");
    }

    /// <summary>A story names the room in its trigger.</summary>
    public override void InitForFTE(string storyId)
    {
        if (int.TryParse(QTableManager.Instance.GetStoryByID(storyId)?.TriggerPara, out int room)) initialize(room);
    }

    public override void ShowSample() => initialize(3);

    void onGoRoomList()
    {
        int room = m_roomId;
        LeadsToRooms = true;
        dialogManager.PopDialog(this, () => QEventManager.Instance.Send(GameEvents.QGH_EnterMainRoomChapterDialog.Create(room, false)));
    }

    void onGoBackToRoom() => CloseDialog();
}
