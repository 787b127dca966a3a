namespace FernWick.Game;

/// <summary>What the server says of the player's account at a login. It is never saved.</summary>
public sealed class Account
{
    public string projectId = "", uid = "";
    public readonly List<string> devices = [];
    public string facebookId = "", firebaseId = "", wxOpenId = "", wxSessionKey = "", wxUnionId = "";
}
