/*
 * Builds the house selector of the room list dialog and keeps it in step with the card in the
 * middle. The dialog creates one of the two panels and calls Initialize, which copies a template
 * item for each house. A click goes up to the dialog's ChangeHouse, which marks the house through
 * SetSelectedHouse and sends the room list travelling. When the player scrolls the rooms instead,
 * the dialog calls SetSelectedHouse itself, so the mark follows either way.
 */
namespace FernWick.Game;

public sealed partial class QMainRoomChapterDialog
{
    /// <summary>Lets the player travel to a house: an item for each, and one for the house that is still to come.</summary>
    public abstract class QMainHouseBasePanel : QComponentBase
    {
        public QHouseRootPanel houseRoot = null!;
        public Node comingSoon = null!;

        public List<QHouseRootPanel> houses { get; } = [];

        protected QMainRoomChapterDialog mainRoomChapterDialog => Node.GetAbove<QMainRoomChapterDialog>()!;

        /// <summary>
        /// Adds to houses without clearing it, so it is meant to run once for a panel. The dialog
        /// calls it before it fills the room list, because the first card placed in the middle
        /// already selects a house here.
        /// </summary>
        public virtual void Initialize(bool isEnterFromEvent)
        {
            houseRoot.Node.SetActive(false);
            foreach (QTableHouse.Entry row in mainRoomChapterDialog.ownedHouses.sortedEntries)
            {
                var house = houseRoot.Node.Copy(houseRoot.Node.Parent).Get<QHouseRootPanel>()!;
                house.Node.Name = $"houseRoot_{houses.Count + 1}";
                house.Node.SetActive(true);
                house.Init(row, mainRoomChapterDialog.isInQuillmoor);
                // Each pass of the loop has its own row, so each handler keeps its own house. The
                // call is virtual, which lets the folding row ignore clicks during its animation.
                house.Get<Button>()!.Clicked += () => OnHouseClicked(row);
                houses.Add(house);
            }
            comingSoon.MoveToFront();
        }

        /// <summary>
        /// Null matches no item, so it clears the mark from all of them.
        /// </summary>
        public virtual void SetSelectedHouse(QTableHouse.Entry? house)
        {
            foreach (QHouseRootPanel item in houses) item.SetSelected(item.houseEntry == house);
        }

        protected virtual void OnHouseClicked(QTableHouse.Entry house) => mainRoomChapterDialog.ChangeHouse(house);

        /// <summary>The "coming soon" placeholder for a future house.</summary>
        public sealed class QComingSoonPanel : QComponentBase
        {
            void OnClicked() => Refuse("TID_CODE_NEW_HOUSE_IS_COMING_SOON");
        }
    }

    /// <summary>The houses as a row of pictures that folds away.</summary>
    public sealed class QMainHouseNonListPanel : QMainHouseBasePanel
    {
        /// <summary>
        /// True from the start of a fold until the animation's callback; meanwhile further switches
        /// and clicks on houses are dropped, not queued.
        /// </summary>
        bool playingSwitchAnimation;

        public bool showList { get; private set; } = true;

        public override void Initialize(bool isEnterFromEvent)
        {
            base.Initialize(isEnterFromEvent);
            // showList starts as true, so this one switch folds the row away for a player who
            // comes from an event.
            if (isEnterFromEvent) OnSwitch();
        }

        public void OnSwitch()
        {
            if (playingSwitchAnimation) return;
            playingSwitchAnimation = true;
            showList = !showList;
            QUIManager.Instance.GuardLastClick(); // a house comes there
            PlayAnimation(showList ? "UI_main_room_chapter_button_open" : "UI_main_room_chapter_button_close",
                () => playingSwitchAnimation = false);
        }

        protected override void OnHouseClicked(QTableHouse.Entry house)
        {
            if (!playingSwitchAnimation) base.OnHouseClicked(house);
        }
    }

    /// <summary>The houses as a scrolling list behind a button, for a game with more of them than a row can hold.</summary>
    public sealed class QMainHouseListPanel : QMainHouseBasePanel
    {
        const float SnapSeconds = 0.3f;

        public Node houseButton = null!, housesRoot = null!;
        public ScrollView housesListView = null!;

        /// <summary>The list keeps its choice while the "coming soon" card stands in the middle.</summary>
        public override void SetSelectedHouse(QTableHouse.Entry? house)
        {
            // Going on with null would clear the marks, and GoToHouse would then find no item to
            // scroll to.
            if (house is null) return;
            base.SetSelectedHouse(house);
            // A closed list only gets its marks updated; opening it scrolls to the right place.
            if (housesRoot.ActiveSelf) SnapToHouse(house);
        }

        void OnHouseButtonClick()
        {
            houseButton.SetActive(false);
            housesRoot.SetActive(true);
            // There is no current house while the "coming soon" card is in the middle, so the last
            // house is taken. This needs at least one house in the list.
            QTableHouse.Entry house = mainRoomChapterDialog.currentHouseEntry ?? houses[^1].houseEntry;
            // The base method only sets the marks. The override would also start a glide, as
            // housesRoot is active by now, but a list that opens should already stand at its
            // house.
            base.SetSelectedHouse(house);
            FocusInHouse(house);
        }

        void OnCloseHousesList()
        {
            houseButton.SetActive(true);
            housesRoot.SetActive(false);
        }

        void FocusInHouse(QTableHouse.Entry house) => GoToHouse(house, isSnapping: false);
        void SnapToHouse(QTableHouse.Entry house) => GoToHouse(house, isSnapping: true);

        void GoToHouse(QTableHouse.Entry house, bool isSnapping)
        {
            // The root may have been activated only a moment ago, so the layout is brought up to
            // date before positions are read from it.
            Layout.ArrangeBelow(housesRoot);
            Node item = houses.Find(other => other.houseEntry == house)!.Node;
            float fromTop = housesListView.Content.Rect.Max.Y - item.LocalPosition.Y;
            // Puts the item at half the view's height. With the content's top at 0, an item at
            // -500 and a view 400 high, fromTop is 500 and the offset 300. An item at -100 gives
            // -100, which the direct jump below clamps to 0.
            Vector2 offset = new(0, fromTop - housesListView.Node.Size.Y / 2);
            if (isSnapping) housesListView.Glide(offset, SnapSeconds, Ease.OutCubic);
            else housesListView.Offset = Vector2.Clamp(offset, Vector2.Zero, housesListView.Range);
        }
    }

    /// <summary>One house of either selector.</summary>
    public sealed class QHouseRootPanel : QComponentBase
    {
        public Image avatar = null!;
        public Label title = null!;
        public Node selected = null!;
        public Node? normal;

        public QTableHouse.Entry houseEntry { get; private set; } = null!;

        public void Init(QTableHouse.Entry row, bool isOwn)
        {
            // Must be set before SetSelected, which builds the picture's name from it.
            houseEntry = row;
            if (isOwn) QLocalizeLabel.SetText(title, row.Title);
            else QLocalizeLabel.SetText(title, row.Title + "_FRIEND", HostName);
            SetSelected(false);
        }

        /// <summary>The chosen house stands on a plate and has lights in its windows.</summary>
        public void SetSelected(bool isSelected)
        {
            if (isSelected) SetHighlightedAvatar();
            else SetNormalAvatar();
            selected.SetActive(isSelected);
            normal?.SetActive(!isSelected);
        }

        void SetHighlightedAvatar() => avatar.SetPicture(houseEntry.Avatar + "_h");
        void SetNormalAvatar() => avatar.SetPicture(houseEntry.Avatar);
    }
}
