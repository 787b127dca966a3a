using System.Text.Json.Nodes;

namespace QSocial;

/// <summary>A list of friends. Lists share the friends in them.</summary>
/// <param name="needSerialize">Whether it keeps itself in the preferences, where each user id has a list of its own.</param>
public sealed class Friends(bool needSerialize)
{
    public List<FriendInfo> friends { get; } = [];

    /// <summary>The friends' game data has come in this run.</summary>
    public bool fetched { get; private set; }

    static string Key => $"qsl.ls.friends_{QGameRuntime.Instance.userData.GetUserId()}";
    static Preferences Stored => World.Current.Get<Preferences>();

    public FriendInfo? getFriend(string fbId) => friends.Find(friend => friend.id == fbId);

    public void fetch() => fetched = true;
    public void clearFetched() => fetched = false;

    public void load()
    {
        if (!needSerialize) return;
        friends.Clear();
        foreach (JsonObject json in (StoredJson.Parse(Stored.GetText(Key))["friends"] as JsonArray ?? []).OfType<JsonObject>())
        {
            var friend = new FriendInfo();
            friend.fromJson(json);
            friends.Add(friend);
        }
    }

    public void save()
    {
        if (!needSerialize) return;
        Stored.Set(Key, new JsonObject { ["friends"] = new JsonArray([.. friends.Select(friend => friend.toJson())]) }.ToJsonString());
    }

    public void populateFriends(IEnumerable<FriendInfo> others)
    {
        friends.Clear();
        friends.AddRange(others);
    }

    public void copyFrom(Friends theFriends)
    {
        populateFriends(theFriends.friends);
        save();
    }

    /// <summary>Saves the list when this very friend is in it.</summary>
    public void updateFriendInfo(FriendInfo friendInfo)
    {
        if (friends.Contains(friendInfo)) save();
    }
}
