namespace FernWick.Game;

/// <summary>Shows the picture of the current language. The part of its name after the first "_" tells which.</summary>
public sealed class QLocalizationImage : Component
{
    Image? _image;

    public string imageName = "";

    protected override void OnStarted()
    {
        _image = Node.Get<Image>();
        QLocalizationManager texts = QLocalizationManager.Instance;
        texts.LanguangeChangeEvent += Show;
        Show(texts.CurrentLang);
    }

    protected override void OnDestroyed()
    {
        if (QLocalizationManager.Instance is { } texts) texts.LanguangeChangeEvent -= Show;
    }

    void Show(string code)
    {
        if (_image is null) return;
        string part = imageName[(imageName.IndexOf('_') + 1)..];
        string own = code.ToLowerInvariant();
        string built = QLocalizationManager.Instance.IsLangBundleLoaded(code) ? own : "en";
        foreach (string path in (string[])[$"Localize/common/{own}_{part}", $"Localize/{built}/{built}_{part}", $"Localize/en/en_{part}"])
        {
            if (QResourceManager.Instance.CreateSync<Picture>(path) is not { } picture) continue;
            _image.Picture = picture;
            _image.SetNativeSize();
            return;
        }
    }
}
