namespace FernWick.Game;

/// <summary>Somebody on the social network. The picture is a web address or the path of one of the game's own.</summary>
public sealed record SocialProfile(string Id, string Name, string Picture);

/// <summary>What asks somebody to join the game. Link and picture are empty without a share server.</summary>
public sealed record Invitation(string Title, string Description, string Link, string Picture);

/// <summary>Knows who the player's friends are. Each request is answered once, on the game's thread. A game may have no network.</summary>
public interface ISocialNetwork
{
    /// <summary>The id of the text that dialogs call it by.</summary>
    string TitleId { get; }

    /// <summary>Who is logged in, also from an earlier run; null when nobody is.</summary>
    SocialProfile? Account { get; }

    /// <param name="manually">The player has asked for it, and may be asked in turn.</param>
    /// <param name="answer">Gets null when the login has failed.</param>
    void LogIn(bool manually, Action<SocialProfile?> answer);

    void LogOut();

    /// <param name="answer">Gets null when the friends can't be told now.</param>
    void FetchFriends(Action<IReadOnlyList<SocialProfile>?> answer);

    void Invite(Invitation invitation);
}
