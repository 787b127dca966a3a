using Microsoft.Xna.Framework.Audio;

namespace FernWick.Engine;

/// <summary>One playing instance of a clip.</summary>
class Voice(SoundEffectInstance instance) : IDisposable
{
    public bool IsDisposed { get; private set; }

    public float Volume { set { if (!IsDisposed) instance.Volume = Math.Clamp(value, 0, 1); } }

    /// <summary>1 as recorded, 2 an octave higher.</summary>
    public float Pitch { set { if (!IsDisposed) instance.Pitch = Math.Clamp(MathF.Log2(MathF.Max(value, 0.01f)), -1, 1); } }

    public virtual bool IsOver => instance.State == SoundState.Stopped;

    public virtual void Update() { }
    public void Start() => instance.Play();
    public void Pause() { if (!IsDisposed) instance.Pause(); }
    public void Resume() { if (!IsDisposed) instance.Resume(); }

    public virtual void Dispose()
    {
        if (IsDisposed) return;
        IsDisposed = true;
        instance.Dispose();
    }
}

/// <summary>Streams a long clip: it is decoded in the background, a little ahead of what is heard.</summary>
sealed class MusicVoice : Voice
{
    /// <summary>The queued buffers hold two seconds, so a frame may take that long without a gap in the music.</summary>
    const int PiecesAhead = 8;
    const float PieceSeconds = 0.25f;

    readonly DynamicSoundEffectInstance _instance;
    readonly SampleReader _reader;
    readonly byte[] _piece;
    Task<int> _decoding;
    bool _isRead;

    public MusicVoice(SampleReader reader) : this(reader, new DynamicSoundEffectInstance(reader.Rate, (AudioChannels)reader.Channels)) { }

    MusicVoice(SampleReader reader, DynamicSoundEffectInstance instance) : base(instance)
    {
        _reader = reader;
        _instance = instance;
        _piece = new byte[(int)(reader.Rate * PieceSeconds) * reader.Channels * sizeof(short)];
        _decoding = Decode();
    }

    public override bool IsOver => _isRead && _instance.PendingBufferCount == 0;

    public override void Update()
    {
        while (!_isRead && _instance.PendingBufferCount < PiecesAhead && _decoding.IsCompleted)
        {
            int length = _decoding.IsCompletedSuccessfully ? _decoding.Result : 0;
            if (length > 0) _instance.SubmitBuffer(_piece, 0, length);
            _isRead = length < _piece.Length;
            if (!_isRead) _decoding = Decode();
        }
    }

    Task<int> Decode() => Task.Run(() => _reader.Read(_piece));

    public override void Dispose()
    {
        base.Dispose();
        _decoding.ContinueWith(_ => _reader.Dispose());
    }
}
