using System.Globalization;

namespace FernWick.Game;

/// <summary>Texts for the player: translation, numbers, rich text and tips.</summary>
public static partial class GameUtils
{
    static QLocalizationManager Texts => QLocalizationManager.Instance;

    // ---- numbers in the player's language

    public static string ToLocalizedString(this int num, string specifier = "F0") => num.ToString(specifier, Texts.CurrentCulture);
    public static string ToLocalizedString(this long num, string specifier = "F0") => num.ToString(specifier, Texts.CurrentCulture);

    public static string ToLocalizedString(this float num, string specifier = "F0") =>
        FitsDecimal(num) ? RoundedAsWritten((decimal)num, specifier) : num.ToString(specifier, Texts.CurrentCulture);

    public static string ToLocalizedString(this double num, string specifier = "F0") =>
        FitsDecimal(num) ? RoundedAsWritten((decimal)num, specifier) : num.ToString(specifier, Texts.CurrentCulture);

    static bool FitsDecimal(double num) => Math.Abs(num) < 1e15;

    /// <summary>A decimal rounds halves away from zero, as players expect; a float or double would round them to even.</summary>
    static string RoundedAsWritten(decimal num, string specifier) => num.ToString(specifier, Texts.CurrentCulture);

    // ---- rich text

    public static string ColorText(string text, Color c) => $"<color=#{c.R:X2}{c.G:X2}{c.B:X2}>{text}</color>";
    public static string ColorTextTranslate(string id, Color c) => ColorText(Localization(id), c);
    public static string ColorSize(string text, int size) => $"<size={size}>{text}</size>";
    public static string ColorSizeTranslate(string id, int size) => ColorSize(Localization(id), size);

    /// <summary>
    /// A text while it is typed. The letters still to come are laid out but invisible, so that no word jumps to the next line. A letter
    /// comes with its marks.
    /// </summary>
    public static string TypeOut(string text, int letters)
    {
        if (text.Contains('<')) return CheckRichTextComplete(text[..letters]);
        int end = 0;
        while (end < letters) end += StringInfo.GetNextTextElementLength(text, end);
        return $"{text[..end]}<color=#00000000>{text[end..]}";
    }

    /// <summary>Mends a text that was cut while it is typed out: a half tag goes, an open colour is closed.</summary>
    public static string CheckRichTextComplete(string originInput)
    {
        string s = originInput;
        int opened = CountChar(s, '<');
        if (opened % 2 == 1 && CountChar(s, '>') < opened) return s[..s.LastIndexOf('<')];

        int color = s.IndexOf("<color", StringComparison.Ordinal);
        while (color >= 0)
        {
            int closed = s.IndexOf("</color>", color, StringComparison.Ordinal);
            if (closed < 0) return WithoutHalfClosing(s) + "</color>";
            color = s.IndexOf("<color", closed, StringComparison.Ordinal);
        }
        return s;
    }

    static string WithoutHalfClosing(string s)
    {
        if (s.Length <= 6) return s;
        if (s.EndsWith('<')) return s[..^1];
        int half = s.IndexOf("</", Math.Max(s.Length - 7, 0), StringComparison.Ordinal);
        return half < 0 ? s : s[..half];
    }

    // ---- translation and tips

    public static string Localization(string tid) => Texts.Translate(tid);

    /// <summary>The text with the player's name in its places.</summary>
    public static string LocalizationForStory(string tid) =>
        Localization(tid).Replace("{_player_name}", QGameRuntime.Instance.userData.GetUserName(), StringComparison.Ordinal);

    /// <summary>Shows a short floating tip; an id is translated.</summary>
    public static void Prompt(string text, params object?[] values)
    {
        if (text.StartsWith("TID_", StringComparison.Ordinal))
            text = values.Length == 0 ? Localization(text) : Texts.Translate(text, values);
        QEventManager.Instance.Send(GameEvents.PromptShowTip.Create(text));
    }

    /// <summary>Tells why a press does nothing. Two dull knocks take the place of the click and of the tip's own sound.</summary>
    public static void Refuse(string text, params object?[] values)
    {
        Prompt(text, values);
        QEventManager.Instance.Send(GameEvents.StopSound.Create("ui_tips"));
        QEventManager.Instance.Send(GameEvents.StopSound.Create("button"));
        QEventManager.Instance.Send(GameEvents.PlaySound.Create(ButtonSound.Invalid));
    }
}
