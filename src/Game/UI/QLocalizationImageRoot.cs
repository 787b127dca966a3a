namespace FernWick.Game;

/// <summary>Shows that child whose name begins with the code of the current language, and hides the others.</summary>
public sealed class QLocalizationImageRoot : Component
{
    protected override void OnStarted()
    {
        QLocalizationManager texts = QLocalizationManager.Instance;
        texts.LanguangeChangeEvent += Show;
        Show(texts.IsInited ? texts.CurrentLang : QGameSettings.GetSavedLanguage());
    }

    protected override void OnDestroyed()
    {
        if (QLocalizationManager.Instance is { } texts) texts.LanguangeChangeEvent -= Show;
    }

    void Show(string code)
    {
        if (Node.Children.FirstOrDefault(c => IsFor(code, c.Name.ToUpperInvariant())) is not { } chosen) return;
        foreach (Node child in Node.Children) child.SetActive(child == chosen);
    }

    static bool IsFor(string code, string name) =>
        name.StartsWith(code, StringComparison.Ordinal) && !(code == "CH" && name.StartsWith("CHS", StringComparison.Ordinal));
}
