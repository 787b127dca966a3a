namespace FernWick.Game;

// Which rows of the audio table are in use, and their clips.
public sealed partial class QAudioManager
{
    const string kAudioTemplate = "BaseAudio", kDefaultSuffix = "en";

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
        if (PreloadAudioData(id) is { } channel) LoadClip(channel, GetAudioPath($"{channel.Row.Resource}_{GetSuffix(id)}"));
    }

    /// <summary>The first music of that place.</summary>
    public void PreloadDefaultMusic(WhereAudioPlay scene)
    {
        var rows = QTableManager.Instance.GetAudio().entries;
        if (rows.FirstOrDefault(row => row.Type == (int)AudioType.Music && row.Scenes == (int)scene) is { } first) PreloadAudio(first.Id);
    }

    /// <summary>The callback doesn't run when this call finds the clip missing.</summary>
    public void PreloadHomeMusic(int id, Action? callback)
    {
        if (PreloadAudioData(id) is not { } channel || LoadClip(channel, $"Music/{channel.Row.Resource}")) callback?.Invoke();
    }

    /// <summary>Looks again for missing clips, after new content has come. Music that waits for its clip then begins.</summary>
    public void LoadMissingClips()
    {
        foreach (Channel channel in _channels.Values)
            if (channel.Clip is null) LoadClip(channel, channel.Path);
    }

    /// <summary>Rows that differ by language take the clip without a suffix, where there is one.</summary>
    public void PreloadAudioWhenLanguageChange()
    {
        foreach (Channel channel in _channels.Values)
            if (channel.Row.IsLocalization > 0 && FindClip(GetAudioPath(channel.Row.Resource)) is { } clip)
                SetAudioClip(channel, clip);
    }

    /// <summary>Takes a row into use. Null when there is nothing to load: it is in use already, or the table has no such row.</summary>
    Channel? PreloadAudioData(int id)
    {
        if (_channels.ContainsKey(id)) return null;
        if (QTableManager.Instance.GetAudioByID(id) is { } row) return _channels[id] = new(row);
        Log.Warning($"Preload audio error! Sound data not find. id=={id}");
        return null;
    }

    static SoundClip? FindClip(string path) => QResourceManager.Instance.CreateSync<SoundClip>(path);

    /// <summary>False when the clip isn't at hand. If only its bundle has to be opened, it comes a little later.</summary>
    bool LoadClip(Channel channel, string path)
    {
        channel.Path = path;
        if (FindClip(path) is { } clip)
        {
            SetAudioClip(channel, clip);
            return true;
        }
        if (QResourceManagerEx.Instance.CheckAssetState(path) != QResourceStatus.BundleUnuse)
            Log.Error($"can't find audioClip: {path} in lang: {QLocalizationManager.Instance.CurrentLang}");
        else QResourceManager.Instance.CreateAsync<SoundClip>(path, false, late =>
        {
            if (late is null) Log.Error($"can't find audioClip: {path}");
            else if (_channels.GetValueOrDefault(channel.Row.Id) == channel) SetAudioClip(channel, late);
        });
        return false;
    }

    void SetAudioClip(Channel channel, SoundClip clip)
    {
        bool isFirst = channel.Clip is null;
        channel.Clip = clip;
        if (isFirst) channel.Idle.Enqueue(MakeSource(channel));
        else foreach (SoundSource source in channel.Idle.Concat(channel.Playing)) source.Clip = clip;
        checkPlayLoadMusic(channel.Row.Id);
    }

    SoundSource MakeSource(Channel channel)
    {
        SoundSource source = Templates.Make($"Prefabs/Audio/{kAudioTemplate}", Node).GetOrAdd<SoundSource>();
        source.Node.Name = channel.Row.Resource;
        source.Clip = channel.Clip;
        return source;
    }

    void checkPlayLoadMusic(int id)
    {
        if (id != loadingMusicId) return;
        loadingMusicId = NoAudio;
        Log.Info($"Audio checkPlayLoadMusic audioId:{id}");
        if (_channels.Values.Any(channel => channel.IsMusic && channel.Playing.Any(source => source.IsPlaying))) return;
        Log.Info($"Audio checkPlayLoadMusic play audioId:{id}");
        PlayAudio(id, 1, null, false);
    }

    // ---- asking

    public static string GetAudioPath(string name) => $"Sound/{name}";

    /// <summary>No sound is spoken, so all rows load their English clip.</summary>
    public static string GetSuffix(int id) => kDefaultSuffix;

    public bool IsAudioLoad(int id) => RowInUse(id) is not null;
    public string? GetAudioName(int id) => RowInUse(id)?.Resource;
    public bool GetAudioIsLocalization(int id) => RowInUse(id)?.IsLocalization > 0;
    public int GetAudioCacheNum(int id) => RowInUse(id)?.MaxCount ?? 0;
    public AudioType GetAudioType(int id) => (AudioType?)RowInUse(id)?.Type ?? AudioType.None;
    public bool IsAudioLoop(int id) => GetAudioType(id) == AudioType.Music;
    public WhereAudioPlay GetAudioScenes(int id) => (WhereAudioPlay?)RowInUse(id)?.Scenes ?? WhereAudioPlay.Commom;

    /// <summary>Seconds between a request and the sound: every row starts at once.</summary>
    public static float GetAudioDelay(int id) => 0;

    QTableAudio.Entry? RowInUse(int id)
    {
        if (_channels.TryGetValue(id, out Channel? channel)) return channel.Row;
        Log.Warning($"Can't get audio info name=={id}");
        return null;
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
