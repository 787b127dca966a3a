namespace FernWick.Engine;

/// <summary>
/// A named movement of an object and what lies below it, from Clips/NAME.xml:
/// <code>
/// &lt;Clip seconds="0.4"&gt;
///   &lt;Scale of="panel" keys="0: 0.6 | 0.25: 1.05 OutQuad | 0.4: 1" /&gt;
///   &lt;Alpha keys="0: 0 | 0.2: 1" /&gt;
///   &lt;Call at="0.2" method="OnOpened" /&gt;
/// &lt;/Clip&gt;
/// </code>
/// A key is a time, a value and the ease of the way to it; <c>of</c> is the path of a child. The other tracks are Position, Shift
/// (beside the place where the object rests), Rotation, Color, Active and Picture.
/// </summary>
public sealed class AnimationClip
{
    internal AnimationClip(string name, float length, bool loop, ClipTrack[] tracks, ClipCall[] calls)
    {
        Name = name;
        Length = length;
        Loop = loop;
        Tracks = tracks;
        Calls = calls;
    }

    public string Name { get; }

    /// <summary>The length of one loop.</summary>
    public float Length { get; }
    public bool Loop { get; }

    internal ClipTrack[] Tracks { get; }
    internal ClipCall[] Calls { get; }
}

/// <summary>Calls a method of the object's components at that time, with a number or text if it wants one.</summary>
sealed record ClipCall(float Time, string Method, string? Value);
