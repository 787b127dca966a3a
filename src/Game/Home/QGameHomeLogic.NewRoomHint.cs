using System.Text.Json;
using System.Text.Json.Nodes;

namespace FernWick.Game;

public sealed partial class QGameHomeLogic
{
    /// <summary>The room that the home and the list of rooms mark as new. It stays on this device.</summary>
    public sealed class NewRoomHint
    {
        public const int INVALID_ROOM_ID = -1;
        const string KEY_LOCAL_STORAGE = "qlgh.ls.new.room.id";
        const string KEY_ROOM_ID = "roomId";
        const string KEY_STATE = "state";

        public enum State { none, justUnlocked, enteredRoomList }

        int m_roomId = INVALID_ROOM_ID;
        State m_state;

        public bool shouldShowHintInMainDialog() => m_roomId != INVALID_ROOM_ID && m_state == State.justUnlocked;
        public bool shouldShowHintInRoomListDialog() => m_roomId != INVALID_ROOM_ID && m_state == State.enteredRoomList;
        public int getNewRoomIdInRoomListDialog() => m_state == State.none ? INVALID_ROOM_ID : m_roomId;

        /// <summary>The room at which the list of rooms opens: the new one, if there is one.</summary>
        public int RoomToOpenAt(int otherwise) => getNewRoomIdInRoomListDialog() is not INVALID_ROOM_ID and var room ? room : otherwise;

        public void unlockANewRoom(int roomId) => Change(roomId, State.justUnlocked);

        public void enterRoomList()
        {
            if (m_roomId != INVALID_ROOM_ID) Change(m_roomId, State.enteredRoomList);
        }

        public void enterRoom(int roomId)
        {
            if (roomId == m_roomId) Change(INVALID_ROOM_ID, State.none);
        }

        void Change(int roomId, State state)
        {
            (m_roomId, m_state) = (roomId, state);
            QEventManager.Instance.Send(GameEvents.QGH_NewRoomHintChanged.Create(this));
            save();
        }

        /// <summary>What can't be read counts as no hint.</summary>
        public void load()
        {
            try
            {
                if (JsonNode.Parse(World.Current.Get<Preferences>().GetText(KEY_LOCAL_STORAGE, "{}")) is not JsonObject json) return;
                if (!Enum.TryParse((string?)json[KEY_STATE], out State state) || !Enum.IsDefined(state)) return;
                (m_roomId, m_state) = ((int?)json[KEY_ROOM_ID] ?? INVALID_ROOM_ID, state);
            }
            catch (Exception e) when (e is JsonException or InvalidOperationException or FormatException)
            {
                Log.Warning($"The hint of a new room can't be read: {e.Message}");
            }
        }

        public void save() => World.Current.Get<Preferences>().Set(KEY_LOCAL_STORAGE,
            new JsonObject { [KEY_ROOM_ID] = m_roomId, [KEY_STATE] = m_state.ToString() }.ToJsonString());
    }
}
