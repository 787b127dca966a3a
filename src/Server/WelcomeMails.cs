/*
 * Builds the mails for a new player as finished JSON texts, once, when the class is first used.
 */
using System.Text.Json.Nodes;

namespace FernWick.Server;

/// <summary>The mails that wait for a new player.</summary>
static class WelcomeMails
{
    const int CoinItem = 1;

    public static readonly string[] All =
    [
        Write("Welcome to FernWick",
            "Your first room is waiting for you. Play a few levels, spend the coins on something you like, and make yourself at home."),
        Write("A little something for the start",
            "Here are some coins for your first piece of furniture. Enjoy!",
            new JsonObject { ["id"] = CoinItem, ["count"] = 100 }),
    ];

    /// <summary>
    /// Each reward becomes an element of data.rewards. Without any, the array is still written,
    /// only empty, so both mails have the same shape.
    /// </summary>
    static string Write(string title, string message, params JsonNode[] rewards) => new JsonObject
    {
        ["type"] = "system",
        ["title"] = title,
        ["message"] = message,
        ["data"] = new JsonObject { ["rewards"] = new JsonArray(rewards) },
    }.ToJsonString();
}
