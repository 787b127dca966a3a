using System.Globalization;
using System.Text;

namespace KeshSDK;

/// <summary>One request to a server that speaks JSON.</summary>
public sealed class QNetworkHttpRequest
{
    const string JsonType = "application/json; charset=UTF-8";

    readonly string _url;
    readonly string _param;
    readonly int _timeout;
    readonly Action<bool, string>? _onRequestResult;
    readonly Dictionary<string, string> _headers = [];

    public QNetworkHttpRequest(string url, string param, bool needToken, Action<bool, string>? onRequestResult, int timeout)
    {
        Log.Info($"QNetworkHttpRequest :{url}");
        _url = url;
        _param = param;
        NeedToken = needToken;
        _onRequestResult = onRequestResult;
        _timeout = timeout;
    }

    /// <summary>The addresses of all requests on their way.</summary>
    sealed class SendingUrls : List<string>;

    static SendingUrls Sending => World.Current.Get<SendingUrls>();

    /// <summary>Whether the game server's client is to add the token of the session.</summary>
    public bool NeedToken { get; set; }

    /// <summary>The body; empty for none.</summary>
    public string Param => _param;

    public void SetHeader(string name, string value) => _headers.Add(name, value);

    /// <summary>Sends the request. The result comes in a later frame: the reply, or what went wrong.</summary>
    public void DoRequest()
    {
        // The body may hold anything of the player's, so the log gets its length only.
        Log.Info($"WWW req: {_url} param:{_param.Length}");
        AddSendingUrl(_url);
        if (!InnerServer.Serves(_url))
        {
            CreateEngineWebRequest(_url, _param);
            return;
        }
        World.Current.Get<InnerServer>().Post(
            _url, Encoding.UTF8.GetBytes(_param), _headers, reply => End(reply.IsSuccess, reply.Status, reply.Text, $"{reply.Status}"));
    }

    /// <summary>The POST over the network. The engine's requests are on their way as soon as they are made.</summary>
    Request CreateEngineWebRequest(string url, string param)
    {
        byte[]? body = param.Length == 0 ? null : Encoding.UTF8.GetBytes(param);
        return World.Current.Get<Requests>().Post(
            url, body, JsonType, reply => End(reply.IsOk, reply.Status, reply.Text, reply.Error), _timeout, _headers);
    }

    void End(bool isOk, int status, string text, string error)
    {
        RemoveSendingUrl(_url);
        if (isOk && _onRequestResult != null) Log.Info($"WWW rsp: {text.Length}");
        if (!isOk) Log.Error($"WWW {_url} err: {error} {status}");
        _onRequestResult?.Invoke(isOk, isOk ? text : error);
    }

    public static void AddSendingUrl(string url)
    {
        Sending.Add(url);
        OutputSendingUrl();
    }

    public static void RemoveSendingUrl(string url)
    {
        Sending.Remove(url);
        OutputSendingUrl();
    }

    public static void OutputSendingUrl()
    {
        var text = new StringBuilder($"sending url:{Sending.Count}\n");
        for (int i = 0; i < Sending.Count; i++) text.Append(CultureInfo.InvariantCulture, $"sending url {i + 1}. {Sending[i]}\n");
        Log.Info(text.ToString());
    }
}
