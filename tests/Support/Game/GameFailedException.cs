namespace FernWick.Support;

/// <summary>A game under test has logged an error, or didn't do what was waited for.</summary>
public sealed class GameFailedException(string message) : Exception(message);
