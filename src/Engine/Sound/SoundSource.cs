namespace FernWick.Engine;

/// <summary>
/// Plays one clip at a time. Whether and where it plays follows from the time that passed, so it tells the same with and without a
/// sound device.
/// </summary>
public sealed class SoundSource : Component
{
    enum State { Stopped, Playing, Paused }

    SoundClip? _clip;
    float _volume = 1, _pitch = 1;
    State _state;
    double _position, _since;
    Voice? _voice;

    public SoundClip? Clip
    {
        get => _clip;
        set
        {
            if (_clip == value) return;
            Stop();
            _clip = value;
            if (value is not null) World.Find<SoundDevice>()?.Prepare(value);
        }
    }

    /// <summary>Whether the clip begins anew at its end, without a gap. Counts from the next <see cref="Play"/>.</summary>
    public bool Loop { get; set; }

    /// <summary>0 to 1.</summary>
    public float Volume
    {
        get => _volume;
        set { _volume = value; if (_voice is not null) _voice.Volume = value; }
    }

    /// <summary>1 as recorded, 2 an octave higher and twice as fast.</summary>
    public float Pitch
    {
        get => _pitch;
        set
        {
            if (_state == State.Playing) (_position, _since) = (Position, World.Time.RealTotal);
            _pitch = value;
            if (_voice is not null) _voice.Pitch = value;
        }
    }

    /// <summary>Seconds of the clip since it began to play, all loops together.</summary>
    public double Position => _state == State.Playing ? _position + (World.Time.RealTotal - _since) * _pitch : _position;

    /// <summary>False while it is paused and when the clip has ended.</summary>
    public bool IsPlaying => _state == State.Playing && !HasEnded;

    bool HasEnded => !_loops && Position >= _clip!.Length;
    bool _loops;

    /// <summary>Plays the clip from its beginning.</summary>
    public void Play()
    {
        Stop();
        if (_clip is null || !IsActive) return;
        (_state, _since, _loops) = (State.Playing, World.Time.RealTotal, Loop);
        _voice = World.Find<SoundDevice>()?.Play(_clip, Loop, _volume, _pitch);
    }

    public void Pause()
    {
        if (!IsPlaying) return;
        (_position, _state) = (Position, State.Paused);
        _voice?.Pause();
    }

    /// <summary>Goes on where it was paused.</summary>
    public void Resume()
    {
        if (_state != State.Paused) return;
        (_since, _state) = (World.Time.RealTotal, State.Playing);
        _voice?.Resume();
    }

    public void Stop()
    {
        (_state, _position) = (State.Stopped, 0);
        _voice?.Dispose();
        _voice = null;
    }

    /// <summary>Changes the volume little by little, also while the game's time stands still.</summary>
    public Tween FadeTo(float volume, float seconds) =>
        Tween.Value(Volume, volume, seconds, v => Volume = v, Ease.Linear, this).InRealTime();

    /// <summary>Fades out and stops while the other one begins and fades in; both keep the volumes that they have now.</summary>
    public void CrossFadeTo(SoundSource next, float seconds)
    {
        float own = Volume, others = next.Volume;
        FadeTo(0, seconds).Then(() =>
        {
            Stop();
            Volume = own;
        });
        next.Volume = 0;
        next.Play();
        next.FadeTo(others, seconds);
    }

    protected internal override void OnDisabled() => Stop();

    /// <summary>While the window is minimised no time passes for the game, so nothing sounds either.</summary>
    protected internal override void OnPaused(bool paused)
    {
        if (!IsPlaying) return;
        if (paused) _voice?.Pause();
        else _voice?.Resume();
    }
}
