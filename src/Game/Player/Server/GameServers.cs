namespace FernWick.Game;

/// <summary>Which game servers the game talks to.</summary>
public static class GameServers
{
    /// <summary>
    /// The addresses of the settings that are safe for the session token: https, and http on this computer. Without any, the server inside
    /// the game.
    /// </summary>
    public static string[] ToUse(string[] addresses)
    {
        var safe = addresses.Where(IsSafe).Select(address => address.TrimEnd('/')).ToArray();
        if (safe.Length < addresses.Length)
            Log.Error($"{addresses.Length - safe.Length} game servers of the settings are not used: "
            + "they are neither https nor on this computer.");
        return safe.Length > 0 ? safe : [InnerServer.Address];
    }

    static bool IsSafe(string address) => WebAddress.TryParse(address, out var uri) && (uri.Scheme == Uri.UriSchemeHttps || uri.IsLoopback);
}
