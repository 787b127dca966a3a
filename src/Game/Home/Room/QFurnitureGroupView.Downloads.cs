namespace FernWick.Game;

// What the place shows while its furniture is still to be downloaded, or its pictures to be loaded.
public sealed partial class QFurnitureGroupView
{
    /// <summary>Pictures that don't come hold up a style for no longer.</summary>
    const double LoadingSeconds = 1.5;

    /// <summary>A style that comes as soon as it can be seen. Until then the old one stands.</summary>
    sealed record Loading(string ArtRes, EffectType Effect, double Latest);

    Loading? _loading;

    /// <summary>Stands in for the chosen piece, until the bundle of that name has come.</summary>
    Node? _downloadingButtonTrans;
    string? _downloadingBundleName;

    /// <summary>A small sign on the button, while a style is missing.</summary>
    Node? _iconDownloadTrans;

    static QResourceManagerEx Bundles => QResourceManagerEx.Instance;

    /// <summary>Puts a style off until its pictures have loaded; false when it can come at once.</summary>
    bool WaitsForPictures(string artRes, EffectType effect)
    {
        if (_loading?.ArtRes == artRes)
        {
            if (effect > _loading.Effect) _loading = _loading with { Effect = effect }; // it was tried, and is taken now
            return true;
        }
        if (!_roomView.IsShown || _art?.Picture is null || _roomView.Art.IsReady(artRes)) return false;
        _loading = new Loading(artRes, effect, World.Time.RealTotal + LoadingSeconds);
        return true;
    }

    public override void Update(float dt)
    {
        if (_loading is { } style && (_roomView.Art.IsReady(style.ArtRes) || World.Time.RealTotal >= style.Latest))
            ShowFurniture(style.ArtRes, style.Effect);
    }

    /// <summary>The download status of all styles together: "downloading" wins over "waiting".</summary>
    public QResourceStatus GetFurnitureGroupStatus()
    {
        if (_data?.entry is not { } row) return QResourceStatus.None;
        QResourceStatus status = QResourceStatus.BundleReady;
        foreach (int show in row._SelectShow)
        {
            QResourceStatus state = Bundles.CheckAssetState(QTableManager.Instance.GetFurnitureByID(show)?.ArtRes);
            if (state == QResourceStatus.Downloading) return state;
            if (state == QResourceStatus.DownloadWait) status = state;
        }
        return status;
    }

    public void OnResourceDownloadDone(string bundleName)
    {
        if (bundleName == _downloadingBundleName)
        {
            RemoveDownloadingIconButton();
            pauseUpdateUI = false;
            UpdateUI();
        }
        if (_iconDownloadTrans is { IsActive: true }) SetIconDownloadState(GetFurnitureGroupStatus());
    }

    void ShowNotReadyFurniture(string path)
    {
        if (_data?.entry is not { } row) return;
        if (row.IsUseDefault == 1) SetToDefaultFurniture();
        else SetFurnitureByName(null, EffectType.NONE);
        AddDownloadingIconButton();
        _downloadingBundleName = Bundles.GetResourceInfoForAssetName(path)?.AssetBundleName.FullName;
    }

    void AddDownloadingIconButton()
    {
        if (_downloadingButtonTrans is not null) return;
        _downloadingButtonTrans = Templates.Make("Prefabs/icon/Fur_Missing_Icon", Node);
        AddButton(_downloadingButtonTrans);
        PlaceButtons(icon_button.Node.Position);
    }

    void RemoveDownloadingIconButton()
    {
        _downloadingButtonTrans?.Destroy();
        _downloadingButtonTrans = null;
        _downloadingBundleName = null;
    }

    void SetIconDownloadState(QResourceStatus status)
    {
        if (status.IsAwaited()) _iconDownloadTrans ??= Templates.Make("Prefabs/icon/FurGroup_Icon", icon_button.icon.Node.Parent);
        _iconDownloadTrans?.SetActive(status.IsAwaited());
    }

    /// <summary>Whether a tap finds a style that isn't downloaded. If so, its download moves to the front and the player is told.</summary>
    bool AsksForDownload(QFurnitureGroupData group)
    {
        QResourceStatus status = group.unlocked ? GetFurnitureGroupStatus() : QResourceStatus.BundleReady;
        if (group.unlocked) SetIconDownloadState(status);
        if (_downloadingButtonTrans is null && !status.IsAwaited()) return false;
        Send(GameEvents.ResourceSetFurnitureGroupBundlesToTop.Create(group.id));
        Prompt("TID_CODE_FURNITURE_RESOURCE_DOWNLOADING");
        return true;
    }
}
