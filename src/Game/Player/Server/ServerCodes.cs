namespace FernWick.Game;

/// <summary>The state of the session at the game server. Not to be confused with that of the login as a whole.</summary>
public enum LoginState
{
    None,
    Ok,
    Fail,
    HasToken,       // after a failure a token was fetched; saves are still refused
}

/// <summary>What a reply says of its request. The names stand in the replies.</summary>
public enum ServerErrCode
{
    None, UnknownProject, InvalidConfig, LoginFailed, UnsupportMethod, FacebookVerifyFailed, FacebookAlreadyBind, SaveVerionConflict,
    OK = 200,
    GeneralError = 1000,
}

/// <summary>The kind of credential that a player logs in with; sent by name.</summary>
public enum CredentialType { Device, Facebook, Firebase, WeChat }

/// <summary>What the ids of other players are; sent as a number.</summary>
public enum IdType { USERID, NUMUSERID, FACEBOOKID, WXOPENID }
