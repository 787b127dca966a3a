namespace FernWick.Game;

public sealed partial class QMainRoomChapterDialog
{
    /// <summary>The cards of the rooms side by side. They grow towards the middle, and the one there is the current one.</summary>
    public sealed partial class QMainRoomListPanel : QComponentBase
    {
        const float LEFT_SHARP_CHANGE_POINT = 0.2f, MAX_SIZE_POINT = 0.5f, RIGHT_SHARP_CHANGE_POINT = 0.8f;
        const float MIN_ITEM_SCALE = 0.6f, SHARP_CHANGE_ITEM_SCALE = 0.7f, MAX_ITEM_SCALE = 1;
        const float SnapSeconds = 0.36f;
        const float ItemClipDelaySeconds = 0.1f;

        /// <summary>How many seconds a fling is projected ahead to find the card to stop at.</summary>
        const float SwingSeconds = 0.18f;

        /// <summary>A card's scale by its position in the view, from the left edge to the right.</summary>
        static readonly (float Place, float Scale)[] Sizes =
        [
            (0, MIN_ITEM_SCALE),
            (LEFT_SHARP_CHANGE_POINT, SHARP_CHANGE_ITEM_SCALE),
            (MAX_SIZE_POINT, MAX_ITEM_SCALE),
            (RIGHT_SHARP_CHANGE_POINT, SHARP_CHANGE_ITEM_SCALE),
            (1, MIN_ITEM_SCALE),
        ];

        readonly List<QRoomPanel> _rooms = [];
        float _width;
        Tween? _travel;

        public ScrollView roomsListView = null!;
        public QRoomPanel room = null!;
        public Node buttons = null!, undownloaded_button = null!, downloading_button = null!, unlocked_button = null!;

        public IReadOnlyList<QRoomPanel> Rooms => _rooms;
        public QRoomPanel? currentRoom { get; private set; }

        QMainRoomChapterDialog mainRoomChapterDialog => Node.GetAbove<QMainRoomChapterDialog>()!;
        float Step => room.Node.Size.X;

        protected override void OnCreated()
        {
            room.Node.SetActive(false);
            roomsListView.LetGo += () =>
                SnapToRoom((int)MathF.Round((roomsListView.Offset.X + roomsListView.Speed.X * SwingSeconds) / Step));
        }

        /// <summary>A room that isn't listed leaves the first one in the middle.</summary>
        public void InitializeRoomsList(int roomId)
        {
            foreach (QRoomPanel old in _rooms) old.Node.Destroy();
            _rooms.Clear();
            currentRoom = null;
            mainRoomChapterDialog.stopUpdatingHouseUi = false;
            foreach (QTableRoom.Entry row in mainRoomChapterDialog.FilterRoomEntries()) Add(row);
            if (!mainRoomChapterDialog.isHideMainRoom) Add(null);
            PlaceRooms();
            FocusInRoom(Math.Max(_rooms.FindIndex(item => item.roomEntry?.Id == roomId), 0));
            AdjustAllRoomPanelsSize();
        }

        void Add(QTableRoom.Entry? row)
        {
            var item = room.Node.Copy(roomsListView.Content).Get<QRoomPanel>()!;
            item.Node.SetActive(true);
            item.Init(row, RoomStateChange);
            _rooms.Add(item);
        }

        /// <summary>At both ends there is room enough for the last card to come to the middle.</summary>
        void PlaceRooms()
        {
            _width = roomsListView.Node.Size.X;
            Node content = roomsListView.Content;
            content.Size = content.Size with { X = _width + (_rooms.Count - 1) * Step };
            for (int i = 0; i < _rooms.Count; i++) _rooms[i].Node.Position = new(_width / 2 + i * Step, 0);
        }

        public override void LateUpdate(float dt)
        {
            if (currentRoom is null) return;
            if (_width != roomsListView.Node.Size.X) PlaceRooms();
            AdjustAllRoomPanelsSize();
            if (mainRoomChapterDialog.stopUpdatingHouseUi && _travel is { IsOver: true }) OnTravelInterrupted();

            // The wheel, or a press during a snap, can leave the list between two cards.
            int current = _rooms.IndexOf(currentRoom);
            if (!roomsListView.IsMoving && MathF.Abs(roomsListView.Offset.X - current * Step) > 1) SnapToRoom(current);
        }

        void AdjustAllRoomPanelsSize()
        {
            float offset = roomsListView.Offset.X;
            foreach (QRoomPanel item in _rooms) AdjustRoomPanelSize(item, offset);
            TrySwitchCurrentRoom(_rooms[Math.Clamp((int)MathF.Round(offset / Step), 0, _rooms.Count - 1)]);
        }

        void AdjustRoomPanelSize(QRoomPanel item, float offset) => item.SetScale(ScaleAt((item.Node.Position.X - offset) / _width));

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

        void TrySwitchCurrentRoom(QRoomPanel item)
        {
            if (item == currentRoom) return;
            if (currentRoom is not null) Send(GameEvents.PlaySound.Create("ui_room_change"));
            currentRoom?.HideLight();
            currentRoom = item;
            item.ShowLight();
            updateButton();
            item.PreparePictures();
            mainRoomChapterDialog.OnRoomChanged(item.roomEntry);
        }

        // ---- the button below

        void updateButton()
        {
            buttons.SetActive(currentRoom!.IsOpen);
            undownloaded_button.SetActive(currentRoom.isUndownloaded);
            downloading_button.SetActive(currentRoom.isDownloading);
            unlocked_button.SetActive(currentRoom.isDownloaded);
        }

        void RoomStateChange(int roomId)
        {
            if (currentRoom?.roomEntry?.Id == roomId) updateButton();
        }

        void OnEnterButtonClicked() => currentRoom?.OnClicked();

        // ---- travelling

        /// <summary>Scrolls to the first listed room of the dialog's house, or else to the end.</summary>
        public void FocusInCurrentHouse()
        {
            QTableHouse.Entry? house = mainRoomChapterDialog.currentHouseEntry;
            int index = _rooms.FindIndex(item => item.roomEntry is { } row && QGameTableTools.FindHouseForRoom(row.Id) == house);
            mainRoomChapterDialog.stopUpdatingHouseUi = true;
            SnapToRoom(index < 0 ? _rooms.Count - 1 : index);
        }

        void FocusInRoom(int index) => GoToRoom(index, isSnapping: false);
        void SnapToRoom(int index) => GoToRoom(index, isSnapping: true);

        void GoToRoom(int index, bool isSnapping)
        {
            Vector2 offset = new(Math.Clamp(index, 0, _rooms.Count - 1) * Step, 0);
            if (isSnapping) _travel = roomsListView.Glide(offset, SnapSeconds, Ease.OutCubic).Then(OnViewSnapItemFinished);
            else roomsListView.Offset = offset;
        }

        void OnViewSnapItemFinished()
        {
            AdjustAllRoomPanelsSize(); // picks the middle card once more while the house's UI is still held
            mainRoomChapterDialog.stopUpdatingHouseUi = false;
        }

        /// <summary>The player has taken hold of the list on its way to a house, and stays in the one that is passed.</summary>
        void OnTravelInterrupted()
        {
            mainRoomChapterDialog.stopUpdatingHouseUi = false;
            mainRoomChapterDialog.ShowHouseOfRoom();
        }

        // ---- into a room

        /// <summary>Brings the current card a little nearer while the others fade out.</summary>
        public void PlayRoomItemFadeIn()
        {
            FocusInRoom(_rooms.IndexOf(currentRoom!));
            Delay(ItemClipDelaySeconds, () =>
            {
                foreach (QRoomPanel item in _rooms)
                    item.PlayAnimation(item == currentRoom ? "Main_Room_Chapter_item1_change" : "Main_Room_Chapter_item2_change");
            });
        }

        public void PlayRoomItemFadeOut() => currentRoom?.PlayAnimation("Main_Room_Chapter_item1_change2");
    }
}
