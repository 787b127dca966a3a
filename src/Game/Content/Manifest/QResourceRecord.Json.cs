using System.Text;
using System.Text.Json;

namespace FernWick.Game;

// The manifest as a file. It may come from a server, so nothing in it is taken on trust.
public sealed partial class QResourceRecord
{
    public const int LargestText = 4 << 20;
    const int LongestBundleName = 120, MostBundles = 1000, MostAssets = 20_000;
    const char ByteOrderMark = '\uFEFF';

    /// <summary>The manifest in that text; null when there is no text or, with a line in the log, when it is refused.</summary>
    public static QResourceRecord? Parse(string? text)
    {
        var record = new QResourceRecord();
        return record.Init(text) ? record : null;
    }

    /// <summary>Adds the entries of a manifest's text. After a fault those before it stay, and the log tells why.</summary>
    public bool Init(string? data)
    {
        if (string.IsNullOrEmpty(data)) return false;
        try
        {
            if (data.Length > LargestText) throw new FormatException($"It is longer than {LargestText} characters.");
            using JsonDocument json = JsonDocument.Parse(data.TrimStart(ByteOrderMark));
            Read(json.RootElement);
            if (AssetDependencyInfos.Count > 0) RefuseCircles();
            return true;
        }
        catch (Exception e) when (e is JsonException or FormatException or InvalidOperationException or ArgumentException)
        {
            Log.Error($"A list of bundles is refused: {e.Message}");
            return false;
        }
    }

    void Read(JsonElement root)
    {
        if (root.TryGetProperty("Version", out JsonElement version)) Version = (uint)version.GetInt64();
        if (!root.TryGetProperty("AssetBundles", out JsonElement bundles)) throw new FormatException("\"AssetBundles\" is missing.");
        if (bundles.ValueKind != JsonValueKind.Array) return;
        if (bundles.GetArrayLength() > MostBundles) throw new FormatException($"It has more than {MostBundles} bundles.");
        foreach (JsonElement bundle in bundles.EnumerateArray())
        {
            var name = new QAssetBundleName(TextOf(bundle, "Name"), TextOf(bundle, "Variant"));
            if (name.FullName.Length > LongestBundleName) throw new FormatException("A bundle's name is too long.");
            if (!Bundle.IsInnerPath(name.FullName)) throw new FormatException($"'{name}' leaves its folder.");
            uint length = bundle.TryGetProperty("Length", out JsonElement number) ? (uint)number.GetInt64() : 0;
            if (!AssetBundleInfos.TryAdd(name, new(name, QLoadType.LoadFormCache, length, TextOf(bundle, "Hash"), storageInReadOnly: true)))
                throw new FormatException($"'{name}' is listed twice.");
            if (!bundle.TryGetProperty("Assets", out JsonElement assets) || assets.ValueKind != JsonValueKind.Array) continue;
            foreach (JsonElement asset in assets.EnumerateArray()) ReadAsset(asset, name);
            if (AssetInfos.Count > MostAssets) throw new FormatException($"It has more than {MostAssets} assets.");
        }
    }

    void ReadAsset(JsonElement asset, QAssetBundleName bundle)
    {
        string name = WithoutEnding(TextOf(asset, "Name") ?? throw new FormatException($"An asset of '{bundle}' has no name."));
        AssetInfos.TryAdd(name, new(name, bundle));
        if (!asset.TryGetProperty("DependencyAssets", out JsonElement needed)) return;
        if (!AssetDependencyInfos.TryAdd(name, new(name, [.. needed.EnumerateArray().Select(other => other.GetString() ?? "")])))
            throw new FormatException($"'{name}' has two lists of dependencies.");
    }

    static string? TextOf(JsonElement owner, string member) => owner.TryGetProperty(member, out JsonElement text) ? text.GetString() : null;

    static string WithoutEnding(string name) => name.LastIndexOf('.') is >= 0 and var dot ? name[..dot] : name;

    /// <summary>
    /// Detects dependency cycles: removes the assets that nothing needs, again and again. What is left is part of a cycle or needed by one.
    /// </summary>
    void RefuseCircles()
    {
        IEnumerable<string> Needs(string asset) =>
            AssetDependencyInfos[asset].GetDependencyAssetNames().Select(WithoutEnding).Where(AssetDependencyInfos.ContainsKey);

        Dictionary<string, int> users = AssetDependencyInfos.Keys.SelectMany(Needs).CountBy(asset => asset).ToDictionary();
        var unused = new Queue<string>(AssetDependencyInfos.Keys.Except(users.Keys));
        while (unused.TryDequeue(out string? asset))
            foreach (string needed in Needs(asset))
                if (--users[needed] == 0) unused.Enqueue(needed);
        if (users.FirstOrDefault(entry => entry.Value > 0).Key is { } left)
            throw new FormatException($"The dependencies of '{left}' go round in a circle.");
    }

    /// <summary>Whether the file holds this manifest now. One that held it before isn't touched, nor is any for an empty one.</summary>
    public bool Save(string fileName)
    {
        if (IsEmpty) return true;
        string file = QPath.Below(ReadWritePath, fileName), text = ToJson();
        if (ReadFile(file) == text || WholeFile.WriteText(file, ByteOrderMark + text)) return true;
        Log.Warning($"resource record save fail!!. e:{fileName} could not be written");
        return false;
    }

    /// <summary>The text of a manifest's file; null when it is missing, can't be read or is too large to be one.</summary>
    public static string? ReadFile(string file)
    {
        try { return new FileInfo(file) is { Exists: true, Length: <= LargestText } ? File.ReadAllText(file) : null; }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { return null; }
    }

    /// <summary>Sorted, so that the same manifest is always the same text.</summary>
    public string ToJson()
    {
        var bytes = new MemoryStream();
        using (var json = new Utf8JsonWriter(bytes))
        {
            json.WriteStartObject();
            json.WriteNumber("Version", Version);
            json.WriteStartArray("AssetBundles");
            ILookup<QAssetBundleName, string> assets = AssetInfos.Values.ToLookup(asset => asset.AssetBundleName, asset => asset.AssetName);
            List<QAssetBundleInfo> bundles = [.. AssetBundleInfos.Values];
            bundles.Sort((a, b) => string.CompareOrdinal(a.AssetBundleName.FullName, b.AssetBundleName.FullName));
            foreach (QAssetBundleInfo bundle in bundles) Write(json, bundle, assets[bundle.AssetBundleName]);
            json.WriteEndArray();
            json.WriteEndObject();
        }
        return Encoding.UTF8.GetString(bytes.ToArray());
    }

    void Write(Utf8JsonWriter json, QAssetBundleInfo bundle, IEnumerable<string> assets)
    {
        QAssetBundleName name = bundle.AssetBundleName;
        json.WriteStartObject();
        json.WriteString("Name", name.Name);
        if (name.IsVariant) json.WriteString("Variant", name.Variant);
        json.WriteNumber("Length", bundle.Length);
        json.WriteString("Hash", bundle.ResourceHash128.ToString());
        json.WriteStartArray("Assets");
        foreach (string asset in assets.Order(StringComparer.Ordinal))
        {
            json.WriteStartObject();
            json.WriteString("Name", asset);
            if (AssetDependencyInfos.GetValueOrDefault(asset)?.GetDependencyAssetNames() is [_, ..] needed)
            {
                json.WriteStartArray("DependencyAssets");
                foreach (string other in needed) json.WriteStringValue(other);
                json.WriteEndArray();
            }
            json.WriteEndObject();
        }
        json.WriteEndArray();
        json.WriteEndObject();
    }
}
