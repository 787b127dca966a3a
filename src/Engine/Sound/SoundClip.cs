using NVorbis;

namespace FernWick.Engine;

/// <summary>A sound or a piece of music of the content.</summary>
public sealed class SoundClip
{
    readonly string _file;
    readonly Lazy<float> _length;

    internal SoundClip(string path, string file)
    {
        Path = path;
        _file = file;
        _length = new(() =>
        {
            using VorbisReader reader = Open();
            return reader.TotalSamples / (float)reader.SampleRate;
        });
    }

    public string Path { get; }

    /// <summary>Seconds; known without a sound device.</summary>
    public float Length => _length.Value;

    internal VorbisReader Open() => new(_file);
}
