using System.Text.Json;
using System.Text.Json.Nodes;

namespace QSocial;

/// <summary>Who a friend is on the social network.</summary>
public class FriendInfoBase
{
    public string id = "", picture = "";

    string _name = "";

    /// <summary>The name, shortened to fit into lists.</summary>
    public string name
    {
        get => PlainText.Line(_name, PlainText.NameLength);
        set => _name = value;
    }

    public virtual JsonObject toJson() => new() { ["id"] = id, ["name"] = _name, ["picture"] = picture };

    /// <summary>What is missing stays as it is.</summary>
    public virtual void fromJson(JsonObject? json)
    {
        id = json?["id"].AsText() ?? id;
        _name = json?["name"].AsText() ?? _name;
        picture = json?["picture"].AsText() ?? picture;
    }
}

/// <summary>A friend, with what the game server tells of that friend's record.</summary>
public sealed class FriendInfo : FriendInfoBase
{
    public const int Unknown = -1;

    /// <summary>Where mails go; empty while it is unknown.</summary>
    public string gameUserId = "";
    public int level = Unknown, newestRoomBeautyValue = Unknown, newestHouseId = Unknown, newestRoomId = Unknown;

    /// <summary>A heart waits until <see cref="gameUserId"/> is known. It isn't stored.</summary>
    public bool shouldSendMeHeart;

    string _gameUserName = "";

    /// <inheritdoc cref="FriendInfoBase.name"/>
    public string gameUserName
    {
        get => PlainText.Line(_gameUserName, PlainText.NameLength);
        set => _gameUserName = value;
    }

    /// <summary>The name to call them by: the one they play under, if it is known.</summary>
    public string calledName => gameUserName == "" ? name : gameUserName;

    public override JsonObject toJson()
    {
        JsonObject json = base.toJson();
        json["gameUserName"] = _gameUserName;
        json["gameUserId"] = gameUserId;
        json["level"] = level;
        json["newestRoomBeautyValue"] = newestRoomBeautyValue;
        json["newestHouseId"] = newestHouseId;
        json["newestRoomId"] = newestRoomId;
        return json;
    }

    public override void fromJson(JsonObject? json)
    {
        base.fromJson(json);
        _gameUserName = json?["gameUserName"].AsText() ?? _gameUserName;
        gameUserId = json?["gameUserId"].AsText() ?? gameUserId;
        level = Number("level") ?? level;
        newestRoomBeautyValue = Number("newestRoomBeautyValue") ?? newestRoomBeautyValue;
        newestHouseId = Number("newestHouseId") ?? newestHouseId;
        newestRoomId = Number("newestRoomId") ?? newestRoomId;

        int? Number(string key) => json?[key]?.GetValueKind() == JsonValueKind.Number ? json[key].AsInt() : null;
    }
}
