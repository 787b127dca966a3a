namespace FernWick.Engine;

/// <summary>Steps that a game adds to those of every script.</summary>
public interface IScriptWords
{
    /// <summary>The plain steps that a line expands to, enumerated lazily; null when the line is none of these words.</summary>
    IEnumerable<string>? Read(string line);
}
