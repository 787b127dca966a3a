using NVorbis;

namespace FernWick.Engine;

/// <summary>A sound or a piece of music of the content.</summary>
public sealed class SoundClip
{
    readonly Func<Stream> _open;
    readonly Lazy<float> _length;

    internal SoundClip(string path, Func<Stream> open)
    {
        Path = path;
        _open = open;
        _length = new(() =>
        {
            using VorbisReader reader = Open();
            return reader.TotalSamples / (float)reader.SampleRate;
        });
    }

    public string Path { get; }

    /// <summary>Seconds; known without a sound device.</summary>
    public float Length => _length.Value;

    internal VorbisReader Open() => new(_open(), closeOnDispose: true);
}
