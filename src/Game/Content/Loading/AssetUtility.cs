namespace FernWick.Game;

/// <summary>A template that hasn't been instantiated yet.</summary>
public sealed record TemplateAsset(string Path);

/// <summary>
/// Reads assets by their path without extension. The type tells what is meant: a <see cref="string"/> is a JSON file, bytes are a file that
/// ends in ".bytes", and there are <see cref="Picture"/>, <see cref="SoundClip"/> and templates. No type means whichever is there.
/// </summary>
public static class AssetUtility
{
    const string TextEnding = ".json", BytesEnding = ".bytes", RoomPrefix = "Bundle/";
    static readonly Type[] Kinds = [typeof(TemplateAsset), typeof(Picture), typeof(SoundClip), typeof(string), typeof(byte[])];

    /// <summary>Loads a room's asset from the game's own files.</summary>
    public static T? LoadAsset<T>(string assetName, bool check, bool instantiate) where T : class
    {
        bool hasPrefix = IsTemplate(typeof(T)) || typeof(T) == typeof(Picture);
        return As<T>(ReadBuiltIn(hasPrefix ? RoomPrefix + assetName : assetName, typeof(T)), instantiate);
    }

    /// <param name="check">An empty name is an error.</param>
    public static T? LoadSync<T>(string? assetName, bool check, bool instantiate) where T : class
    {
        if (!string.IsNullOrEmpty(assetName)) return LoadAsset<T>(assetName, check, instantiate);
        if (check) Log.Error("An asset without a name can't be loaded.");
        return null;
    }

    /// <summary>Only a template is instantiated. Other assets never change, so all their users share them.</summary>
    public static T? As<T>(object? asset, bool instantiate) where T : class =>
        (instantiate && asset is TemplateAsset template ? Templates.Make(template.Path) : asset) as T;

    public static object? ReadBuiltIn(string path, Type? type)
    {
        World world = World.Current;
        if (IsAny(type)) return Kinds.Select(kind => ReadBuiltIn(path, kind)).FirstOrDefault(asset => asset is not null);
        if (type == typeof(string)) return world.Get<ContentFiles>().ReadText(path + TextEnding);
        if (type == typeof(byte[])) return world.Get<ContentFiles>().Find(path + BytesEnding) is { } file ? File.ReadAllBytes(file) : null;
        if (type == typeof(SoundClip)) return world.Get<SoundClips>().Find(path);
        if (type == typeof(Picture)) return world.Get<Pictures>().Find(path) is { IsMissing: false } picture ? picture : null;
        return IsTemplate(type) && Templates.Exists(path) ? new TemplateAsset(path) : null;
    }

    /// <summary>Any thread may call it. Templates name the program's classes, so they never come in bundles.</summary>
    /// <exception cref="InvalidDataException">The bundle is damaged.</exception>
    public static object? Read(Bundle bundle, string path, Type? type)
    {
        if (IsAny(type)) return Kinds.Select(kind => Read(bundle, path, kind)).FirstOrDefault(asset => asset is not null);
        if (type == typeof(string)) return bundle.ReadText(path + TextEnding);
        if (type == typeof(byte[])) return bundle.ReadBytes(path + BytesEnding);
        if (type == typeof(SoundClip)) return bundle.FindClip(path);
        return type == typeof(Picture) ? bundle.FindPicture(path) : null;
    }

    /// <summary>What reading a bundle throws when its file is missing, locked or damaged.</summary>
    public static bool IsReadFault(Exception e) => e is IOException or UnauthorizedAccessException or InvalidDataException;

    static bool IsAny(Type? type) => type is null || type == typeof(object);
    static bool IsTemplate(Type? type) => type == typeof(Node) || type == typeof(TemplateAsset);
}
