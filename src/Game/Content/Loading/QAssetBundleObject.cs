namespace FernWick.Game;

/// <summary>A bundle that is open.</summary>
public sealed class QAssetBundleObject(string name, object target, IResourceHelper resourceHelper)
{
    readonly IResourceHelper _helper = resourceHelper ?? throw new ArgumentException("Resource helper is invalid.");

    public string Name => name;

    /// <summary>The engine's <see cref="Bundle"/>; null once it is released.</summary>
    public object? Target { get; private set; } = target;

    public void Release(bool unloadAllLoadedObjects)
    {
        _helper.Release(Target, unloadAllLoadedObjects);
        Target = null;
    }
}

/// <summary>An asset that is kept for all who ask for it, with what it needs and the bundle that it came from.</summary>
public sealed record QAssetObject(string Name, object Target, IReadOnlyList<object> DependencyAssets, object? Resource);
