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
        _length = new(ReadLength);
    }

    public string Path { get; }

    /// <summary>Seconds; known without a sound device. 0 for a damaged clip, which plays nothing.</summary>
    public float Length => _length.Value;

    internal VorbisReader Open() => new(_open(), closeOnDispose: true);

    float ReadLength()
    {
        try
        {
            using VorbisReader reader = Open();
            if (reader.TotalSamples > 0) return reader.TotalSamples / (float)reader.SampleRate;
            throw new InvalidDataException("It has no samples.");
        }
        catch (Exception e) // the decoder has no exception of its own for damaged files
        {
            Log.Warning($"The sound '{Path}' is damaged, and stays silent: {e.Message}");
            return 0;
        }
    }
}
