using System.Text.Json.Nodes;

namespace FernWick.Support;

/// <summary>How a <see cref="TestGame"/> differs from that of a new player whom nothing interrupts.</summary>
public sealed record TestOptions
{
    /// <summary>All that interrupts a player is on, as it is in the program.</summary>
    public static TestOptions Everything => new() { Lessons = true, Stories = true, PopUps = true };

    /// <summary>Off: the record has passed all lessons.</summary>
    public bool Lessons { get; init; }

    /// <summary>Off: the record has passed all stories.</summary>
    public bool Stories { get; init; }

    /// <summary>Off: the table of pop-ups is empty.</summary>
    public bool PopUps { get; init; }

    /// <summary>When the game is first started, in UTC, which is its time zone too. Noon of Monday, 1 June 2026, if not told.</summary>
    public DateTime Date { get; init; } = ScriptTime.UsualDate;

    /// <summary>Shared with other games or a server, in place of one of its own that starts at <see cref="Date"/>.</summary>
    public SetClock? Clock { get; init; }

    public int Seed { get; init; } = 1;

    /// <summary>The level that comes next; those before it count as won, and what they open as announced.</summary>
    public int? Level { get; init; }

    /// <summary>Prepares the record at the first start, before any feature has seen it.</summary>
    public Action<QUserData>? Record { get; init; }

    /// <summary>Changes the rows of tables, by their file names such as "game_config", for this game alone.</summary>
    public Dictionary<string, Action<JsonArray>> Tables { get; init; } = [];

    public GameSettings Settings { get; init; } = new();

    /// <summary>The content of the source folder, if not told.</summary>
    public ContentFiles Content { get; init; } = GameContent.Files;

    /// <summary>Runs at each start before the first frame: to provide other outside services, or to listen from the beginning.</summary>
    public Action<World>? Services { get; init; }

    /// <summary>What is begun in the world: the game, or a tool in its place.</summary>
    public Action<World> Begin { get; init; } = FernWickGame.Begin;

    /// <summary>Parts of the errors that this game may log, see <see cref="TestGame.ExpectError"/>.</summary>
    public string[] ExpectedErrors { get; init; } = [];

    /// <summary>The data folder, which stays. Null takes an empty one that goes with the game.</summary>
    public string? Folder { get; init; }

    /// <summary>The device's identity, by which servers know it.</summary>
    public string Device { get; init; } = "me";

    /// <summary>Off: each start returns at the logo, for tests of the start itself. The record is not prepared then.</summary>
    public bool WaitsForHome { get; init; } = true;
}
