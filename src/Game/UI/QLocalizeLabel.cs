namespace FernWick.Game;

/// <summary>Keeps the label on the same object in the player's language.</summary>
public sealed class QLocalizeLabel : Component
{
    Label? _label;
    object?[] _values = [];
    string? _shown;

    /// <summary>The id of the text.</summary>
    public string orgText { get; set; } = "";

    public static QLocalizeLabel SetText(Component on, string id) => SetText(on, id, []);
    public static QLocalizeLabel SetText(Component on, string id, int value) => SetText(on, id, [value]);
    public static QLocalizeLabel SetText(Component on, string id, float value) => SetText(on, id, [value]);
    public static QLocalizeLabel SetText(Component on, string id, string value) => SetText(on, id, [value]);

    /// <summary>Shows the text with these values in its placeholders, now and after a change of the language.</summary>
    public static QLocalizeLabel SetText(Component on, string id, object?[] values)
    {
        QLocalizeLabel label = GetOrCreate(on, id);
        label._values = values;
        label.UpdateText();
        return label;
    }

    public static QLocalizeLabel GetOrCreate(Component on, string id)
    {
        QLocalizeLabel label = on.Node.GetOrAdd<QLocalizeLabel>();
        label.orgText = id;
        return label;
    }

    protected override void OnCreated()
    {
        orgText = orgText.Trim();
        QLocalizationManager.Instance.LanguangeChangeEvent += OnLanguageChange;
        Refresh();
    }

    protected override void OnDestroyed()
    {
        if (QLocalizationManager.Instance is { } texts) texts.LanguangeChangeEvent -= OnLanguageChange;
    }

    void OnLanguageChange(string language) => Refresh();

    /// <summary>A text that other code has written into the label meanwhile is left alone.</summary>
    void Refresh()
    {
        if (_shown is null || _label?.Text == _shown) UpdateText();
    }

    public void UpdateText()
    {
        _label ??= Get<Label>();
        if (_label is null || orgText == "") return;
        var texts = QLocalizationManager.Instance;
        _label.Face = texts.CurrentFont;
        _label.Text = _shown = _values.Length == 0 ? texts.Translate(orgText) : texts.Translate(orgText, _values);
    }
}
