namespace FernWick.Support;

/// <summary>Words for the room on the screen and its furniture.</summary>
public static class Decorating
{
    extension(TestGame game)
    {
        public QRoomData RoomData => game.Record.ownedHouses.currentHouse!.currentRoom!;
        public QRoomView Room => game.Home.roomParentNode.GetBelow<QRoomView>()!;

        /// <summary>What the next start would find if the game were ended right now.</summary>
        public QOwnedHousesData SavedHome()
        {
            var home = new QOwnedHousesData(null);
            home.FromJson(game.Saved()["_ownedHouses"]!.AsObject());
            return home;
        }

        /// <summary>The place for a piece of furniture, by a name like "sofa".</summary>
        public QFurnitureGroupView Place(string name) => game.Room.GetGroupView(name)!;

        public void OpenPlace(string name)
        {
            game.Place(name).icon_button.Get<Button>()!.Click();
            game.Wait(0.5);
        }

        /// <summary>The panel that is open; null when none is.</summary>
        public T? Panel<T>() where T : QDecorationPanelBase => game.Home.uiDecorationParent.GetBelow<T>();

        /// <summary>Presses a button of the open panel, without any time passing.</summary>
        public void PressInPanel(string button) => game.Panel<QDecorationPanelBase>()!.Node.FindDeep(button)!.Get<Button>()!.Click();

        public void ChooseStyle(int show) => game.Panel<QDecorationSelectPanel>()!.selectFurniture(show);

        /// <summary>Buys the place if it isn't yet, and takes that style.</summary>
        public void Furnish(string place, int show)
        {
            game.OpenPlace(place);
            if (game.Panel<QDecorationBuyPanel>() is not null)
            {
                game.PressInPanel("buy");
                game.Wait(2.5);
            }
            game.ChooseStyle(show);
            game.PressInPanel("button");
            game.Wait(4);
        }
    }
}
