namespace FernWick.Engine;

/// <summary>A script's request to restart the program on the same data.</summary>
/// <param name="Away">How much time passes in between.</param>
/// <param name="NextLine">Where the script goes on then.</param>
public sealed record ScriptRestart(TimeSpan Away, int NextLine);
