namespace CastArt;

/// <summary>Somebody of the cast. The origin lies between the ears, y points down, and the figure looks a little to the right.</summary>
public abstract class Figure(string name, params Mood[] moods)
{
    /// <summary>The name in the story's table, and so in the names of the files.</summary>
    public string Name => name;

    /// <summary>The first one is also the avatar's.</summary>
    public Mood[] Moods => moods;

    public virtual bool HasPortraits => true;

    /// <summary>The ground of the avatar.</summary>
    public abstract SKColor Ground { get; }

    public abstract void Draw(SKCanvas canvas, Mood mood);

    /// <summary>What the hands do. Avatars leave it out.</summary>
    public virtual void DrawGesture(SKCanvas canvas, Mood mood)
    {
    }

    /// <summary>The head tilts about the top of the neck.</summary>
    protected static void Tilted(SKCanvas canvas, Mood mood, Action draw)
    {
        using var restore = new SKAutoCanvasRestore(canvas);
        canvas.RotateDegrees(mood.Tilt, 0, 130);
        draw();
    }
}
