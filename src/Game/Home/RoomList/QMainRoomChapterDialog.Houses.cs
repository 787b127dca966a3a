namespace FernWick.Game;

public sealed partial class QMainRoomChapterDialog
{
    /// <summary>A picture for each house, to travel to its first room, and one for the house that is still to come.</summary>
    public sealed class QMainHousePanel : QComponentBase
    {
        readonly List<QHouseRootPanel> _houses = [];

        public QHouseRootPanel houseRoot = null!;
        public Node comingSoon = null!;

        protected override void OnCreated() => houseRoot.Node.SetActive(false);

        public void Build(QMainRoomChapterDialog dialog)
        {
            foreach (QTableHouse.Entry row in dialog.ownedHouses.sortedEntries)
            {
                var house = houseRoot.Node.Copy(Node).Get<QHouseRootPanel>()!;
                house.Node.SetActive(true);
                house.Init(row);
                house.Get<Button>()!.Clicked += () => dialog.ChooseHouse(row);
                _houses.Add(house);
            }
            comingSoon.MoveToFront();
        }

        public void SetSelectedHouse(QTableHouse.Entry? house)
        {
            foreach (QHouseRootPanel panel in _houses) panel.SetSelected(panel.Entry == house);
        }

        void OnComingSoon() => GameUtils.Prompt("TID_CODE_NEW_HOUSE_IS_COMING_SOON");
    }

    public sealed class QHouseRootPanel : QComponentBase
    {
        public Image avatar = null!;
        public Label title = null!;

        public QTableHouse.Entry Entry { get; private set; } = null!;

        public void Init(QTableHouse.Entry row)
        {
            Entry = row;
            QLocalizeLabel.SetText(title, row.Title);
            SetSelected(false);
        }

        /// <summary>The chosen house has lights in its windows.</summary>
        public void SetSelected(bool selected) => avatar.SetPicture(selected ? Entry.Avatar + "_h" : Entry.Avatar);
    }
}
