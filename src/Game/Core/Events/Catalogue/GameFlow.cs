using System.Text.Json.Nodes;

namespace GameEvents;

// ---- Start and login

[Event] public partial class LoadingFinish;                                     // every logic hears events from now on
[Event] public partial class GameStart;

[Event]
public partial class StartLogin(string? facebookId, string? clientId)
{
    public static StartLogin CreateWithCustomIds(string? cid, string? fbid) => Create(fbid, cid);
}

// the player's record is settled; what needs the server begins
[Event] public partial class LoginFinished;
[Event] public partial class GetLoginStatus(Action<QLoginLogic.LoginState> callback);
[Event] public partial class LoginEnsureToken(Action<bool> callback);
[Event] public partial class ServerConfigUpdated(JsonObject config);
[Event] public partial class GroupTableReloaded;                                // the player moved to another test group
[Event] public partial class GameVersionUpdate(bool force);
[Event] public partial class GDPRAgreed;

// ---- The game day, which begins at 05:00 UTC

[Event] public partial class NormalDayRefresh;
[Event] public partial class NormalDayNotRefreshWhenLogin;

// ---- The same player on another device

[Event] public partial class ShowUserConflict;
[Event] public partial class ProcessConflict;                                   // the next login settles it
[Event] public partial class IsProcessingConflict(Action<bool> callback);

// ---- Home and quitting

/// <summary>Enters the home. With a fade, <paramref name="onCovered"/> comes once the screen is covered.</summary>
[Event] public partial class GameToHome(bool showFade, bool showWaiting, Action? onCovered, Action? onFinished);

[Event] public partial class GameAskForQuit;
[Event] public partial class GameQuit;

// ---- Network

[Event] public partial class CheckUserOffline(Action<bool> callback);           // true: online; offline the answer comes after a notice
[Event] public partial class NetworkSensitive(bool isStable);
[Event] public partial class NetworkSetEnv(QNetworkLogic.NetworkEnv env);
[Event] public partial class NetworkGetAndClearReconnectEnv(Action<QNetworkLogic.ReconnectEnv> callback);
