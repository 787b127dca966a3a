using System.Collections;
using System.Text;

namespace KeshSDK;

/// <summary>Sends the game's HTTP requests. Each result comes on the main thread.</summary>
public sealed class QHttpManager : Singleton<QHttpManager>
{
    const int TimeOut = 60;

    public void MakeHTTPRequest(string url, string param, Action<bool, string>? onRequestResult, int timeout) =>
        new QNetworkHttpRequest(url, param, needToken: false, onRequestResult, timeout).DoRequest();

    /// <summary>The same for a server with sessions: <paramref name="OnSendRequest"/> adds the headers.</summary>
    public void MakeHTTPRequest(string url, string param, Action<QNetworkHttpRequest>? OnSendRequest,
        Action<bool, string>? onRequestResult, int timeout)
    {
        var request = new QNetworkHttpRequest(url, param, needToken: true, onRequestResult, timeout);
        OnSendRequest?.Invoke(request);
        request.DoRequest();
    }

    public static void Post(string url, string data, string token, Action<bool, string>? callback) =>
        World.Current.Get<Requests>().Post(url, Encoding.UTF8.GetBytes(data), "application/json; charset=UTF-8",
            request => End(request, callback), TimeOut, Authorization(token));

    public static void Get(string url, string token, Action<bool, string>? callback) =>
        World.Current.Get<Requests>().Get(url, request => End(request, callback), TimeOut, Authorization(token));

    /// <summary>Sends a picture the way a form does.</summary>
    public static void Upload(string url, string filename, byte[] data, Action<bool, string>? callback) =>
        World.Current.Get<Requests>().Upload(url, "file", filename, data, "image/png", request => End(request, callback), TimeOut);

    /// <summary>Reports the end of a request that somebody else has sent, the way the others here do.</summary>
    public static void StartRequest(Request request, Action<bool, string>? callback)
    {
        Instance.StartRoutine(Await());

        IEnumerator Await()
        {
            yield return request;
            End(request, callback);
        }
    }

    static Dictionary<string, string>? Authorization(string token) =>
        token.Length > 0 ? new() { ["authorization"] = $"bearer {token}" } : null;

    static void End(Request request, Action<bool, string>? callback)
    {
        if (!request.IsOk) Log.Error($"http err:url={request.Url}, code={request.Status},text={request.Text.Length}");
        callback?.Invoke(request.IsOk, request.Text);
    }

    protected override void OnQuitting() => World.Find<InnerServer>()?.Dispose();
}
