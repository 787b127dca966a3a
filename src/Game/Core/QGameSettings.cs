using QSettingEvents;

namespace FernWick.Game;

/// <summary>What the player has set on this device. Each setting is a property on the event bus.</summary>
public sealed class QGameSettings : Singleton<QGameSettings>
{
    const string KEY_SOUND = "settings.sound";
    const string KEY_MUSIC = "settings.music";
    const string KEY_NOTIFICSATION = "settings.notification";
    const string KEY_HIGH_QUALITY = "settings.highQuality";
    const string KEY_LANGUAGE = "settings.lang";

    bool _soundEnabled, _musicEnabled, _notificationEnabled, _highQualityEnabled;
    string _currLanguage = "";

    static Preferences Stored => World.Current.Get<Preferences>();

    public bool soundEnabled { get => _soundEnabled; set => Set<SoundEnabled>(ref _soundEnabled, KEY_SOUND, value); }
    public bool musicEnabled { get => _musicEnabled; set => Set<MusicEnabled>(ref _musicEnabled, KEY_MUSIC, value); }

    public bool notificationEnabled
    {
        get => _notificationEnabled;
        set => Set<NotificationEnabled>(ref _notificationEnabled, KEY_NOTIFICSATION, value);
    }

    public bool highQualityEnabled
    {
        get => _highQualityEnabled;
        set => Set<HighQualityEnabled>(ref _highQualityEnabled, KEY_HIGH_QUALITY, value);
    }

    /// <summary>The code of the language in force, like "EN".</summary>
    public string currentLanguage
    {
        get => _currLanguage;
        set
        {
            ApplyLanguage(value);
            Stored.Set(KEY_LANGUAGE, _currLanguage);
            NotifyProperty<CurrentLanguage>();
        }
    }

    /// <summary>The same as <see cref="soundEnabled"/>, for those who can't wait until the settings are read.</summary>
    public static bool IsSoundWanted => Int2Bool(Stored.GetInt(KEY_SOUND, 1));

    /// <summary>Reads the settings and offers them to all who listen. Nothing is stored until the player changes something.</summary>
    public void Init()
    {
        _soundEnabled = IsSoundWanted;
        _musicEnabled = Int2Bool(Stored.GetInt(KEY_MUSIC, 1));
        _notificationEnabled = Int2Bool(Stored.GetInt(KEY_NOTIFICSATION, 1));
        _highQualityEnabled = Int2Bool(Stored.GetInt(KEY_HIGH_QUALITY, 1));

        string language = GetSavedLanguage();
        Log.Info($"system language is {language}");
        ApplyLanguage(language);

        DefineProperty(() => SoundEnabled.Create(_soundEnabled));
        DefineProperty(() => MusicEnabled.Create(_musicEnabled));
        DefineProperty(() => NotificationEnabled.Create(_notificationEnabled));
        DefineProperty(() => CurrentLanguage.Create(_currLanguage));
        DefineProperty(() => HighQualityEnabled.Create(_highQualityEnabled));
    }

    /// <summary>The language that the command line asks for, else the one that the player chose, else that of the system.</summary>
    public static string GetSavedLanguage()
    {
        if (World.Current.Get<Platform>().LanguageOfRun is { } asked) return asked;
        if (!Stored.Has(KEY_LANGUAGE)) return QPlatformUtils.Instance.GetSystemLanguage();
        string language = Stored.GetText(KEY_LANGUAGE);
        Log.Info($"Restore saved system language: {language}");
        return language;
    }

    public static int Bool2Int(bool value) => value ? 1 : 0;
    public static bool Int2Bool(int value) => value != 0;

    void ApplyLanguage(string code)
    {
        QLocalizationManager texts = QLocalizationManager.Instance;
        texts.CurrentLang = code;
        _currLanguage = texts.CurrentLang;
    }

    void Set<T>(ref bool setting, string key, bool value) where T : QGameEvent
    {
        setting = value;
        Stored.Set(key, Bool2Int(value));
        NotifyProperty<T>();
    }
}
