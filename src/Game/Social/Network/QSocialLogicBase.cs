using GameEvents;
using QSocial;

namespace FernWick.Game;

/// <summary>The player's account on the social network: its profile, which is kept for the next start, and logging in and out.</summary>
public abstract class QSocialLogicBase : QLogicBase
{
    const string IdKey = "social.id", NameKey = "social.name", PictureKey = "social.pic";

    protected UserInfo socialInfo { get; private set; } = new();

    /// <summary>Null when the game has none.</summary>
    protected ISocialNetwork? Network => World.Find<ISocialNetwork>();
    protected Preferences Stored => World.Get<Preferences>();

    public bool IsInitialized() => Network is not null;
    public bool IsLoggedIn() => Network?.Account is not null;

    /// <summary>Has logged in on this device, and not logged out since.</summary>
    public bool IsOldUser() => Stored.GetText(IdKey).Length > 0;

    /// <summary>The name on one line, and shorter than <paramref name="len"/> or ending in dots.</summary>
    public static string GetNameDescription(string name, int len) => PlainText.Line(name, len);

    protected override void registerEvents()
    {
        socialInfo = new UserInfo { id = Stored.GetText(IdKey), name = Stored.GetText(NameKey), picture = Stored.GetText(PictureKey) };
        DefineProperty(() => SocialProps.UserInfo.Create(socialInfo));
        DefineProperty(() => SocialProps.IsLoggedIn.Create(IsLoggedIn()));
        Listen<SocialLogout>(_ => LogOut());
    }

    /// <summary>Answers with the success and the player's social id; without a network at once.</summary>
    public virtual void StartLogin(Action<bool, string> callback, bool manually)
    {
        OnBeginFBOperation();
        if (Network is { } network) network.LogIn(manually, OnAnswer);
        else OnAnswer(null);

        void OnAnswer(SocialProfile? account)
        {
            OnEndFBOperation();
            if (account is not null) TakeProfile(account);
            callback(account is not null, account?.Id ?? "");
        }
    }

    /// <summary>The game waits for the network from here until <see cref="OnEndFBOperation"/>.</summary>
    protected abstract void OnBeginFBOperation();
    protected abstract void OnEndFBOperation();

    protected virtual void LogOut()
    {
        Log.Info("social: logout");
        Network?.LogOut();
        SetProfile(new UserInfo());
    }

    protected void TakeProfile(SocialProfile account) =>
        SetProfile(new UserInfo { id = account.Id, name = account.Name, picture = account.Picture });

    void SetProfile(UserInfo profile)
    {
        socialInfo = profile;
        Stored.Set(IdKey, profile.id);
        Stored.Set(NameKey, profile.originalName);
        Stored.Set(PictureKey, profile.picture);
        NotifyProperty<SocialProps.IsLoggedIn>();
        NotifyProperty<SocialProps.UserInfo>();
    }
}
