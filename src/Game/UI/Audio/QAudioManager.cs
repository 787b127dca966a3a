namespace FernWick.Game;

public enum AudioType { None = -1, Music, Sound }

/// <summary>Where a sound is kept ready.</summary>
public enum WhereAudioPlay { Commom, Lobby, Game }

/// <summary>
/// Plays the rows of the audio table. Each row has its own few sources: a request takes one that is idle or cuts the oldest, and none
/// sounds more often than its row allows.
/// </summary>
public sealed class QAudioManager : Singleton<QAudioManager>
{
    const string kDefaultSuffix = "en";

    /// <summary>
    /// A row in use. Each of its sources is either idle or handed out, the oldest first. Only the first one is made beforehand: its clip
    /// is then ready for all.
    /// </summary>
    sealed class Channel(QTableAudio.Entry row, SoundClip? clip)
    {
        public readonly QTableAudio.Entry Row = row;
        public readonly SoundClip? Clip = clip;
        public readonly Queue<SoundSource> Idle = [], Playing = [];
        public double LastStart = double.NegativeInfinity;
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
    public int lastPlayAudioId { get; private set; } = -1;

    // ---- making ready

    /// <summary>All sounds of a place, and those that are needed everywhere.</summary>
    public void PreloadAudio(WhereAudioPlay scene)
    {
        foreach (QTableAudio.Entry row in QTableManager.Instance.GetAudio().entries)
            if (row.Type != (int)AudioType.Music && (row.Scenes == (int)scene || row.Scenes == (int)WhereAudioPlay.Commom))
                PreloadAudio(row.Id);
    }

    public void PreloadAudio(int id)
    {
        Register(id, "Sound/", $"_{kDefaultSuffix}");
    }

    /// <summary>The first music of that place.</summary>
    public void PreloadDefaultMusic(WhereAudioPlay scene)
    {
        foreach (QTableAudio.Entry row in QTableManager.Instance.GetAudio().entries)
        {
            if (row.Type != (int)AudioType.Music || row.Scenes != (int)scene) continue;
            PreloadAudio(row.Id);
            return;
        }
    }

    public void PreloadHomeMusic(int id, Action? callback)
    {
        Register(id, "Music/", "");
        callback?.Invoke();
    }

    void Register(int id, string folder, string suffix)
    {
        if (_channels.ContainsKey(id)) return;
        if (QTableManager.Instance.GetAudioByID(id) is not { } row)
        {
            Log.Warning($"Preload audio error! Sound data not find. id=={id}");
            return;
        }
        string path = folder + row.Resource + suffix;
        SoundClip? clip = World.Get<SoundClips>().Find(path);
        if (clip is null) Log.Error($"can't find audioClip: {path}");
        Channel channel = _channels[id] = new(row, clip);
        if (channel.MayGrow) channel.Idle.Enqueue(MakeSource(channel));
    }

    SoundSource MakeSource(Channel channel)
    {
        var source = new Node(channel.Row.Resource, Node).Add<SoundSource>();
        source.Clip = channel.Clip;
        return source;
    }

    // ---- playing

    /// <summary>Starts a row. Null: it is switched off, too soon after the last time, or all its sources are busy.</summary>
    public SoundSource? PlayAudio(int id, float volume, Action? callback, bool loop)
    {
        if (!_channels.TryGetValue(id, out Channel? channel)) return null;
        if (!channel.IsMusic && (!isPlaySound || IsTooSoon(channel))) return null;
        if (Take(channel) is not { } source) return null;
        source.Volume = (channel.IsMusic ? musicVolume : soundVolume) * volume;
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

    SoundSource? Take(Channel channel)
    {
        if (!channel.Idle.TryDequeue(out SoundSource? source))
        {
            if (channel.MayGrow) source = MakeSource(channel);
            else if (channel.IsMusic || channel.Row.Overrun == 1 || !channel.Playing.TryDequeue(out source)) return null;
            else source.Stop();
        }
        channel.Playing.Enqueue(source);
        return source;
    }

    /// <summary>Gives finished sources back.</summary>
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

    /// <summary>Music that is asked for again goes on instead of beginning anew.</summary>
    public void StopAudiosExcept(int id) => StopWhere(c => c.Row.Id != id);

    public void StopAudios(AudioType type) => StopWhere(c => c.IsMusic == (type == AudioType.Music));
    public void StopAudios(WhereAudioPlay place) => StopWhere(c => c.Place == place);

    void StopWhere(Func<Channel, bool> test)
    {
        foreach (Channel channel in _channels.Values)
            if (test(channel)) Stop(channel);
    }

    static void Stop(Channel channel)
    {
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
                    // One that was asked for while music was off has never begun.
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
        if (type != AudioType.Music) return;
        musicVolume = volume;
        foreach (Channel channel in _channels.Values)
            if (channel.IsMusic)
                foreach (SoundSource source in channel.Playing) source.Volume = volume;
    }

    /// <summary>Lets the music fade away and stop.</summary>
    public void FadeOutAudioVolume(float seconds)
    {
        if (!isPlayMusic || isMusicPaused) return;
        foreach (Channel channel in _channels.Values)
        {
            if (!channel.IsMusic || !channel.Playing.TryPeek(out SoundSource? source) || !source.IsPlaying) continue;
            float volume = source.Volume;
            Tween.Value(volume, 0, seconds, v => source.Volume = v, owner: source).Then(() =>
            {
                source.Stop();
                source.Volume = volume;
            });
        }
    }

    // ---- letting go

    public void UnLoadAudio(WhereAudioPlay scene)
    {
        foreach ((int id, Channel channel) in _channels.Where(c => c.Value.Place == scene).ToList())
        {
            foreach (SoundSource source in channel.Idle.Concat(channel.Playing)) source.Node.Destroy();
            _channels.Remove(id);
        }
    }

    public void RelaseAllAudios()
    {
        StopAudios();
        _channels.Clear();
        foreach (Node source in Node.Children) source.Destroy();
    }
}
