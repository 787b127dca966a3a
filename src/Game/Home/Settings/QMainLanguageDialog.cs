namespace FernWick.Game;

/// <summary>Lets the player choose the language of the game.</summary>
public sealed class QMainLanguageDialog : QGameDialogBase
{
    /// <summary>Each is named by the code of its language.</summary>
    public sealed class LanguageButton
    {
        public Node root = null!, not_open = null!, chose = null!;
    }

    public LanguageButton[] languageButtons = null!;

    protected override void OnStarted()
    {
        foreach (LanguageButton button in languageButtons)
        {
            string code = button.root.Name.ToUpperInvariant();
            button.not_open.SetActive(!QLocalizationManager.Instance.IsLanguageSupported(code));
            button.chose.SetActive(code == QGameSettings.Instance.currentLanguage);
        }
    }

    void OnLanguage(string code)
    {
        if (code == QGameSettings.Instance.currentLanguage) return;
        if (!QLocalizationManager.Instance.IsLanguageSupported(code))
        {
            GameUtils.Refuse("TID_CODE_LANGUAGE_COMING");
            return;
        }
        QGameSettings.Instance.currentLanguage = code;
        foreach (LanguageButton button in languageButtons) button.chose.SetActive(button.root.Name == code);
        GameUtils.Prompt("TID_UI_CHANGE_LANGUAGE_SUCCEED");
        OnClose();
    }
}
