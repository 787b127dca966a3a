using System.Runtime.InteropServices;
using NVorbis;

namespace FernWick.Engine;

/// <summary>Decodes a clip buffer by buffer, to 16-bit samples; a looping clip repeats without a gap.</summary>
sealed class SampleReader(SoundClip clip, bool loop) : IDisposable
{
    readonly VorbisReader _reader = clip.Open();
    float[] _decoded = [];

    public int Rate => _reader.SampleRate;
    public int Channels => _reader.Channels;
    public long TotalSamples => _reader.TotalSamples;

    /// <summary>Fills the buffer as far as the clip goes, and returns the number of bytes.</summary>
    public int Read(Span<byte> piece)
    {
        Span<short> samples = MemoryMarshal.Cast<byte, short>(piece);
        if (_decoded.Length < samples.Length) _decoded = new float[samples.Length];
        int filled = 0, silentTurns = 0;
        while (filled < samples.Length && silentTurns < 2)
        {
            int count = _reader.ReadSamples(_decoded, 0, samples.Length - filled);
            for (int i = 0; i < count; i++)
                samples[filled + i] = (short)Math.Clamp(MathF.Round(_decoded[i] * 32767), short.MinValue, short.MaxValue);
            filled += count;
            if (count > 0) silentTurns = 0;
            else if (!loop) break;
            else
            {
                _reader.SamplePosition = 0;
                silentTurns++;
            }
        }
        return filled * sizeof(short);
    }

    public void Dispose() => _reader.Dispose();
}
