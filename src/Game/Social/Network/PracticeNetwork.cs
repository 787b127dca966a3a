namespace FernWick.Game;

/// <summary>A practice social network: whoever logs in has the story's neighbours as friends. Nothing leaves the computer.</summary>
public sealed class PracticeNetwork(Preferences preferences) : ISocialNetwork
{
    const string LoggedInKey = "social.practice.loggedIn";
    const float LoginSeconds = 0.5f;

    /// <summary>The neighbours have nicknames there; the player goes by the name of the house.</summary>
    static SocialProfile Guest => new("practice-player", QLocalizationManager.Instance.Translate("TID_HOUSE_1"), "Icons/hero_player");

    public string TitleId => "TID_UI_PRACTICE_NETWORK";
    public SocialProfile? Account => preferences.Has(LoggedInKey) ? Guest : null;

    public void LogIn(bool manually, Action<SocialProfile?> answer) => QUIManager.Instance.Delay(LoginSeconds, () =>
    {
        preferences.Set(LoggedInKey, 1);
        answer(Guest);
    });

    public void LogOut() => preferences.Delete(LoggedInKey);

    public void FetchFriends(Action<IReadOnlyList<SocialProfile>?> answer) =>
        answer([.. Neighbour.All.Select(neighbour => new SocialProfile(neighbour.SocialId, neighbour.Nickname, neighbour.Face))]);

    public void Invite(Invitation invitation) => GameUtils.Prompt("TID_CODE_PRACTICE_NETWORK_INVITE");
}
