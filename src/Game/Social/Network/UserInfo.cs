namespace QSocial;

/// <summary>The player's own profile on the social network; empty without a login.</summary>
public sealed class UserInfo
{
    public string id = "", picture = "", link = "", gender = "", locale = "", email = "";

    public string originalName { get; private set; } = "";

    /// <summary>Reads as short as lists need it.</summary>
    public string name
    {
        get => GetLimitedLengthName(PlainText.NameLength);
        set => originalName = value;
    }

    public string GetLimitedLengthName(int len) => QSocialLogicBase.GetNameDescription(originalName, len);
}
