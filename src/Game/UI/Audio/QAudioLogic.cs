namespace FernWick.Game;

/// <summary>Chooses the music of each place and plays the sounds that the game asks for by name.</summary>
public sealed class QAudioLogic : QLogicBase
{
    /// <summary>The reasons for pausing the music; it plays only when no reason is left.</summary>
    public enum WhereSwitchMusic { game, ad, room_finish }

    readonly Dictionary<string, int> audioNameToId = [];
    readonly HashSet<WhereSwitchMusic> _held = [];
    bool _isPlayingMatchMusic;

    static QAudioManager Audio => QAudioManager.Instance;

    protected override void registerEvents()
    {
        foreach (QTableAudio.Entry row in QTableManager.Instance.GetAudio().entries) audioNameToId.TryAdd(row.Resource, row.Id);
        PreloadAllAudio();
        QLocalizationManager.Instance.LanguangeChangeEvent += OnLanguageChange;

        Listen<QSettingEvents.SoundEnabled>(e => Audio.SoundSetting(e.enabled));
        Listen<QSettingEvents.MusicEnabled>(e => Audio.MusicSetting(e.enabled));
        Listen<GameEvents.GameStart>(_ => PlayHomeMusic());
        Listen<GameEvents.GameToHome>(_ =>
        {
            _isPlayingMatchMusic = false; // a late login calls the player home out of a level that still runs
            PlayHomeMusic();
        });
        Listen<GameEvents.CurrentlyEnterHome>(_ => PlayHomeMusic());
        Listen<GameEvents.EnterChallenge>(_ => PlayChallengeMusic());
        Listen<GameEvents.EraseStartGame>(_ => PlayMatchMusic());
        Listen<GameEvents.EraseStartChallenge>(_ => PlayMatchMusic());
        Listen<GameEvents.PlaySound>(e => PlayOrStopSound(e.audioName, true, e.volum, e.callback, e.loop));
        Listen<GameEvents.StopSound>(e => PlayOrStopSound(e.audioName, false));
        Listen<GameEvents.PauseMusic>(e => OnPauseMusic(e.pause, e.where));
        Listen<GameEvents.ResourceBundleDownloadDone>(e => OnBundleDownloaded(e.bundleName));
        World.Get<Pointer>().Clicked += OnClicked;
    }

    protected override void OnDestroyed()
    {
        if (QLocalizationManager.Instance is { } texts) texts.LanguangeChangeEvent -= OnLanguageChange;
        World.Get<Pointer>().Clicked -= OnClicked;
    }

    public static void PreloadAllAudio()
    {
        foreach (WhereAudioPlay place in Enum.GetValues<WhereAudioPlay>()) Audio.PreloadAudio(place);
    }

    void OnLanguageChange(string code) => Audio.PreloadAudioWhenLanguageChange();

    static void OnBundleDownloaded(string bundleName)
    {
        if (bundleName is not (QAssetBundleDesc.Sounds or QAssetBundleDesc.Music)) return;
        var bundle = new QAssetBundleName(bundleName);
        QResourceManagerEx.Instance.ReloadBundle(bundle, new(
            (_, _, _, _) =>
            {
                Audio.LoadMissingClips();
                PreloadAllAudio();
            },
            (_, _, _, _) => QResourceManagerEx.Instance.GiveUpDownloaded(bundle)));
    }

    /// <summary>Plays the click sound of any control; a <see cref="QPlaySound"/> on the control chooses another sound, or none.</summary>
    static void OnClicked(Component control)
    {
        if (control.Get<QPlaySound>() is null)
            Audio.PlayAudio((int)(control is Toggle ? ButtonSound.Switch : ButtonSound.Button), 1, null, false);
    }

    void OnPauseMusic(bool pause, WhereSwitchMusic where)
    {
        PauseOrResumeMusic(pause, where);
        if (pause && where == WhereSwitchMusic.game) _isPlayingMatchMusic = false;
    }

    public void PlayHomeMusic() => Send(GameEvents.IsInQuillmoor.Create((_, houses) =>
        PlayTrack($"music_house_bg_{houses?.currentHouse?.id ?? 0}")));

    public void PlayChallengeMusic()
    {
        if (audioNameToId.ContainsKey("music_challenge")) PlayTrack("music_challenge");
        else Audio.StopAudios();
    }

    /// <summary>The track of a place, or the common one of the home while it has none of its own.</summary>
    void PlayTrack(string name)
    {
        if (!audioNameToId.TryGetValue(name, out int id) || !HasTrack($"Music/{name}"))
        {
            Audio.PreloadDefaultMusic(WhereAudioPlay.Lobby);
            Begin("music_main");
            return;
        }
        Audio.PreloadHomeMusic(id, null);
        if (!_isPlayingMatchMusic) Begin(name); // a track whose bundle is still opening begins when it is there
    }

    static bool HasTrack(string path) => QResourceManagerEx.Instance.CheckAssetState(path) switch
    {
        QResourceStatus.None => QResourceManager.Instance.CreateSync<SoundClip>(path) is not null,
        var status => !status.IsAwaited(),
    };

    /// <summary>Starts the track and stops all other audio. A track that plays already goes on.</summary>
    void Begin(string name)
    {
        Audio.StopAudiosExcept(audioNameToId.GetValueOrDefault(name));
        PlayOrStopSound(name, true);
    }

    public void PlayMatchMusic()
    {
        _isPlayingMatchMusic = true;
        Audio.PreloadDefaultMusic(WhereAudioPlay.Game);
        Begin("music_match");
    }

    public void PlayOrStopSound(string name, bool play, float volume = 1, Action? callback = null, bool loop = false)
    {
        if (!audioNameToId.TryGetValue(name ?? "", out int id)) Log.Warning($"Audio named {name} is not in audio table");
        else if (play) Audio.PlayAudio(id, volume, callback, loop);
        else Audio.StopAudio(id);
    }

    public void PauseOrResumeMusic(bool pause, WhereSwitchMusic where)
    {
        if (pause) _held.Add(where); else _held.Remove(where);
        Audio.MusicPause(!CanPlayMusic());
    }

    public bool CanPlayMusic() => _held.Count == 0;
}
