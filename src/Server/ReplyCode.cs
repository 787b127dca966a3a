namespace FernWick.Server;

/// <summary>What a reply says of its request. The game reads the names, so they keep their spelling.</summary>
public enum ReplyCode
{
    UnknownProject = 1,
    LoginFailed = 3,
    UnsupportMethod = 4,
    FacebookVerifyFailed = 5,
    FacebookAlreadyBind = 6,
    SaveVerionConflict = 7,
    OK = 200,
    GeneralError = 1000,
}
