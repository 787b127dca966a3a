namespace FernWick.Server;

/// <summary>What whoever runs a server may choose.</summary>
public sealed record ServerSettings
{
    /// <summary>Shared with the games: they add it to every body before they sign it. Empty: a plain checksum.</summary>
    public string SigningText { get; init; } = "";

    /// <summary>The version of the content that the games are told to use; 0 tells none.</summary>
    public int ContentVersion { get; init; }

    /// <summary>The oldest program that this content is meant for.</summary>
    public int OldestProgram { get; init; }

    /// <summary>
    /// The groups of tables that players are spread over: with 0, 0, 1 every third one plays with Tables/1. Empty: the games decide.
    /// </summary>
    public IReadOnlyList<int> TableGroups { get; init; } = [];

    /// <summary>Where the games lead a player who needs a newer one; empty: nowhere.</summary>
    public string UpdatePage { get; init; } = "";

    /// <summary>To all players, in this order.</summary>
    public IReadOnlyList<Letter> Letters { get; init; } = LetterFile.OwnLetters;

    /// <summary>Largest JSON body. A record with every house furnished has about a tenth of it.</summary>
    public int MaxBodyBytes { get; init; } = 2 * 1024 * 1024;

    /// <summary>Largest home in a record; other players can ask for it.</summary>
    public int MaxHomeBytes { get; init; } = 512 * 1024;

    /// <summary>Largest reply with briefs of other players.</summary>
    public int MaxBriefsBytes { get; init; } = 8 * 1024 * 1024;

    public int MaxPictureBytes { get; init; } = 4 * 1024 * 1024;

    /// <summary>All shared pictures together; beyond it the oldest go.</summary>
    public long MaxPictureStoreBytes { get; init; } = 64 * 1024 * 1024;

    /// <summary>Mails that wait for one player; further ones are dropped.</summary>
    public int MaxMailsPerPlayer { get; init; } = 200;
}
