using FernWick.Engine;
using GameEvents;

namespace FernWick.Game.Tests;

public sealed class HomeLogicTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("logic").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Theory] // the room that the neighbour is said to have furnished last, and the one that is shown
    [InlineData(2, 2)]
    [InlineData(3, 3)]
    public void A_neighbours_home_can_be_looked_at_but_not_changed(int told, int shown)
    {
        var game = new HomeGame(_folder);
        game.Login();
        string before = game.Record.ownedHouses.ToJson().ToJsonString();
        game.Send(EnterFriendRoom.Create(new QSocial.FriendInfo { id = "neighbour-hazel", newestRoomId = told }));
        game.Wait(() => !QGameHomeLogic.IsInOwnHome);
        game.Pass(1);
        Assert.Equal(shown, game.Room.RoomData.id);
        List<RoomButton> buttons = [];
        game.Room.Node.GetAllBelow(buttons);
        Assert.Empty(buttons);
        Assert.True(game.Screen.uiMatch3!.Get<QMainDialogUiElement>()!.moved);

        game.Screen.uiGoHome!.Get<Button>()!.Click();
        game.Pass(1);
        Assert.True(QGameHomeLogic.IsInOwnHome);
        Assert.Equal(1, game.Room.RoomData.id);
        Assert.Equal(before, game.Record.ownedHouses.ToJson().ToJsonString());
        game.Quit();
    }

    [Fact]
    public void Somebody_who_isnt_there_leaves_the_player_at_home()
    {
        var game = new HomeGame(_folder);
        game.Login();
        game.Send(EnterFriendRoom.Create(new QSocial.FriendInfo { id = "nobody" }));
        game.Wait(() => QUIManager.Instance.Node.GetBelow<QMainWaitingDialog>() is null);
        game.Pass(1);
        Assert.True(QGameHomeLogic.IsInOwnHome);
        game.Quit();
    }

    [Theory] // what is stored about a new room, and the room that the list marks
    [InlineData("""{"roomId":2,"state":"enteredRoomList"}""", 2)]
    [InlineData("""{"roomId":2,"state":"none"}""", -1)]
    [InlineData("""{"roomId":2,"state":"EnteredRoomList"}""", -1)]
    [InlineData("""{"roomId":2,"state":"7"}""", -1)]
    [InlineData("""{"roomId":2}""", -1)]
    [InlineData("""{"roomId":"two","state":"justUnlocked"}""", -1)]
    [InlineData("[2]", -1)]
    [InlineData("{", -1)]
    public void A_hint_that_makes_no_sense_counts_as_none(string stored, int room)
    {
        var world = new World(new SetClock());
        world.Provide(new Preferences(Path.Combine(_folder, "preferences.json")));
        world.Get<Preferences>().Set("qlgh.ls.new.room.id", stored);
        var hint = new QGameHomeLogic.NewRoomHint();
        hint.load();
        Assert.Equal(room, hint.getNewRoomIdInRoomListDialog());
        Assert.Equal(room > 0, hint.shouldShowHintInRoomListDialog());
    }
}
