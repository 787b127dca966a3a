using System.Globalization;
using System.Text.Json.Nodes;
using QSocial;

namespace FernWick.Game;

/// <summary>What the list of friends wants to know of a record. The friend's game may be newer than ours, or may lie.</summary>
static class FriendBrief
{
    const string UserId = "_userId", SocialId = "_facebookId", Name = "_userName", Level = "_level";
    const string Beauty = "_ownedHouses.newestRoomBeautyValue", House = "_ownedHouses.newestHouseId", Room = "_ownedHouses.newestRoomId";

    public static List<string> Fields => [UserId, SocialId, Name, Level, Beauty, House, Room];

    public static string SocialIdOf(JsonObject brief) => brief[SocialId].AsText() ?? "";

    /// <summary>A house or room that our tables lack becomes the last one that they have.</summary>
    public static void Fill(FriendInfo friend, JsonObject brief, int lastHouseId)
    {
        friend.gameUserName = brief[Name].AsText() ?? "";
        friend.gameUserId = brief[UserId].AsText() ?? "";
        friend.level = Number(brief[Level]);
        friend.newestRoomBeautyValue = Number(brief[Beauty]);
        friend.newestHouseId = Math.Min(Number(brief[House]), lastHouseId);
        int[] rooms = [.. QTableManager.Instance.GetHouseByID(friend.newestHouseId)?._Room.TakeWhile(id => id != 0) ?? []];
        int room = Number(brief[Room]);
        friend.newestRoomId = rooms.Contains(room) ? room : rooms.LastOrDefault();
    }

    /// <summary>Records write some numbers as texts.</summary>
    static int Number(JsonNode? value) =>
        int.TryParse(value.AsText() ?? value?.ToJsonString(), CultureInfo.InvariantCulture, out int number) ? number : FriendInfo.Unknown;
}
