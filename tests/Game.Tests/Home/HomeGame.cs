using GameEvents;

namespace FernWick.Game.Tests;

/// <summary>A game without a window that has opened the home of its player, who is pressing its buttons.</summary>
sealed class HomeGame
{
    readonly RecordGame _game;

    public HomeGame(string folder)
    {
        _game = new RecordGame(folder, "me");
        QUIManager.LoadTemplateToFront("Dialogs/Common_Prompt_Layer");
        Logic = new Node("Home").Add<QGameHomeLogic>();
        new Node("Rooms").Add<QRoomChapterLogic>();
        _game.Send(LoadLocalUserData.Create());
        Pass(1);
    }

    public QGameHomeLogic Logic { get; }
    public QUserData Record => _game.Record;
    public QRoomData RoomData => Record.ownedHouses.currentHouse!.currentRoom!;
    public QMainDialog Screen => (QMainDialog)QUIManager.Instance.FindDialogByName("Main_Dialog")!;
    public QRoomView Room => Screen.roomParentNode.GetBelow<QRoomView>()!;
    public World World => _game.World;

    /// <summary>What the next start would find if the game were ended right now.</summary>
    public QOwnedHousesData SavedHome()
    {
        var home = new QOwnedHousesData(null);
        home.FromJson(_game.Saved()["_ownedHouses"]!.AsObject());
        return home;
    }

    public long Saved(string money) => long.Parse((string)_game.Saved()[money]!);

    public void Send(QGameEvent sent) => _game.Send(sent);
    public void Pass(double seconds) => _game.Pass(seconds);
    public void Quit() => _game.Quit();
    public void Login() => _game.Login();
    public void Wait(Func<bool> condition) => _game.Wait(condition);

    // ---- what the player does

    public QFurnitureGroupView Place(string name) => Room.GetGroupView(name)!;

    public void Open(string place)
    {
        Place(place).icon_button.Button.Click();
        Pass(0.5);
    }

    /// <summary>The panel that is open; null when none is.</summary>
    public T? Panel<T>() where T : QDecorationPanelBase => Screen.uiDecorationParent.GetBelow<T>();

    public void Press(string button) =>
        Screen.uiDecorationParent.GetBelow<QDecorationPanelBase>()!.Node.FindDeep(button)!.Get<Button>()!.Click();

    public void Choose(int show) => Panel<QDecorationSelectPanel>()!.selectFurniture(show);

    /// <summary>Buys the place if it isn't yet, and takes that style.</summary>
    public void Furnish(string place, int show)
    {
        Open(place);
        if (Panel<QDecorationBuyPanel>() is not null)
        {
            Press("buy");
            Pass(2.5);
        }
        Choose(show);
        Press("button");
        Pass(4);
    }
}
