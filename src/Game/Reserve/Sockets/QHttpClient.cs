using System.Text;

namespace FernWick.Game;

/// <summary>A single JSON request without sessions or retries.</summary>
public static class QHttpClient
{
    /// <summary>Calls back with the status code and the text of the reply, unless the owner is gone by then.</summary>
    public static void HttpPost(Component owner, string url, string jsonData, Action<long, string>? callback)
    {
        if (callback == null) return;
        owner.World.Get<Requests>().Post(url, Encoding.UTF8.GetBytes(jsonData), "application/json", request =>
        {
            if (owner.IsAlive) callback(request.Status, request.Text);
        });
    }
}
