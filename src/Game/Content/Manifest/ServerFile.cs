namespace FernWick.Game;

/// <summary>A file as a server keeps it: its text, and a version for each device that has changed it.</summary>
public sealed class ServerFile
{
    public string? dataId, data;
    public Dictionary<string, string> versionMap = [];
}
