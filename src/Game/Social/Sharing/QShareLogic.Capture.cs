using GameEvents;

namespace FernWick.Game;

// Taking the room's picture. Only the drawing happens in the frame; scaling, encoding and writing run on another thread.
public sealed partial class QShareLogic
{
    /// <summary>The last photo of a room, in the size of a share picture.</summary>
    Picture? _shareTex;
    string _shareTexName = "";

    /// <param name="onSaveDone">Gets the file's path; after a failed write there is no file.</param>
    void CaptureImage(string fileName, Action<string>? onSaveDone, bool needAdjustRoomUis, int width, int height)
    {
        if (needAdjustRoomUis) Send(HideAllRoomUis.Create());
        Pixels photo = Ask<Node>(QueryRoomRootNode.Create) is { } room
            ? Snapshot.Take(room, width, height, World.Root.WorldRect, Color.White)
            : new Pixels(width, height);
        if (needAdjustRoomUis) Send(UpdateAllRoomUis.Create());

        string roomJson = Player.ownedHouses.currentHouse?.currentRoom?.ToJson().ToJsonString() ?? "";
        string uploadName = SharePicture.UploadName(QGameRuntime.Instance.GameConfig.ShareResourceVersion, roomJson);
        Work.Run(() => SharePicture.Draw([SharePicture.Filling(Pictures.Make(fileName, photo))]), small =>
        {
            _shareTex = Pictures.Make(uploadName, small);
            _shareTexName = uploadName;
            if (QGameConfig.ShareServer != "") Work.Run(() => small.ToJpeg(), jpeg => UploadToServer(jpeg, uploadName, null));
        });
        SaveToImage(string.IsNullOrEmpty(fileName) ? "capture.jpg" : fileName, () => photo.ToJpeg(), (path, _) => onSaveDone?.Invoke(path));
    }

    void SaveToImage(string fileName, Func<byte[]> encode, Action<string, bool> done)
    {
        string path = World.Get<DataFolder>().PathOf(fileName);
        Work.Run(() => WholeFile.WriteBytes(path, encode()), isSaved => done(path, isSaved));
    }

    /// <summary>A failed upload doesn't call back.</summary>
    void UploadToServer(byte[] bytes, string uploadName, Action? callback)
    {
        _shareTexName = uploadName;
        QGameNetwork.Instance.IsPictureExist(uploadName, exists =>
        {
            if (exists) callback?.Invoke();
            else QGameNetwork.Instance.UploadPicture(bytes, uploadName, callback);
        });
    }
}
