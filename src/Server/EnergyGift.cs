using System.Text.Json;
using System.Text.Json.Nodes;

namespace FernWick.Server;

/// <summary>The only mail that players may send one another: one point of energy.</summary>
static class EnergyGift
{
    /// <summary>What the paths of the avatars that come with the game begin with.</summary>
    internal const string OwnFaces = "Icons/hero_";

    const string Type = "friend_energy";
    const int EnergyItem = 3;
    const int MaxNameLength = 64;
    const int MaxAddressLength = 1024;

    /// <summary>Refuses anything else, and writes the mail anew, so that nothing unknown travels along.</summary>
    public static string Check(JsonElement mail, string sender)
    {
        if (mail.Text("type") != Type) throw new Refusal(ReplyCode.GeneralError, "Players can't send this kind of mail.");
        var from = mail.Object("from");
        if (from.Text("id") != sender) throw new Refusal(ReplyCode.GeneralError, "The mail names another sender.", 403);
        string name = PlainLine(from.OptionalText("name"));
        string picture = from.OptionalText("img");
        if (name.Length > MaxNameLength || picture.Length > MaxAddressLength)
            throw new Refusal(ReplyCode.GeneralError, "The sender's name is too long.");
        if (picture.Length > 0 && !IsOwnFace(picture) && !IsSafeAddress(picture))
            throw new Refusal(ReplyCode.GeneralError, "The sender's picture has no safe address.");
        var rewards = mail.Object("data").Array("rewards");
        if (rewards.GetArrayLength() != 1 || rewards[0].Number("id") != EnergyItem || rewards[0].Number("count") != 1)
            throw new Refusal(ReplyCode.GeneralError, "A friend's gift is one point of energy.");

        return Write(sender, name, picture);
    }

    public static string Write(string sender, string name, string picture) => new JsonObject
    {
        ["type"] = Type,
        ["from"] = new JsonObject { ["id"] = sender, ["name"] = name, ["img"] = picture },
        ["data"] = new JsonObject { ["rewards"] = new JsonArray(new JsonObject { ["id"] = EnergyItem, ["count"] = 1 }) },
    }.ToJsonString();

    /// <summary>Whether the picture is one of the avatars that come with the game.</summary>
    static bool IsOwnFace(string picture) =>
        picture.StartsWith(OwnFaces, StringComparison.Ordinal) && picture[OwnFaces.Length..].All(char.IsAsciiLetterLower);

    /// <summary>The name without line breaks and without the brackets of markup.</summary>
    static string PlainLine(string name) => string.Concat(name.Where(c => !char.IsControl(c) && c is not ('<' or '>')));

    /// <summary>
    /// Guards against request forgery: the receiver's game fetches the picture, and must not be sent by http to a device in its own
    /// network.
    /// </summary>
    static bool IsSafeAddress(string text) => Uri.TryCreate(text, UriKind.Absolute, out var address)
        && (address.Scheme == Uri.UriSchemeHttps || (address.Scheme == Uri.UriSchemeHttp && address.IsLoopback));
}
