/*
 * Turns share events into a composed picture, a text and a link. Most handlers set _message and
 * _shareKey and then call ShowShareDialog, which checks the row and the player's level and has
 * GenFinalResult draw the picture on another thread. Share writes the JPEG and opens the share
 * sheet, whose answer comes back as an event and ends in Complete. OnShareChallengeProgress brings
 * a finished picture, uploads it and joins that path at Share. The two text fields are shared
 * between the occasions, so set them right before ShowShareDialog.
 */
using GameEvents;
using SDKManagerEvents;

namespace FernWick.Game;

/// <summary>
/// Composes the pictures of the table share and hands them to the share sheet. Only a room's photo, the weekly challenge's result and
/// the settings' button get that far; the other occasions prepare their text and picture, and end there.
/// </summary>
public sealed partial class QShareLogic : QLogicBase
{
    public const string SettingsShareId = "settings";
    const string _roomPhotoShareId = "room_photo_share", _weeklyChallenge = "weekly_challenge", WinningStreak = "m3_win_constant";
    const string ShareFile = "share.jpg";
    const float FurnitureDelay = 1.5f, UploadPatience = 1.5f;

    /// <summary>Null takes the text of the row.</summary>
    string? _message;
    /// <summary>
    /// Goes into the link as its key parameter; null leaves that parameter out.
    /// </summary>
    string? _shareKey = "";
    /// <summary>
    /// Kept from Share until Complete, because Complete isn't told which share has ended.
    /// </summary>
    string _curShareId = "";

    /// <summary>The picture that was composed last.</summary>
    public Pixels? _finalRt { get; private set; }

    BackgroundWork Work => World.Get<BackgroundWork>();
    static QLocalizationManager Texts => QLocalizationManager.Instance;

    protected override void registerEvents()
    {
        Listen<ShareCaptureImage>(e => CaptureImage(e.fileName, e.onSaveDone, e.needAdjustRoomUis, e.width, e.height));
        Listen<ShareChallengeProgress>(OnShareChallengeProgress);
        Listen<ShowChallengeShare>(OnShowChallengeShare);
        Listen<ShareNormal>(e => SharePlainly(e.id, null));
        Listen<ShareM3WinConstant>(_ => ShareWinningStreak());
        Listen<ObtainFurniture>(e => ShareFurniture(e.furnitureId));
        Listen<ObtainFurnitureGroup>(e => ShareFurnitureGroup(e.furnitureGroupId));
        Listen<SharePhoto>(OnSharePhoto);
        Listen<SDKManagerCB>(OnPlatformAnswer);
    }

    // ---- the occasions

    void OnSharePhoto(SharePhoto asked)
    {
        // Stays null until a captured photo has been scaled on the other thread; a request before
        // that does nothing.
        if (_shareTex is not null) SharePlainly(asked.id, _shareTex);
    }

    void OnShowChallengeShare(ShowChallengeShare asked)
    {
        // The dialog opens at once, and gets its picture when that has been composed.
        if (FindRow(_weeklyChallenge, 0) is null) return;
        if (QUIManager.Instance.PushDialog(Dialogs.Main_Weekly_Challenge_Progress_Dialog) is not { } result) return;
        result.showFx = asked.showFx;
        SharePlainly(_weeklyChallenge, null);
    }

    void SharePlainly(string id, Picture? background)
    {
        _message = _shareKey = null;
        ShowShareDialog(id, background);
    }

    void ShareWinningStreak()
    {
        if (QTableManager.Instance.GetShareByID(WinningStreak) is not { } row) return;
        int wins = Player.m3UserData.GetWinCount();
        _shareKey = $"{wins}";
        _message = Texts.Translate(row.Desc, wins);
        ShowShareDialog(row.Id, null);
    }

    void ShareFurniture(int furnitureId)
    {
        if (QTableManager.Instance.GetFurnitureByID(furnitureId) is not { } furniture) return;
        // Row, level, key and text are all settled after the delay, so a share in the meantime
        // can't overwrite the two fields before they are used.
        Delay(FurnitureDelay, () =>
        {
            if (FindRow("get_furniture", furnitureId) is not { } row) return;
            _shareKey = Texts.Translate(furniture.Title);
            _message = Texts.Translate(row.Desc, _shareKey);
            ShowShareDialog(row.Id, null);
        });
    }

    void ShareFurnitureGroup(int groupId)
    {
        if (QTableManager.Instance.GetFurnitureGroupByID(groupId) is not { } group) return;
        if (FindRow("get_group_furniture", groupId) is not { } row) return;
        _message = Texts.Translate(row.Desc, Texts.Translate(group.Title));
        ShowShareDialog(row.Id, null);
    }

    /// <summary>
    /// Takes the first row in table order that fits. With Param 12 and UnlockLevel 5, furniture 12
    /// finds its row from level 5 on, and null at level 4.
    /// </summary>
    static QTableShare.Entry? FindRow(string prefix, int param) => QTableManager.Instance.GetShare().entries.FirstOrDefault(row =>
        row.Id.StartsWith(prefix, StringComparison.Ordinal) && row.Param == param && Player.GetLevel() >= row.UnlockLevel);

    void ShowShareDialog(string id, Picture? background)
    {
        if (QTableManager.Instance.GetShareByID(id) is not { } row || Player.GetLevel() < row.UnlockLevel) return;
        // The local copy is what gets shared: drawing and encoding end later, when another
        // occasion may have changed the field.
        string message = _message ??= Texts.Translate(row.Desc);
        GenFinalResult(background, row, picture =>
        {
            // The dialog is looked up again, since it may have closed while the picture was drawn;
            // then the picture is dropped.
            if (id == _weeklyChallenge)
                QUIManager.Instance.FindDialog(Dialogs.Main_Weekly_Challenge_Progress_Dialog)?.Init(Pictures.Make(id, picture));
            else if (id is _roomPhotoShareId or SettingsShareId)
                Work.Run(() => picture.ToJpeg(), jpeg => Share(id, jpeg, Texts.Translate(row.Title), message, GetUrl(id)));
        });
    }

    void GenFinalResult(Picture? background, QTableShare.Entry row, Action<Pixels> done)
    {
        // Collected before the work is handed over, because finding pictures needs the current
        // world, which is set per thread.
        List<Collage.Layer> layers = SharePicture.LayersOf(row, background);
        Work.Run(() => SharePicture.Draw(layers), picture => done(_finalRt = picture));
    }

    /// <summary>Shares when the upload has ended or timed out.</summary>
    void OnShareChallengeProgress(ShareChallengeProgress asked)
    {
        (string title, string message) = (asked.title, asked.message);
        // Starts with an ampersand because a weekly challenge's link already has its image
        // parameter.
        string details = $"&title={asked.titleTid}&desc={asked.messageTid}&key={asked.messageParam}";
        (Picture picture, string uploadName) = (asked.texture, asked.uploadName);
        QMainWaitingDialog.ShowWaiting();
        Work.Run(() => picture.ToPixels().ToJpeg(), jpeg =>
        {
            bool isShared = false;
            // Needed because a failed upload never calls back; without it the waiting dialog would
            // stay open.
            Delay(UploadPatience, ShareOnce);
            UploadToServer(jpeg, uploadName, ShareOnce);

            void ShareOnce()
            {
                // Timer and upload can both arrive, and the first one wins. An upload that ends
                // after 0.4 shares then, and the timer at 1.5 does nothing; one that takes 3 is
                // shared at 1.5, and its late callback is ignored.
                if (isShared) return;
                isShared = true;
                QMainWaitingDialog.HideWaiting();
                string link = GetUrl(_weeklyChallenge);
                Share(_weeklyChallenge, jpeg, title, message, link == "" ? "" : link + details);
            }
        });
    }

    // ---- the share sheet

    void Share(string id, byte[] jpeg, string title, string message, string link) => SaveToImage(ShareFile, () => jpeg, (path, isSaved) =>
    {
        Send(QGB_SendShareSendBi.Create(id));
        _curShareId = id;
        if (isSaved) QPlatformUtils.Instance.NativeShare(title, message, link, path);
        else Complete(false, "");
    });

    /// <summary>Empty without a share server.</summary>
    public string GetUrl(string id)
    {
        if (QGameConfig.ShareServer == "") return "";
        bool hasImage = id is _roomPhotoShareId or _weeklyChallenge;
        string link = $"{QGameConfig.ShareServer}/{QGameConfig.GameName}/{id}/{SharePicture.Language}";
        if (hasImage) link += "?image=" + _shareTexName;
        // The key "Red Sofa" becomes "Red_Sofa". It follows an ampersand after an image, but a
        // question mark for the settings' link, which has none.
        if (_shareKey is not null) link += $"{(hasImage ? '&' : '?')}key={Uri.EscapeDataString(_shareKey.Replace(' ', '_'))}";
        Log.Info($"share url {link}");
        return link;
    }

    /// <summary>The answer is "0" for a success, then a separator and a detail.</summary>
    void OnPlatformAnswer(SDKManagerCB answer)
    {
        // "0:abc" is a success with the detail "abc". The length check lets a bare "0" through
        // with an empty detail, where slicing from 2 would throw.
        if (answer.cbType == CBType.KeshSDK_NativeShareDone)
            Complete(answer.cbStr.StartsWith('0'), answer.cbStr.Length > 2 ? answer.cbStr[2..] : "");
    }

    void Complete(bool success, string detail)
    {
        if (!success) Prompt("TID_CODE_FAILED_TO_SAVE");
        else Prompt(QGameConfig.ShareServer == "" ? "TID_CODE_READY_TO_SHARE" : "TID_CODE_LINK_COPIED");
        Send(ShareCompleted.Create(_curShareId, success, detail));
    }
}
