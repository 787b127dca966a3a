using System.Text.Json;
using System.Text.Json.Nodes;

namespace FernWick.Game;

/// <summary>
/// What differs from one installation to the next: addresses, keys, ids at partners. Nothing of it is built in. It is
/// read from a file of the name <see cref="File"/>, and what stands empty is switched off: no request goes to an empty address.
/// </summary>
public sealed record GameSettings
{
    public const string File = "settings.json";

    static readonly JsonDocumentOptions Syntax = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };
    static readonly JsonSerializerOptions Format = new() { PropertyNameCaseInsensitive = true };

    /// <summary>Base addresses of the game server, in the order of trying. Without any, the server inside the game answers.</summary>
    public string[] MainServers { get; init; } = [];

    /// <summary>Servers that the developers' panel lists, each as name=address. No request goes to the chosen one.</summary>
    public string[] Servers { get; init; } = [];

    /// <summary>Signs the requests to the game server.</summary>
    public string SigningText { get; init; } = "";

    public string ShareServer { get; init; } = "";

    /// <summary>Where the versions of the content lie, each in a folder VERSION/android.</summary>
    public string ContentServer { get; init; } = "";

    /// <summary>Base address of the service that tells what each ad unit earns.</summary>
    public string MediationServer { get; init; } = "";

    /// <summary>Where analytics records are posted. Without it they only go into a file in the data folder.</summary>
    public string BIServer { get; init; } = "";

    /// <summary>Posters from the village stand in for the ad networks. Without them there are no advertisements and no videos.</summary>
    public bool PracticeAds { get; init; } = true;

    /// <summary>A store that charges nothing stands in for the platform's. Without it nothing is offered for money.</summary>
    public bool PracticeStore { get; init; } = true;

    /// <summary>The neighbours stand in for a social network. Without them there is no login and there are no friends.</summary>
    public bool PracticeNetwork { get; init; } = true;

    // Pages that open in the browser
    public string PrivacyPage { get; init; } = "";

    /// <summary>Where players rate the game; {0} stands for the application's identifier.</summary>
    public string StorePage { get; init; } = "";

    /// <summary>Where the pages with answers lie, below home/faq/.</summary>
    public string HelpServer { get; init; } = "";
    public string FacebookPage { get; init; } = "";
    public string TwitterPage { get; init; } = "";
    public string InstagramPage { get; init; } = "";

    /// <summary>Ids and keys at ad networks and other partners, by the name of the constant that reads them.</summary>
    public Dictionary<string, string> Partners { get; init; } = [];

    /// <summary>The settings in this folder. What is missing or null is empty; an unreadable file is reported and counts as none.</summary>
    public static GameSettings Read(string folder)
    {
        string file = Path.Combine(folder, File);
        try
        {
            if (WholeFile.ReadText(file) is not { } text) return new GameSettings();
            JsonObject json = StrictJson.ParseObject(text, Syntax);
            RemoveNulls(json);
            return json.Deserialize<GameSettings>(Format)!;
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            // Not the message of the exception: it may quote a secret.
            string place = e switch
            {
                JsonException { Path: { } path } => $", {path.TrimStart('$', '.')}",
                JsonException { LineNumber: { } line } => $", line {line + 1}",
                _ => "",
            };
            Log.Error($"{file}{place}: not readable, so all settings are empty.");
            return new GameSettings();
        }
    }

    static void RemoveNulls(JsonNode? node)
    {
        if (node is JsonArray items) items.RemoveAll(item => item is null);
        if (node is not JsonObject members) return;
        foreach (var (key, value) in members.ToList())
        {
            if (value is null) members.Remove(key);
            else RemoveNulls(value);
        }
    }
}
