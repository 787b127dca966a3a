using System.Globalization;

namespace FernWick.Game;

/// <summary>Gives the texts and number formats of the player's language, by the ids of the table of texts.</summary>
public sealed class QLocalizationManager : Singleton<QLocalizationManager>
{
    public const string LOCALIZE_BUNDLE_PFX = "localize_";
    public const string DEFAULT_LANG = "EN";
    const string TEXT_INTEGER_FORMAT_SPECIFIER = "F0";
    const string TEXT_DICIMAL_FORMAT_SPECIFIER = "F2";
    const string AvailableLanguages = "TID_LANGUAGE_AVAILABLE";
    const string FontFolder = "Fonts/";

    readonly Dictionary<string, int> _langCols = [];
    readonly HashSet<string> _langValid = [];
    readonly Dictionary<string, CultureInfo> _specificCultures = [];
    string _currentLang = DEFAULT_LANG;
    int _currentLangIndex = (int)QTableString._ID.ID_EN;

    /// <summary>The codes of all languages that the table of texts has a column for.</summary>
    public static IReadOnlyList<string> AllCodes { get; } =
        [.. Enum.GetValues<QTableString._ID>().Where(column => column is > QTableString._ID.ID_STATUS and < QTableString._ID.MAX_RECORD)
            .Select(CodeOf)];

    /// <summary>Tells the language that is in force now.</summary>
    public event Action<string>? LanguangeChangeEvent;

    public bool IsInited { get; private set; }
    public CultureInfo CurrentCulture { get; private set; } = CultureInfo.CurrentCulture;

    /// <summary>The typeface of the current language; null when its texts are set in those of the theme.</summary>
    public string? CurrentFont { get; private set; }

    /// <summary>English name of the region in which the device is at home.</summary>
    public string OriginRegion { get; set; } = "";

    /// <summary>The code of the language. One that the game doesn't speak becomes English.</summary>
    public string CurrentLang
    {
        get => _currentLang;
        set
        {
            _currentLang = IsLanguageSupported(value) ? value : DEFAULT_LANG;
            _currentLangIndex = _langCols.GetValueOrDefault(_currentLang, (int)QTableString._ID.ID_EN);
            CurrentCulture = _specificCultures.GetValueOrDefault(_currentLang)
                ?? _specificCultures.GetValueOrDefault(DEFAULT_LANG, CurrentCulture);
            CurrentFont = FontOf(_currentLang);
            World.Get<Fonts>().Language = _currentLang;
            LanguangeChangeEvent?.Invoke(_currentLang);
        }
    }

    public bool IsLanguageSupported(string code) => _langValid.Contains(code);

    /// <summary>Finds the languages; the table of texts is loaded by then.</summary>
    public void Init()
    {
        QResourceManagerEx.Instance.ResourceUpdateChange -= OpenDownloadedLanguage;
        QResourceManagerEx.Instance.ResourceUpdateChange += OpenDownloadedLanguage;
        CurrentFont = FontOf(_currentLang);
        UpdateStringTable();
        QTableString.Entry? available = QTableManager.Instance.GetStringByID(AvailableLanguages);
        _langValid.Clear();
        Dictionary<string, string> systemCodes = [];
        foreach ((string system, string code) in QPlatformUtils.LangMap) systemCodes[code] = system;

        for (QTableString._ID column = QTableString._ID.ID_STATUS + 1; column < QTableString._ID.MAX_RECORD; column++)
        {
            string code = CodeOf(column);
            bool isAvailable = available?.strCol[(int)column] != "0";
            _langCols[code] = (int)column;
            Log.Info($"{code}: {(int)column}: {isAvailable}");
            if (!isAvailable) continue;
            _langValid.Add(code);
            string culture = systemCodes.GetValueOrDefault(code, code);
            if (culture == "zhs") culture = "zh-Hans"; // the system's code for the language is no culture's name, which Windows minds
            try { _specificCultures[code] = CultureInfo.CreateSpecificCulture(culture); }
            catch (CultureNotFoundException e) { Log.Error(e.Message); }
        }
        CurrentCulture = _specificCultures.GetValueOrDefault(DEFAULT_LANG, CurrentCulture);
        IsInited = true;
    }

    /// <summary>Turns each "\n" that was typed into the table into a line break. Call it whenever the tables have been loaded.</summary>
    public static void UpdateStringTable()
    {
        foreach (QTableString.Entry row in QTableManager.Instance.GetString().entries)
            for (int column = (int)QTableString._ID.ID_STATUS; column < row.strCol.Length; column++)
                row.strCol[column] = row.strCol[column].Replace("\\n", "\n", StringComparison.Ordinal);
    }

    /// <summary>The text in the current language; the id itself when there is none.</summary>
    public string Translate(string id)
    {
        string? text = QTableManager.Instance.GetStringByID(id)?.strCol[_currentLangIndex];
        return string.IsNullOrEmpty(text) ? id : text;
    }

    public string Translate<T>(string id, T value) => Translate(id, [value]);

    /// <summary>The text with the values in its placeholders {0}, {1} and so on.</summary>
    public string Translate(string id, params object?[] values)
    {
        string text = Translate(id);
        try { text = string.Format(CultureInfo.CurrentCulture, text, values); }
        catch (FormatException) { /* The text shows as it stands. */ }
        return text == "" ? id : text;
    }

    public string FormatInt(int number) => number.ToString(TEXT_INTEGER_FORMAT_SPECIFIER, CurrentCulture);
    public string FormatInt(float number) => number.ToString(TEXT_INTEGER_FORMAT_SPECIFIER, CurrentCulture);
    public string FormatDecimal(float number) => number.ToString(TEXT_DICIMAL_FORMAT_SPECIFIER, CurrentCulture);

    // ---- What belongs to a language besides its texts

    /// <summary>The language's own typeface, else that of English; null when neither comes with the game.</summary>
    public string? FontOf(string code) => FindFont(code) ?? FindFont(DEFAULT_LANG);

    string? FindFont(string code)
    {
        if (!QGameConfig.FontByLanguage.TryGetValue(code, out string? path)) return null;
        string name = path[FontFolder.Length..];
        return World.Get<Fonts>().IsPackaged(name) ? name : null;
    }

    /// <summary>The bundle with the pictures of a language.</summary>
    public static QAssetBundleName BundleOf(string code) => new(LOCALIZE_BUNDLE_PFX + code.ToLowerInvariant());

    /// <summary>One for each column of the table of texts that follows the name.</summary>
    public static IEnumerable<QAssetBundleName> AllBundles
    {
        get
        {
            for (QTableString._ID column = QTableString._ID.ID_STATUS; column < QTableString._ID.MAX_RECORD; column++)
                yield return BundleOf(CodeOf(column));
        }
    }

    static string CodeOf(QTableString._ID column) => column.ToString()["ID_".Length..];

    public string GetCurrentLanBundleName() => BundleOf(CurrentLang).FullName;

    /// <summary>Whether its pictures can be had: their bundle is open, or they are in none.</summary>
    public bool IsLangBundleLoaded(string code) => code.Equals(DEFAULT_LANG, StringComparison.OrdinalIgnoreCase)
        || QResourceManagerEx.Instance.CheckAssetState(BundleOf(code)) is QResourceStatus.BundleReady or QResourceStatus.None;

    static void OpenDownloadedLanguage(QUpdateTask task, string? error)
    {
        QAssetBundleName bundle = task.Info.AssetBundleName;
        if (task.Status == QTaskStatus.Done && bundle.Name.StartsWith(LOCALIZE_BUNDLE_PFX, StringComparison.Ordinal))
            QResourceManagerEx.Instance.ReloadBundle(bundle);
    }
}
