namespace FernWick.Game;

/// <summary>The room on the home screen, with a view for each place that takes furniture.</summary>
public sealed class QRoomView : QComponentBase
{
    const float RevealSeconds = 6;
    const int PartingPasses = 12;
    static readonly Vector2 ButtonGap = new(8);

    /// <summary>
    /// The insets that the home screen's controls cover at the edges and lower corners, with a margin for the camera's drift.
    /// </summary>
    static readonly Insets Edges = new(172, 140, 172, 44);
    static readonly Vector2 MenuCorner = new(772, 220), PlayCorner = new(684, 204); // the menu's with its tray open

    readonly List<QFurnitureGroupView> _groups = [];
    bool isPlayingRoomFinish, isWaitingPhotoClose, _isPaused, _celebratesLater;
    Vector2 _screen;

    public QRoomData RoomData { get; private set; } = null!;
    public RoomArt Art { get; private set; } = null!;
    public RoomFrame Frame => Get<RoomFrame>()!;

    /// <summary>True once the room has been on the screen: from then on changes are animated.</summary>
    public bool IsShown { get; private set; }

    /// <summary>Null when the room has no pictures.</summary>
    public static QRoomView? LoadRoomView(QRoomData room, Node parent)
    {
        if (room.entry is not { } row || RoomArt.Find(row.BgRes) is not { } art) return null;
        var node = new Node(row.Name, parent) { SizeDelta = art.Size };
        node.Add(new RoomFrame { View = art.View });
        var view = node.Add<QRoomView>();
        view.RoomData = room;
        view.Art = art;
        view.Build();
        return view;
    }

    void Build()
    {
        var background = new Node("background", Node) { SortingOrder = int.MinValue }.Stretch();
        background.Add<Image>().SetPicture(Art.Background);
        Templates.Make(Art.Life, Node);
        foreach (RoomArt.Group group in Art.Groups)
        {
            var view = Templates.Make<QFurnitureGroupView>("Dialogs/Parts/Room_Group", Node)!;
            view.Init(this, group);
            _groups.Add(view);
        }
        PlaceButtons();
        InitializeFurnitureGroups();
    }

    public override void Update(float dt)
    {
        if (_screen != World.Root.Size) PlaceButtons();
    }

    /// <summary>
    /// Puts each button at its furniture or, where the home screen's controls or another button would cover it, as near as can be.
    /// </summary>
    void PlaceButtons()
    {
        _screen = World.Root.Size;
        if (_groups.Count == 0) return;
        float scale = Node.Scale.X;
        Vector2 half = _groups[0].icon_button.Node.Size / 2 * scale;
        Vector2[] places = [.. Art.Groups.Select(group => Uncovered(Art.Place(group.Button[0], group.Button[1]) * scale, half))];
        for (int pass = 0; pass < PartingPasses; pass++) Part(places, half);
        for (int i = 0; i < places.Length; i++) _groups[i].PlaceButtons(places[i] / scale);
    }

    /// <summary>Moves both of two buttons that overlap. Where one can't give way, the other one needs several passes.</summary>
    void Part(Vector2[] places, Vector2 half)
    {
        for (int i = 1; i < places.Length; i++)
            for (int j = 0; j < i; j++)
            {
                Vector2 between = places[i] - places[j], overlap = 2 * half + ButtonGap - Vector2.Abs(between);
                if (overlap.X <= 0 || overlap.Y <= 0) continue;
                Vector2 step = overlap.X < overlap.Y
                    ? new(MathF.CopySign(overlap.X / 2, between.X), 0)
                    : new(0, MathF.CopySign(overlap.Y / 2, between.Y));
                places[i] = Uncovered(places[i] + step, half);
                places[j] = Uncovered(places[j] - step, half);
            }
    }

    /// <param name="place">From the middle of the window.</param>
    Vector2 Uncovered(Vector2 place, Vector2 half)
    {
        Vector2 low = new Vector2(Edges.Left, Edges.Bottom) - _screen / 2 + half,
            high = _screen / 2 - new Vector2(Edges.Right, Edges.Top) - half;
        place = Vector2.Clamp(place, low, high);
        place = OutOfCorner(place, half, PlayCorner, side: 1);
        return OutOfCorner(place, half, MenuCorner, side: -1);
    }

    /// <param name="side">1 for the lower right corner, -1 for the lower left one.</param>
    Vector2 OutOfCorner(Vector2 place, Vector2 half, Vector2 size, int side)
    {
        float across = side * place.X - (_screen.X / 2 - size.X - half.X);
        float up = size.Y + half.Y - _screen.Y / 2 - place.Y;
        if (across <= 0 || up <= 0) return place;
        bool hasRoomBetween = MenuCorner.X + 2 * half.X + PlayCorner.X <= _screen.X;
        return place + (hasRoomBetween && across < up ? new Vector2(-side * across, 0) : new Vector2(0, up));
    }

    public void InitializeFurnitureGroups()
    {
        foreach (QFurnitureGroupData group in RoomData.furnitureGroups) GetFurnitureGroupView(group.id)?.SetData(group);
        if (!QGameHomeLogic.IsInOwnHome) HideAllUIs();
    }

    protected override void OnStarted()
    {
        IsShown = true;
        QGameEventComponent events = GetEventComp();
        events.Send(GameEvents.HasStoryRunning.Create(running => { if (running) HideAllUIs(); }));
        events.Listen<GameEvents.HideAllRoomUis>(_ => HideAllUIs());
        events.Listen<GameEvents.UpdateAllRoomUis>(_ => UpdateAllUIs());
        events.Listen<GameEvents.ObtainFurnitureGroup>(e => UpdateFurnitureGroup(e.furnitureGroupId));
        events.Listen<GameEvents.RoomDecoratedMark>(e => { if (e.data.id == RoomData.id) PlayRoomAllFinish(); });
        events.Listen<GameEvents.ResourceBundleDownloadDone>(e => _groups.ForEach(group => group.OnResourceDownloadDone(e.bundleName)));
        events.Listen<GameEvents.RoomDecoratedDebug>(_ => PlayRoomAllFinish());
        events.Listen<GameEvents.QGTP_CloseRoomPhotoDialog>(_ => OnPhotoClosed());
    }

    /// <summary>Releases what an interrupted celebration was holding back.</summary>
    protected override void OnDestroyed()
    {
        if (!isPlayingRoomFinish && !isWaitingPhotoClose) return;
        QEventManager events = QEventManager.Instance;
        events?.Send(GameEvents.UserPauseNewRoomNotify.Create(false));
        events?.Send(GameEvents.PauseMusic.Create(false, QAudioLogic.WhereSwitchMusic.room_finish));
    }

    // ---- its places

    public QFurnitureGroupView? GetGroupView(string name)
    {
        QFurnitureGroupView? view = _groups.Find(g => g.Node.Name == name);
        if (view is null) Log.Error($"can NOT find the furniture group ({name}).");
        return view;
    }

    public QFurnitureGroupView? GetFurnitureGroupView(int groupId)
    {
        if (QTableManager.Instance.GetFurnitureGroupByID(groupId) is { } row) return GetGroupView(row.PositionParam);
        Log.Error($"can NOT find the furniture group entry (id: {groupId}).");
        return null;
    }

    public void SelectFurniture(QFurnitureGroupView view)
    {
        // A story may begin while the player presses a piece.
        if (isPlayingRoomFinish || Ask<bool>(GameEvents.HasStoryRunning.Create)) return;
        foreach (QFurnitureGroupView group in _groups) group.SetSelected(group == view);
        Send(GameEvents.HomeSelectFurnitureGroup.Create(view));
    }

    public void UpdateFurnitureGroups(QFurnitureGroupView? except)
    {
        foreach (QFurnitureGroupData group in RoomData.furnitureGroups)
            if (group != except?.Data) UpdateFurnitureGroup(group.id);
    }

    public void UpdateFurnitureGroup(int groupId)
    {
        if (RoomData.getFurnitureGroup(groupId) is not null) GetFurnitureGroupView(groupId)?.UpdateUI();
    }

    public void PauseUpdateUI(bool pause)
    {
        _isPaused = pause;
        foreach (QFurnitureGroupView group in _groups) group.pauseUpdateUI = pause;
    }

    public void HideAllUIs()
    {
        foreach (QFurnitureGroupView group in _groups) group.HideAllUIs();
    }

    public void UpdateAllUIs()
    {
        Frame.Shift = 0;
        PauseUpdateUI(false);
        foreach (QFurnitureGroupView group in _groups)
            if (group.Data is not null) group.UpdateUI();
        if (!_celebratesLater) return;
        _celebratesLater = false;
        Protect(true); // a dialog that is opened now would hide the celebration
        Delay(0.5f, () =>
        {
            Protect(false);
            Celebrate();
        });

        static void Protect(bool protecting) => Send(GameEvents.QGH_ProtectMainDialogFromInterrupting.Create(protecting));
    }

    // ---- the celebration of a finished room

    /// <summary>
    /// Covers the room, shows it once more as it was found and lets every piece arrive again. News of the next room waits until the
    /// player has taken the photo. A room is finished when its last piece is paid; that one is shown in peace first.
    /// </summary>
    public void PlayRoomAllFinish()
    {
        if (isPlayingRoomFinish) return;
        isPlayingRoomFinish = true;
        Send(GameEvents.UserPauseNewRoomNotify.Create(true));
        if (_isPaused) _celebratesLater = true;
        else Delay(2, Celebrate);
    }

    void Celebrate()
    {
        // The end of the story refreshes the room, which calls this method again.
        _celebratesLater = Ask<bool>(GameEvents.HasStoryRunning.Create);
        if (_celebratesLater) return;
        Send(GameEvents.PauseMusic.Create(true, QAudioLogic.WhereSwitchMusic.room_finish));
        Send(GameEvents.HomeEnterViewMode.Create());
        Send(GameEvents.PlaySound.Create("ui_room_complete"));
        ShowCompleted(static (dialog, done) => dialog.PlayAllUnlockEffect(done), CoverAndReveal);
    }

    static void ShowCompleted(Action<QMainAllUnlockingDialog, Action> play, Action done)
    {
        if (QUIManager.Instance.PushDialog(Dialogs.Main_Room_Completed_Dialog) is { } dialog) play(dialog, done);
        else done();
    }

    void CoverAndReveal() => Send(GameEvents.ScreenFade.Create(QCommonPromptLayer.ScreenFadeType.WHITE_FADE,
        uncover =>
        {
            foreach (QFurnitureGroupView group in _groups)
            {
                group.SetToDefaultFurniture();
                group.HideAllUIs();
            }
            uncover();
        },
        () => RoomAllFinishEffect(RoomAllFinishDone)));

    /// <summary>One piece after the other, slowly at first.</summary>
    void RoomAllFinishEffect(Action callback)
    {
        Send(GameEvents.HideAllRoomUis.Create());
        QFurnitureGroupData[] groups = [.. RoomData.furnitureGroups.OrderBy(g => g.entry?.Order ?? 0)];
        int shown = 0;
        Tween.Value(0, 1, RevealSeconds, t =>
        {
            for (int end = (int)MathF.Round(groups.Length * t); shown < end; shown++)
            {
                GetFurnitureGroupView(groups[shown].id)?.UpdateDecoratedFurniture(null, QFurnitureGroupView.EffectType.NO_SOUND);
                Send(GameEvents.PlaySound.Create("ui_open"));
            }
        }, Ease.InSine, this).Then(() => Delay(0.5f, callback));
    }

    void RoomAllFinishDone()
    {
        Send(GameEvents.PlaySound.Create("ui_room_show"));
        ShowCompleted(static (dialog, done) => dialog.PlayAnimDone(done), () =>
        {
            QGameRuntime.Instance.Delay(0.5f, () =>
                QEventManager.Instance.Send(GameEvents.PauseMusic.Create(false, QAudioLogic.WhereSwitchMusic.room_finish)));
            isPlayingRoomFinish = false;
            isWaitingPhotoClose = true;
            Send(GameEvents.QGTP_ShowMainRoomPhotoDialog.Create());
        });
    }

    void OnPhotoClosed()
    {
        if (!isWaitingPhotoClose) return;
        isWaitingPhotoClose = false;
        Send(GameEvents.HomeExitViewMode.Create());
        Send(GameEvents.UserPauseNewRoomNotify.Create(false));
    }
}
