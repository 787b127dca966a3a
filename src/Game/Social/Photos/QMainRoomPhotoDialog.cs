using System.Collections;
using GameEvents;

namespace FernWick.Game;

/// <summary>Takes a photo of the room with a flash and shows it, to be saved or shared.</summary>
public sealed class QMainRoomPhotoDialog : QGameDialogBase
{
    /// <summary>The capture stalls a frame, so it is delayed until the flash is white, after the frame that builds this dialog.</summary>
    const float CaptureDelay = 0.05f;
    const float DevelopSeconds = 0.5f;

    public Image roomPhoto = null!;
    public Label caption = null!;

    /// <summary>The photo in the data folder, as long as it is this dialog's to delete.</summary>
    string? m_filePath;
    bool _hasAppeared, _isDeveloped;

    bool m_canOperate => _hasAppeared && _isDeveloped;

    public void init()
    {
        if (Player.ownedHouses.currentHouse?.currentRoom?.entry is { } room) QLocalizeLabel.SetText(caption, room.Title);
        PlaySound("ui_photo");
        Delay(CaptureDelay, Capture);
    }

    void Capture()
    {
        Vector2 pixelsPerUnit = World.Get<Platform>().ScreenSize / World.Root.Size;
        Vector2 screen = World.Root.Size * Math.Min(pixelsPerUnit.X, pixelsPerUnit.Y); // without the bars of a very wide window
        string file = FormattableString.Invariant($"p_{QTimeUtils.GetLocalStableDateTime():yyMMddhhmmss}_0.jpg");
        Send(ShareCaptureImage.Create(file, OnCaptured, needAdjustRoomUis: false, (int)MathF.Round(screen.X), (int)MathF.Round(screen.Y)));
    }

    void OnCaptured(string path)
    {
        m_filePath = File.Exists(path) ? path : null;
        if (!IsAlive) DeleteFile();
        else World.Get<BackgroundWork>().Run(() => Read(path), Develop);
    }

    static Picture? Read(string path) =>
        WholeFile.ReadBytes(path) is { } jpeg ? Pictures.Read(path, jpeg, int.MaxValue, int.MaxValue) : null;

    /// <summary>The photo fills its frame; what is too wide or too tall for that is cut off.</summary>
    void Develop(Picture? photo)
    {
        _isDeveloped = true;
        if (photo is null || !IsAlive) return;
        Vector2 frame = roomPhoto.Node.Parent!.Size;
        roomPhoto.Picture = photo;
        roomPhoto.Node.Size = photo.Size * Math.Max(frame.X / photo.Size.X, frame.Y / photo.Size.Y);
        StartRoutine(FadeIn(photo));
    }

    IEnumerator FadeIn(Picture photo)
    {
        yield return Wait.Until(() => World.Get<Pictures>().IsReady(photo));
        roomPhoto.Node.FadeTo(1, DevelopSeconds);
    }

    public override void OnAppearFinished() => setCanOperate();

    public void setCanOperate() => _hasAppeared = true;

    public void onSave()
    {
        if (!m_canOperate) return;
        if (m_filePath is null) Prompt("TID_CODE_FAILED_TO_SAVE");
        else QGameRuntime.Instance.GetLogic<QTakePhotoLogic>()!.SaveToGallery(m_filePath);
        m_filePath = null;
        CloseDialog();
    }

    public void onShare()
    {
        if (!m_canOperate) return;
        Send(SharePhoto.Create("room_photo_share"));
        CloseDialog();
    }

    /// <summary>Doesn't wait for the photo: a slow or failing disk must not hold the player here.</summary>
    public override void OnClose()
    {
        if (_hasAppeared) CloseDialog();
    }

    /// <summary>Photo mode ends however the dialog closes.</summary>
    public override float OnPop(Action? callback)
    {
        Send(QGTP_CloseRoomPhotoDialog.Create());
        return base.OnPop(callback);
    }

    protected override void OnQuitting() => DeleteFile();

    protected override void OnDestroyed() => DeleteFile();

    void DeleteFile()
    {
        if (m_filePath is not null) File.Delete(m_filePath);
    }

    public override void ShowSample() => init();
}
