namespace FernWick.Engine;

/// <summary>How the window opens.</summary>
public sealed record WindowOptions
{
    public string Title { get; init; } = "";

    /// <summary>The client area in pixels; null takes the size and place that the window had last time.</summary>
    public (int Width, int Height)? Size { get; init; }

    /// <summary>The path of a picture for the window's frame and the task bar.</summary>
    public string? Icon { get; init; }

    /// <summary>A script plays: it goes on without the focus, and its pictures don't show where the user's mouse is.</summary>
    public bool PlaysByItself { get; init; }

    /// <summary>Speeds time up or slows it down, to look at something closely.</summary>
    public float Speed { get; init; } = 1;
}

/// <summary>There is no display, or none that can draw. The message is for the player.</summary>
public sealed class NoDisplayException(string message, Exception? cause = null) : Exception(message, cause);
