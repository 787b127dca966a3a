using GameEvents;

namespace FernWick.Game;

/// <summary>
/// Shows that the connection is shaky, and how the present part of the game waits for it. Only a game that is played over a
/// lasting connection needs it.
/// </summary>
public partial class QNetworkLogic : QLogicBase
{
    public enum NetworkEnv { DEFAULT, IN_MATCHING, IN_GAMING }

    /// <summary>Where the player goes back to after a reconnection.</summary>
    public sealed class ReconnectEnv
    {
        public string mainDialogPage = "";
    }

    readonly ReconnectEnv _reconnectEnv = new();
    readonly Dictionary<NetworkEnv, INetworkStateHandler> _handlers = [];
    Node? networkUnstableSensitive;

    public NetworkEnv Env { get; private set; }

    /// <summary>How the present part of the game waits.</summary>
    public INetworkStateHandler Handler { get; private set; } = null!;

    protected override void registerEvents()
    {
        _handlers[NetworkEnv.DEFAULT] = new DefaultHandler();
        _handlers[NetworkEnv.IN_MATCHING] = new MatchingHandler();
        _handlers[NetworkEnv.IN_GAMING] = new GameHandler();
        SetEnv(NetworkEnv.DEFAULT);
        ClearReconnectEnv();
        QGameNetwork.Instance.AddHandler(typeof(NetworkStateSensitive), message => OnStateChanged((NetworkStateSensitive)message));
        Listen<NetworkSetEnv>(sent => SetEnv(sent.env));
        Listen<NetworkGetAndClearReconnectEnv>(query =>
        {
            query.callback(_reconnectEnv);
            ClearReconnectEnv();
        });
    }

    public void SetEnv(NetworkEnv env)
    {
        Handler = _handlers.GetValueOrDefault(env, _handlers[NetworkEnv.DEFAULT]);
        Env = env;
        Log.Info($"Change network env to {env}");
    }

    public void ClearReconnectEnv() => _reconnectEnv.mainDialogPage = "";

    internal void OnStateChanged(NetworkStateSensitive message)
    {
        if (message.stable)
        {
            CloseUnstableSensitive();
            return;
        }
        networkUnstableSensitive ??= QUIManager.LoadTemplateToFront("Dialogs/Network_Unstable");
        networkUnstableSensitive?.SetActive(true);
        Send(NetworkSensitive.Create(false));
    }

    public void CloseUnstableSensitive()
    {
        if (networkUnstableSensitive == null) return;
        networkUnstableSensitive.SetActive(false);
        Send(NetworkSensitive.Create(true));
    }
}

/// <summary>Waits for the network in the way of one part of the game.</summary>
public interface INetworkStateHandler
{
    void ShowWaiting(bool value);
}

public class DefaultHandler : INetworkStateHandler
{
    bool watingDisplay;

    protected virtual string TextId => "TID_CODE_OFF_LINE";

    public void ShowWaiting(bool value)
    {
        if (value == watingDisplay) return;
        watingDisplay = value;
        if (value) QMainWaitingDialog.ShowWaiting(TextId);
        else QMainWaitingDialog.HideWaiting();
    }
}

public sealed class MatchingHandler : DefaultHandler;

public sealed class GameHandler : DefaultHandler
{
    protected override string TextId => "TID_CODE_SELF_RECONNECTINT";
}
