using System.Text.Json.Nodes;
using GameEvents;
using QSocial;

namespace FernWick.Game;

/// <summary>A visit to a friend's home.</summary>
public sealed partial class QGameHomeLogic
{
    /// <summary>Asks the server for a friend's home and shows it when all of it makes sense.</summary>
    public void EnterFriendHome(FriendInfo? friend)
    {
        if (friend is null) return;
        QMainWaitingDialog.ShowWaiting();
        QGameNetwork.Instance.GetUserBriefs(IdType.FACEBOOKID, [friend.id], ["_ownedHouses"], (succeeded, briefs) =>
        {
            QMainWaitingDialog.HideWaiting();
            if (succeeded && briefs?.GetValueOrDefault(friend.id)?.Data?["_ownedHouses"] is { } json) Visit(friend, json);
        });
    }

    internal void Visit(FriendInfo friend, JsonNode ownedHouses)
    {
        QOwnedHousesData? home = ReadHome(ownedHouses);
        QTableRoom.Entry? told = QTableManager.Instance.GetRoomByID(friend.newestRoomId);
        QRoomData? room = told is null ? null : home?.getUnlockedRoom(told) ?? home?.newestRoom;
        if (room is not null && room != home!.newestRoom && room.beautyValue != friend.newestRoomBeautyValue)
        {
            friend.newestRoomBeautyValue = room.beautyValue;
            Send(QGS_UpdateSerializedFriends.Create(friend));
        }
        if (room is null || !CheckRoomBundleIsReady(room.entry))
        {
            Prompt("TID_UI_RESOURCE_NOT_FINISH");
            return;
        }
        _host = friend;
        _friendsOwnedHouseData = home;
        home!.setCurrentRoom(room.entry);
        // The own home is on the screen until the friend's room has loaded, and must not be used meanwhile.
        QMainWaitingDialog.ShowWaiting();
        EnterHome(onFinished: QMainWaitingDialog.HideWaiting);
    }

    /// <summary>Null unless every house has known rooms. Loading such a record would silently repair it into a bare first room.</summary>
    static QOwnedHousesData? ReadHome(JsonNode json)
    {
        try
        {
            if (json["houses"] is not JsonArray { Count: > 0 } houses || !houses.All(HasKnownRooms)) return null;
            var home = new QOwnedHousesData(null);
            home.FromJson(json.AsObject());
            return home;
        }
        catch (Exception e) when (e is FormatException or InvalidOperationException or KeyNotFoundException or ArgumentException)
        {
            Log.Warning($"A friend's home can't be read: {e.Message}");
            return null;
        }
    }

    static bool HasKnownRooms(JsonNode? house) => house?["rooms"] is JsonArray { Count: > 0 } rooms
        && QTableManager.Instance.GetHouseByID(house["houseId"].AsInt()) is not null
        && rooms.All(room => QTableManager.Instance.GetRoomByID(room?["roomId"].AsInt() ?? 0) is not null);

    /// <summary>The rooms change behind the cover, as on the way there.</summary>
    void OnGoBackToOwnHome()
    {
        QMainWaitingDialog.ShowWaiting();
        Delay(QMainWaitingDialog.FadeSeconds, () =>
        {
            _host = null;
            _friendsOwnedHouseData = null;
            EnterHome(onFinished: QMainWaitingDialog.HideWaiting);
        });
    }
}
