namespace FernWick.Engine;

/// <summary>A picture of the content, by its path without ending. Its size is known without a window.</summary>
public sealed class Picture(string path, int width, int height)
{
    public string Path { get; } = path;

    /// <summary>Pixels.</summary>
    public int Width { get; } = width;
    public int Height { get; } = height;
}
