using System.Text.Json;

namespace FernWick.Game;

/// <summary>
/// What differs from one installation to the next: addresses, keys, ids at partners. Nothing of it is built in. It is
/// read from a file of the name <see cref="File"/>, and what stands empty is switched off: no request goes to an empty address.
/// </summary>
public sealed record GameSettings
{
    public const string File = "settings.json";

    static readonly JsonSerializerOptions Format = new()
    {
        PropertyNameCaseInsensitive = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
    };

    /// <summary>Base addresses of the game server, in the order of trying. Without any, the server inside the game answers.</summary>
    public string[] MainServers { get; init; } = [];

    /// <summary>Servers to choose from during development, each as name=address.</summary>
    public string[] Servers { get; init; } = [];

    /// <summary>Signs the requests to the game server.</summary>
    public string SigningText { get; init; } = "";

    public string ShareServer { get; init; } = "";
    public string MediationServer { get; init; } = "";
    public string BIServer { get; init; } = "";

    // Pages that open in the browser
    public string PrivacyPage { get; init; } = "";

    /// <summary>Where the pages with answers lie, below home/faq/.</summary>
    public string HelpServer { get; init; } = "";
    public string FacebookPage { get; init; } = "";
    public string TwitterPage { get; init; } = "";
    public string InstagramPage { get; init; } = "";

    /// <summary>Ids and keys at ad networks and other partners, by the name of the constant that reads them.</summary>
    public Dictionary<string, string> Partners { get; init; } = [];

    /// <summary>The settings in this folder; without a file all are empty. A file that can't be read is reported and counts as none.</summary>
    public static GameSettings Read(string folder)
    {
        string file = Path.Combine(folder, File);
        if (WholeFile.ReadText(file) is not { } text) return new GameSettings();
        try
        {
            return JsonSerializer.Deserialize<GameSettings>(text, Format) ?? new GameSettings();
        }
        catch (JsonException e)
        {
            // Not the message of the exception: it may quote a secret.
            Log.Error($"{file}, line {e.LineNumber + 1}: not readable, so all settings are empty.");
            return new GameSettings();
        }
    }
}
