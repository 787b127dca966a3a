namespace QSocial;

/// <summary>The player's own profile on the social network; empty without a login.</summary>
public sealed class UserInfo
{
    public string id = "", picture = "", link = "", gender = "", locale = "", email = "";

    public string originalName { get; private set; } = "";

    /// <summary>The name, shortened to fit into lists.</summary>
    public string name
    {
        get => GetLimitedLengthName(PlainText.NameLength);
        set => originalName = value;
    }

    public string GetLimitedLengthName(int len) => QSocialLogicBase.GetNameDescription(originalName, len);
}
