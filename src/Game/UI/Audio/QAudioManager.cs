namespace FernWick.Game;

public enum AudioType { None = -1, Music, Sound }

/// <summary>In which part of the game a sound is preloaded.</summary>
public enum WhereAudioPlay { Commom, Lobby, Game }

/// <summary>
/// Plays the rows of the audio table. Each row has its own few sources: a request takes one that is idle or cuts the oldest, and none
/// sounds more often than its row allows.
/// </summary>
public sealed partial class QAudioManager : Singleton<QAudioManager>
{
    const int NoAudio = -1;

    /// <summary>The tracks are mastered as loud as the loudest sounds, so they play at half volume to stay below all sounds.</summary>
    const float MusicLoudness = 0.5f;

    /// <summary>
    /// The pool of sources for one row of the audio table. Each source is idle or in use, the oldest first. Only the first is made in
    /// advance, which loads the clip for all.
    /// </summary>
    sealed class Channel(QTableAudio.Entry row)
    {
        public readonly QTableAudio.Entry Row = row;
        public readonly Queue<SoundSource> Idle = [], Playing = [];
        public double LastStart = double.NegativeInfinity;
        public bool IsFadingOut;

        /// <summary>Where the clip lies, and the clip once it was found there.</summary>
        public string Path = "";
        public SoundClip? Clip;

        public bool IsMusic => Row.Type == (int)AudioType.Music;
        public bool MayGrow => Clip is not null && Idle.Count + Playing.Count < (IsMusic ? 1 : Math.Max(Row.MaxCount, 1));
        public WhereAudioPlay Place => (WhereAudioPlay)Row.Scenes;
    }

    readonly Dictionary<int, Channel> _channels = [];

    public bool isPlayMusic { get; private set; } = true;
    public bool isMusicPaused { get; private set; }
    public bool isPlaySound { get; private set; } = true;
    public float musicVolume { get; private set; } = 1;
    public float soundVolume { get; private set; } = 1;
    public int lastPlayAudioId { get; private set; } = NoAudio;

    /// <summary>The music that was asked for before its clip was there.</summary>
    public int loadingMusicId { get; private set; } = NoAudio;

    // ---- playing

    /// <summary>Starts a row. Null: it is switched off, too soon after the last time, or all its sources are busy.</summary>
    public SoundSource? PlayAudio(int id, float volume, Action? callback, bool loop)
    {
        if (!_channels.TryGetValue(id, out Channel? channel)) return null;
        if (!channel.IsMusic && (!isPlaySound || IsTooSoon(channel))) return null;
        if (GetReadyPlayAudio(channel) is not { } source) return null;
        source.Volume = (channel.IsMusic ? MusicLoudness * musicVolume : soundVolume) * volume;
        source.Loop = loop || channel.IsMusic;
        if (channel.IsMusic && (!isPlayMusic || isMusicPaused)) return null; // it begins when music is heard again

        channel.LastStart = World.Time.Total;
        source.Play();
        lastPlayAudioId = id;
        if (!source.Loop && callback is not null) Delay(source.Clip!.Length, callback);
        return source;
    }

    bool IsTooSoon(Channel channel) =>
        channel.Row.MinInterval >= 1 && (World.Time.Total - channel.LastStart) * 1000 < channel.Row.MinInterval;

    SoundSource? GetReadyPlayAudio(Channel channel)
    {
        if (channel.Clip is null)
        {
            Log.Warning($"not found cache AudioId:{channel.Row.Id}");
            if (channel.IsMusic) loadingMusicId = channel.Row.Id;
            return null;
        }
        if (!channel.Idle.TryDequeue(out SoundSource? source))
        {
            if (channel.MayGrow) source = MakeSource(channel);
            else if (channel.IsMusic || channel.Row.Overrun == 1 || !channel.Playing.TryDequeue(out source)) return null;
            else source.Stop();
        }
        channel.Playing.Enqueue(source);
        return source;
    }

    /// <summary>True when that row was also the last one to start; otherwise it is noted as the last one.</summary>
    public bool CheckPlayDelay(int id)
    {
        if (id == lastPlayAudioId) return true;
        lastPlayAudioId = id;
        return false;
    }

    /// <summary>Returns finished sources to their pools.</summary>
    public override void Update(float dt)
    {
        foreach (Channel channel in _channels.Values)
            if (channel.Playing.TryPeek(out SoundSource? oldest) && !oldest.Loop && !oldest.IsPlaying)
                channel.Idle.Enqueue(channel.Playing.Dequeue());
    }

    public void StopAudio(int id)
    {
        if (_channels.TryGetValue(id, out Channel? channel)) Stop(channel);
    }

    public void StopAudios() => StopWhere(static _ => true);

    /// <summary>Music that is asked for again goes on instead of beginning anew, unless it was faded out.</summary>
    public void StopAudiosExcept(int id) => StopWhere(c => c.Row.Id != id || c.IsFadingOut);

    public void StopAudios(AudioType type) => StopWhere(c => c.IsMusic == (type == AudioType.Music));
    public void StopAudios(WhereAudioPlay place) => StopWhere(c => c.Place == place);

    void StopWhere(Func<Channel, bool> test)
    {
        foreach (Channel channel in _channels.Values)
            if (test(channel)) Stop(channel);
    }

    void Stop(Channel channel)
    {
        if (channel.Row.Id == loadingMusicId) loadingMusicId = NoAudio;
        channel.IsFadingOut = false;
        while (channel.Playing.TryDequeue(out SoundSource? source))
        {
            source.KillTweens(); // it may be fading out
            source.Stop();
            channel.Idle.Enqueue(source);
        }
    }

    // ---- switches and volume

    /// <summary>Pauses all music, or lets it go on.</summary>
    public void PauseAndUnPauseAudios(bool pause)
    {
        foreach (Channel channel in _channels.Values)
        {
            if (!channel.IsMusic) continue;
            foreach (SoundSource source in channel.Playing)
            {
                if (pause) source.Pause();
                else
                {
                    source.Resume();
                    // Music that was requested while music was off hasn't been started yet.
                    if (!source.IsPlaying) source.Play();
                }
            }
        }
    }

    public void MusicSetting(bool on)
    {
        isPlayMusic = on;
        PauseAndUnPauseAudios(!on || isMusicPaused);
    }

    public void MusicPause(bool pause)
    {
        isMusicPaused = pause;
        PauseAndUnPauseAudios(pause || !isPlayMusic);
    }

    public void SoundSetting(bool on) => isPlaySound = on;

    public void AddOrSubAudiosVolume(AudioType type, float volume)
    {
        if (type == AudioType.Sound) soundVolume = volume;
        else if (type == AudioType.Music) SettingMusicAudioVolume(volume);
    }

    void SettingMusicAudioVolume(float volume)
    {
        musicVolume = volume;
        foreach (Channel channel in _channels.Values)
            if (channel.IsMusic)
                foreach (SoundSource source in channel.Playing) source.Volume = MusicLoudness * volume;
    }

    /// <summary>Lets the music fade away and stop.</summary>
    public void FadeOutAudioVolume(float seconds)
    {
        if (!isPlayMusic || isMusicPaused) return;
        foreach (Channel channel in _channels.Values)
        {
            if (!channel.IsMusic || !channel.Playing.TryPeek(out SoundSource? source) || !source.IsPlaying) continue;
            channel.IsFadingOut = true;
            float volume = source.Volume;
            Tween.Value(volume, 0, seconds, v => source.Volume = v, owner: source).Then(() =>
            {
                source.Stop();
                source.Volume = volume;
            });
        }
    }
}
