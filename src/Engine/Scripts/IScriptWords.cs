namespace FernWick.Engine;

/// <summary>Steps that a game adds to those of every script.</summary>
public interface IScriptWords
{
    /// <summary>
    /// The plain steps that a line stands for, each asked for when the one before is done; null when the line means nothing here.
    /// </summary>
    IEnumerable<string>? Read(string line);
}
