namespace FernWick.Game;

/// <summary>What games and server agree on about mails.</summary>
public static class QGameDefine
{
    public const string MailTypeSystem = "system", MailTypeFriendEnergy = "friend_energy";
    public const int EnergyItemId = 3;
}
