namespace FernWick.Game;

public sealed partial class QMainRoomChapterDialog
{
    /// <summary>
    /// The cards of the rooms side by side, moved by dragging. The nearer to the middle, the larger; the one there is the current one.
    /// </summary>
    public sealed class QMainRoomListPanel : QComponentBase
    {
        const float SnapSeconds = 0.32f;

        /// <summary>How far ahead a swing of the finger looks for the card to stop at.</summary>
        const float SwingSeconds = 0.18f;

        /// <summary>Scales by the place in the view, from its left edge to its right.</summary>
        static readonly (float Place, float Scale)[] Sizes = [(0, 0.6f), (0.2f, 0.7f), (0.5f, 1), (0.8f, 0.7f), (1, 0.6f)];

        readonly List<QRoomPanel> _rooms = [];
        QMainRoomChapterDialog _dialog = null!;
        QRoomPanel? _current;
        Action? _arrived;
        float _step, _width;

        public ScrollView ScrollView = null!;
        public Node Content = null!;
        public QRoomPanel room = null!;
        public Node buttons = null!;
        public Label lockHint = null!;

        protected override void OnCreated()
        {
            room.Node.SetActive(false);
            ScrollView.LetGo += () => Snap((int)MathF.Round((ScrollView.Offset.X + ScrollView.Speed.X * SwingSeconds) / _step));
        }

        public void Build(QMainRoomChapterDialog dialog, List<QTableRoom.Entry> rows, bool withComingSoon, int roomId)
        {
            _dialog = dialog;
            foreach (QRoomPanel old in _rooms) old.Node.Destroy();
            _rooms.Clear();
            _current = null;
            _step = room.Node.Size.X;
            foreach (QTableRoom.Entry row in rows) Add(row);
            if (withComingSoon) Add(null);
            Place();
            ScrollView.Offset = new(Math.Max(_rooms.FindIndex(r => r.Entry?.Id == roomId), 0) * _step, 0);
            ShowPlaces();
        }

        void Add(QTableRoom.Entry? row)
        {
            var panel = room.Node.Copy(Content).Get<QRoomPanel>()!;
            panel.Node.SetActive(true);
            panel.Init(row, _dialog);
            panel.Get<Button>()!.Clicked += () => OnClicked(panel);
            _rooms.Add(panel);
        }

        /// <summary>At both ends there is room enough for the last card to come to the middle.</summary>
        void Place()
        {
            _width = ScrollView.Node.Size.X;
            Content.Size = Content.Size with { X = _width + (_rooms.Count - 1) * _step };
            for (int i = 0; i < _rooms.Count; i++) _rooms[i].Node.Position = new(_width / 2 + i * _step, 0);
        }

        public override void LateUpdate(float dt)
        {
            if (_rooms.Count == 0) return;
            if (_width != ScrollView.Node.Size.X)
            {
                Place();
                Snap(_current is null ? 0 : _rooms.IndexOf(_current));
            }
            ShowPlaces();
        }

        void ShowPlaces()
        {
            float offset = ScrollView.Offset.X;
            for (int i = 0; i < _rooms.Count; i++) _rooms[i].SetScale(ScaleAt((_width / 2 + i * _step - offset) / _width));
            QRoomPanel middle = _rooms[Math.Clamp((int)MathF.Round(offset / _step), 0, _rooms.Count - 1)];
            if (middle != _current) ChangeCurrent(middle);
        }

        /// <param name="place">Of a card's middle, as a part of the view's width.</param>
        public static float ScaleAt(float place)
        {
            for (int i = 1; i < Sizes.Length; i++)
            {
                (float end, float scale) = Sizes[i];
                if (place > end) continue;
                (float start, float before) = Sizes[i - 1];
                return float.Lerp(before, scale, MathF.Max((place - start) / (end - start), 0));
            }
            return Sizes[^1].Scale;
        }

        void ChangeCurrent(QRoomPanel panel)
        {
            if (_current is not null) Send(GameEvents.PlaySound.Create("ui_room_change"));
            _current?.ShowLight(false);
            _current = panel;
            panel.ShowLight(true);
            buttons.SetActive(panel.IsOpen);
            lockHint.Node.SetActive(panel.state == QRoomPanel.State.locked);
            if (panel.WaitsForLevel is { entry: { } waiting })
                QLocalizeLabel.SetText(lockHint, "TID_CODE_NEXT_ROOM_LEVEL", waiting.LevelNextRoom);
            else QLocalizeLabel.SetText(lockHint, "TID_CODE_ROOM_LOCKED");
            _dialog.ShowRoom(panel.Entry);
        }

        // ---- travelling

        void Snap(int index)
        {
            index = Math.Clamp(index, 0, _rooms.Count - 1);
            ScrollView.Glide(new(index * _step, 0), SnapSeconds, Ease.OutCubic).Then(Arrive);
        }

        void Arrive()
        {
            Action? arrived = _arrived;
            _arrived = null;
            arrived?.Invoke();
        }

        /// <summary>To the first listed room of the house, else to the end.</summary>
        public void SnapToHouse(QTableHouse.Entry house, Action arrived)
        {
            Arrive();
            _arrived = arrived;
            int index = _rooms.FindIndex(r => r.Entry is { } row && house._Room.Contains(row.Id));
            Snap(index < 0 ? _rooms.Count - 1 : index);
        }

        // ---- pressing

        void OnClicked(QRoomPanel panel)
        {
            if (panel != _current) Snap(_rooms.IndexOf(panel));
            else if (panel.IsOpen) _dialog.EnterRoom(panel.Entry!);
            else if (panel.Entry is not { } row) GameUtils.Prompt("TID_CODE_NEW_ROOM_IS_COMING_SOON");
            else if (panel.WaitsForLevel is { } before) Send(GameEvents.ShowLockLevelTip.Create(before, row));
            else GameUtils.Prompt("TID_CODE_ROOM_LOCKED");
        }

        void OnEnterButtonClicked()
        {
            if (_current is not null) OnClicked(_current);
        }
    }

    /// <summary>The card of one room.</summary>
    public sealed class QRoomPanel : QComponentBase
    {
        const float LightSeconds = 0.3f;

        public enum State { locked, unlocked, decorated, comingSoon }

        public Node node = null!;
        public Image icon = null!;
        public Label title = null!, lock_text = null!;
        public Node locked = null!, higher = null!, comingsoon = null!, lock_tips = null!, new_room_hint = null!, event_room_hint = null!;
        public Node unlocked_light = null!, decorated_light = null!;

        /// <summary>Null: a room that is still to come.</summary>
        public QTableRoom.Entry? Entry { get; private set; }
        public State state { get; private set; }
        public bool IsOpen => state is State.unlocked or State.decorated;

        /// <summary>The room before, when only the player's level is missing.</summary>
        public QRoomData? WaitsForLevel { get; private set; }

        public void Init(QTableRoom.Entry? row, QMainRoomChapterDialog dialog)
        {
            Entry = row;
            QRoomData? owned = dialog.ownedHouses.getUnlockedRoom(row);
            state = row is null ? State.comingSoon : owned is null ? State.locked : owned.decorated ? State.decorated : State.unlocked;
            if (state == State.locked && dialog.isInOwnHome
                && dialog.ownedHouses.getUnlockedRoom(
                QGameTableTools.GetUnlockSelfRoomEntry(row!.Id)) is { IsBeautyEnoughAndNotLevelEnough: true } before)
                WaitsForLevel = before;

            QLocalizeLabel.SetText(title, row?.Title ?? "TID_UI_COMING_SOON");
            icon.Node.SetActive(row is not null);
            if (row is not null) icon.SetPicture(IconOf(row, owned));
            icon.Grey = owned is null;
            locked.SetActive(state == State.locked);
            higher.SetActive(state == State.decorated);
            comingsoon.SetActive(state == State.comingSoon);
            event_room_hint.SetActive(IsOpen && row!.Type == "event");
            lock_tips.SetActive(WaitsForLevel is not null);
            if (WaitsForLevel is { entry: { } waiting })
                QLocalizeLabel.SetText(lock_text, "TID_CODE_NEXT_ROOM_LEVEL", waiting.LevelNextRoom);

            new_room_hint.SetActive(false);
            if (row is not null && dialog.isInOwnHome)
                Send(GameEvents.QGH_CheckNewRoomHint.Create(hint =>
                    new_room_hint.SetActive(hint.shouldShowHintInRoomListDialog() && hint.getNewRoomIdInRoomListDialog() == row.Id)));
        }

        /// <summary>The piece that the player has chosen for the room's main place, else what stands for the room.</summary>
        static string IconOf(QTableRoom.Entry row, QRoomData? owned)
        {
            int chosen = owned?.getFurnitureGroup(row.IconFurnitureGroup)?.selectShowId ?? 0;
            string? picture = row._Icon.ElementAtOrDefault(Math.Max(chosen, 0));
            return (GameUtils.IsConfigStringNull(picture) ? row._Icon[0] : picture) ?? "";
        }

        public void SetScale(float scale)
        {
            if (node.Scale.X != scale) node.Scale = new(scale);
        }

        public void ShowLight(bool show)
        {
            if (!IsOpen) return;
            Node light = state == State.decorated ? decorated_light : unlocked_light;
            light.KillTweens(complete: true);
            light.FadeTo(show ? 1 : 0, LightSeconds);
        }
    }
}
