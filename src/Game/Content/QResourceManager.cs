namespace FernWick.Game;

/// <summary>
/// The facade through which the game asks for content that a bundle may hold, by its path without extension. <see cref="AssetUtility"/>
/// tells which types there are.
/// </summary>
public sealed class QResourceManager : Singleton<QResourceManager>
{
    /// <summary>Rooms always come with the game, whatever the manifests say.</summary>
    const string RoomMark = "Rooms/room";

    /// <summary>Whether the bundle manager has been set up. Before that, all comes from the game's own files.</summary>
    public static bool HasBundles => QResourceManagerEx.Instance.ResourceLoader.LoadSyncResourceHelper is not null;

    /// <summary>Null when there is no such asset, or its bundle isn't open: it never waits for one.</summary>
    /// <param name="needInstantiate">Makes the nodes of a template.</param>
    public T? CreateSync<T>(string? pathName, bool needInstantiate = false) where T : class
    {
        if (string.IsNullOrEmpty(pathName)) return null;
        if (pathName.Contains(RoomMark, StringComparison.Ordinal)) return AssetUtility.LoadSync<T>(pathName, true, needInstantiate);
        if (HasBundles) return QResourceManagerEx.Instance.LoadAssetSync<T>(pathName, needInstantiate);
        Log.Warning("use Editor!!!!!!");
        return AssetUtility.As<T>(AssetUtility.ReadBuiltIn(pathName, typeof(T)), needInstantiate);
    }

    /// <summary>Opens the asset's bundle if need be. It always calls back, with null after a failure.</summary>
    public void CreateAsync<T>(string? pathName, bool needInstantiate, Action<T?>? callback) where T : class
    {
        if (string.IsNullOrEmpty(pathName))
        {
            callback?.Invoke(null);
            return;
        }
        Log.Info($"Create resource async: {pathName}");
        QResourceManagerEx.Instance.LoadAsset(pathName, needInstantiate, callback);
    }

    /// <summary>The bundle with what the rooms of a house share; null for a room of no house.</summary>
    public static string? GetRoomHouseABName(QTableRoom.Entry room) =>
        QGameTableTools.FindHouseForRoom(room.Id) is { } house ? $"house_{house.Id}" : null;

    /// <summary>The asset whose bundle is the room's.</summary>
    public static string GetRoomAssetName(QTableRoom.Entry room) => $"{room.BgRes}/RoomDialog";
}
