using System.Collections.Concurrent;
using System.Globalization;
using System.Net;
using System.Security.Cryptography;

namespace FernWick.Support;

/// <summary>A content server on loopback, with one version: the packaged content and what a test has packed over it.</summary>
public sealed class ContentServer : IDisposable
{
    readonly WebServer _web;
    readonly string _work = Directory.CreateTempSubdirectory("fernwick-content-").FullName;

    public ContentServer()
    {
        List.Version = QOTAConfig.OTAVersion + 1;
        _web = new WebServer(Answer);
    }

    /// <summary>For <see cref="GameSettings.ContentServer"/>.</summary>
    public string Url => _web.Url + "/home/ota";

    public QResourceRecord List { get; } =
        QResourceRecord.Parse(File.ReadAllText(Path.Combine(PublishedContent.BundleFolder, QGameConfig.RESOURCE_LIST_FILE)))!;

    /// <summary>What is served, by name. Without an entry for the list, it is <see cref="List"/>.</summary>
    public ConcurrentDictionary<string, byte[]> Files { get; } = [];

    /// <summary>What has been asked for, in order: "table", or "table from 1000" for a range.</summary>
    public ConcurrentQueue<string> Asked { get; } = [];

    /// <summary>Answers the next request for that file in place of the server.</summary>
    public ConcurrentDictionary<string, Action<HttpListenerResponse, byte[]>> Once { get; } = [];

    /// <summary>Where the answer to a request for a range begins; null for the whole file, as from a server that knows no ranges.</summary>
    public Func<int, int?> RangeStart { get; set; } = asked => asked;

    /// <summary>
    /// Packs a folder of assets anew, after the test has changed its copy of it. The folder needn't be one of the game's.
    /// </summary>
    public ContentServer Pack(string bundle, Action<string> change, string? path = null)
    {
        QAssetBundleDesc desc = path is null ? QAssetBundleDesc.descs.Single(known => known.bundle == bundle) : new(path, bundle, true);
        string source = Path.Combine(_work, $"{Guid.NewGuid()}"), folder = Path.Combine(source, desc.Folder);
        Directory.CreateDirectory(folder);
        if (path is null) QPath.CopyFolder(Path.Combine(GameContent.Files.Root, desc.Folder), folder);
        change(folder);

        QResourceRecord packed = ContentPacker.Pack(new ContentFiles(source), _work, 0, [desc]);
        var name = new QAssetBundleName(bundle);
        List.AssetBundleInfos[name] = packed.AssetBundleInfos[name];
        List.RemoveAssetForResourceName(name);
        foreach ((string asset, QAssetInfo info) in packed.AssetInfos) List.AssetInfos[asset] = info;
        Files[bundle] = File.ReadAllBytes(Path.Combine(_work, bundle));
        return this;
    }

    /// <summary>A new bundle that lists these assets of a folder, each as an empty text.</summary>
    public ContentServer Add(string bundle, string path, params string[] assets) =>
        Pack(bundle, folder => Array.ForEach(assets, asset => File.WriteAllText(Path.Combine(folder, asset + ".json"), "{}")), path);

    /// <summary>Serves these bytes as a bundle, with a list that vouches for them.</summary>
    public void Replace(string bundle, byte[] bytes)
    {
        Files[bundle] = bytes;
        List.AssetBundleInfos[new(bundle)] = new(new(bundle), QLoadType.LoadFormCache, bytes.Length, HashOf(bytes), true);
    }

    /// <summary>For <see cref="Once"/>: the connection breaks half-way, once the game has had the time to take that half.</summary>
    public static void CutOff(HttpListenerResponse response, byte[] file)
    {
        response.ContentLength64 = file.Length;
        response.OutputStream.Write(file.AsSpan(0, file.Length / 2));
        Thread.Sleep(100);
        response.Abort();
    }

    void Answer(HttpListenerContext context)
    {
        HttpListenerResponse response = context.Response;
        string path = context.Request.Url!.AbsolutePath, name = Path.GetFileName(path);
        int? from = context.Request.Headers["Range"] is { } range ? int.Parse(range[6..^1], CultureInfo.InvariantCulture) : null;
        Asked.Enqueue(from is null ? name : $"{name} from {from}");
        if (path != $"/home/ota/{List.Version}/android/{name}" || Find(name) is not { } file)
        {
            response.StatusCode = 404;
            return;
        }
        string tag = response.Headers["ETag"] = $"\"{HashOf(file)}\"";
        if (Once.TryRemove(name, out Action<HttpListenerResponse, byte[]>? instead)) instead(response, file);
        else Send(response, file, from is not null && context.Request.Headers["If-Range"] == tag ? RangeStart(from.Value) : null);
    }

    static void Send(HttpListenerResponse response, byte[] file, int? start)
    {
        response.StatusCode = start is null ? 200 : start < file.Length ? 206 : 416;
        if (response.StatusCode == 416) return;
        if (start is not null) response.Headers["Content-Range"] = $"bytes {start}-{file.Length - 1}/{file.Length}";
        response.ContentLength64 = file.Length - (start ?? 0);
        response.OutputStream.Write(file.AsSpan(start ?? 0));
    }

    byte[]? Find(string name) => Files.GetValueOrDefault(name)
        ?? (name == QGameConfig.RESOURCE_LIST_FILE ? System.Text.Encoding.UTF8.GetBytes(List.ToJson()) : null);

    static string HashOf(byte[] bytes) => Convert.ToHexStringLower(SHA256.HashData(bytes), 0, 16);

    public void Dispose()
    {
        _web.Dispose();
        Directory.Delete(_work, recursive: true);
    }
}
