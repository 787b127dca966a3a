namespace FernWick.Game;

/// <summary>The list of all rooms.</summary>
public sealed partial class QMainRoomChapterDialog : QGameDialogBase
{
    int _roomId;

    /// <summary>Opens it at that room.</summary>
    public void Init(int roomId, bool isEnterFromEvent) => _roomId = roomId;
}
