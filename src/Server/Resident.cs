namespace FernWick.Server;

/// <summary>A player who exists only on the server, as a friend to visit, and who answers a gift with one the next day.</summary>
/// <param name="Picture">The face on the gifts.</param>
/// <param name="Record">As JSON.</param>
public sealed record Resident(string SocialId, string Name, string Picture, string Record);
