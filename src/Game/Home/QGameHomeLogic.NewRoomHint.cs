namespace FernWick.Game;

public partial class QGameHomeLogic : QLogicBase
{
    /// <summary>The room that the room list marks as new.</summary>
    public sealed class NewRoomHint
    {
        public const int INVALID_ROOM_ID = -1;

        public enum State { none, justUnlocked, enteredRoomList }

        public int m_roomId = INVALID_ROOM_ID;
        public State m_state;
    }
}
