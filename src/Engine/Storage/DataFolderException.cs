namespace FernWick.Engine;

/// <summary>The game can't keep its data where it should. The message is for the player.</summary>
public sealed class DataFolderException(string message, Exception? cause = null) : Exception(message, cause);
