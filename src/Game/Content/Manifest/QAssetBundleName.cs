namespace FernWick.Game;

/// <summary>Which bundle. Two are the same when their full names are.</summary>
/// <remarks>As a struct it would have every collection of names compiled anew at each start.</remarks>
public sealed record QAssetBundleName
{
    public QAssetBundleName(string? name, string? variant = null)
    {
        if (string.IsNullOrEmpty(name)) throw new ArgumentException("Resource name is invalid.");
        Name = name;
        Variant = variant;
        FullName = variant is null ? name : $"{name}.{variant}";
    }

    public string Name { get; }
    public string? Variant { get; }
    public bool IsVariant => Variant is not null;

    /// <summary>The name of its file.</summary>
    public string FullName { get; }

    public bool Equals(QAssetBundleName? other) => FullName == other?.FullName;
    public override int GetHashCode() => FullName.GetHashCode();
    public override string ToString() => FullName;
}
