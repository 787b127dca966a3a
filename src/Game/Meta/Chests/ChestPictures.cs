namespace FernWick.Game;

/// <summary>The pictures of one chest differ in the last word of their names.</summary>
public static class ChestPictures
{
    /// <summary>The chest with its lid up and its treasure seen. Tables name only the closed one.</summary>
    public static string Opened(string closed) => closed.Replace("_closed", "_open", StringComparison.Ordinal);
}
