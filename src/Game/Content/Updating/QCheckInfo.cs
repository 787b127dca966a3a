namespace FernWick.Game;

/// <summary>Where the wanted build of a bundle is, or why it has to be downloaded.</summary>
public enum QCheckStatus
{
    Unknown,

    /// <summary>There is no build at all.</summary>
    NeedUpdateAdd,

    /// <summary>The packaged build serves meanwhile.</summary>
    NeedUpdateReadOnlyChange,

    /// <summary>An earlier download serves meanwhile.</summary>
    NeedUpdatReadWriteChange,

    StorageInReadOnly,
    StorageInReadWrite,

    /// <summary>It is no longer wanted.</summary>
    Disuse,
}

/// <summary>One build of a bundle; the default stands for none.</summary>
public readonly record struct QVersionInfo(long Length, ContentHash Hash)
{
    public bool Exist { get; } = true;
}

/// <summary>Compares the wanted build of one bundle with the packaged and the downloaded one.</summary>
public sealed class QCheckInfo(QAssetBundleName name)
{
    QVersionInfo _target, _readOnly, _readWrite, _current;

    public QAssetBundleName AssetBundleName => name;
    public QCheckStatus Status { get; private set; }

    /// <summary>A downloaded build is left over.</summary>
    public bool NeedRemove { get; private set; }

    /// <summary>Whether the device has any build of it.</summary>
    public bool HasCopy => _current.Exist;

    // The length of the installed build, and that of the wanted one.
    public long Length => _current.Length;
    public ContentHash Hash => _current.Hash;
    public long RemoteLength => _target.Length;
    public ContentHash RemoteHash => _target.Hash;

    public void SetVersionInfo(long length, ContentHash hash) => SetOnce(ref _target, new(length, hash), "version");
    public void SetReadOnlyInfo(long length, ContentHash hash) => _current = SetOnce(ref _readOnly, new(length, hash), "readonly");
    public void SetReadWriteInfo(long length, ContentHash hash) => _current = SetOnce(ref _readWrite, new(length, hash), "read-write");

    QVersionInfo SetOnce(ref QVersionInfo place, QVersionInfo build, string kind) =>
        place.Exist ? throw new InvalidOperationException($"You must set {kind} info of '{name}' only once.") : place = build;

    public void RefreshStatus()
    {
        NeedRemove = !_target.Exist && _readWrite.Exist;
        Status = !_target.Exist ? QCheckStatus.Disuse
            : _readOnly.Exist && _readOnly.Hash == _target.Hash ? QCheckStatus.StorageInReadOnly
            : World.Current.Get<BundleCache>().Has(name.FullName, _target.Hash) ? QCheckStatus.StorageInReadWrite
            : _readOnly.Exist ? QCheckStatus.NeedUpdateReadOnlyChange
            : _readWrite.Exist && _readWrite.Hash != _target.Hash ? QCheckStatus.NeedUpdatReadWriteChange
            : QCheckStatus.NeedUpdateAdd;
        if (Status is QCheckStatus.StorageInReadOnly or QCheckStatus.StorageInReadWrite) _current = _target;
    }
}
