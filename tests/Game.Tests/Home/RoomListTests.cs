using GameEvents;

namespace FernWick.Game.Tests;

public sealed class RoomListTests : IDisposable
{
    readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    static QMainRoomChapterDialog? List => QUIManager.Instance.GetTop() as QMainRoomChapterDialog;

    [Theory] // where a card's middle lies in the view, and its size
    [InlineData(0, 0.6f)]
    [InlineData(0.2f, 0.7f)]
    [InlineData(0.35f, 0.85f)]
    [InlineData(0.5f, 1)]
    [InlineData(0.8f, 0.7f)]
    [InlineData(1, 0.6f)]
    [InlineData(-0.4f, 0.6f)]
    [InlineData(1.7f, 0.6f)]
    public void Cards_grow_towards_the_middle(float place, float scale) =>
        Assert.Equal(scale, QMainRoomChapterDialog.QMainRoomListPanel.ScaleAt(place), 0.001f);

    [Fact]
    public void Leads_into_a_room_that_is_owned_and_into_no_other()
    {
        _game.Record.ownedHouses.addHouse(QTableManager.Instance.GetHouseByID(1)!, 2, false, false);
        Open();
        Assert.Equal("Living room: unlocked, Bedroom: unlocked, Kitchen: locked, Coming soon: comingSoon", Cards());

        Press(2); // comes to the middle
        Press(2);
        Assert.Equal(1, _game.RoomData.id);
        Assert.NotNull(List);

        Press(1);
        Press(1);
        _game.Wait(2);
        Assert.Equal(2, _game.RoomData.id);
        Assert.Equal(2, _game.Room.RoomData.id);
        Assert.Null(List);
        Assert.Equal(1, QUIManager.Instance.GetDialogDepth());
        Assert.Null(QUIManager.Instance.contentTrans.GetBelow<QMainRoomChapterDialog>());
    }

    [Fact]
    public void A_secret_room_is_listed_when_it_is_owned()
    {
        _game.Record.ownedHouses.tryUnlockHouse(2, 101);
        Open(101, isEnterFromEvent: true);
        Assert.Equal("Terrace: unlocked", Cards());
        List!.hideMainRoomNode.Get<Button>()!.Click();
        _game.Wait(0.1);
        Assert.Equal("Living room: unlocked, Bedroom: locked, Kitchen: locked, Terrace: unlocked, Coming soon: comingSoon", Cards());
    }

    [Fact]
    public void A_new_room_is_marked_until_it_is_entered()
    {
        _game.Record.ownedHouses.addHouse(QTableManager.Instance.GetHouseByID(1)!, 2, false, false);
        _game.Send(QGH_UnlockANewRoom.Create(2));
        Assert.True(_game.Home.uiHome!.FindDeep("redMark")!.ActiveSelf);
        _game.Home.uiHome!.Get<Button>()!.Click(); // opens the list at the new room
        _game.Wait(1);
        Assert.False(_game.Home.uiHome!.FindDeep("redMark")!.ActiveSelf);
        Assert.True(Rooms()[1].new_room_hint.ActiveSelf);
        Press(1);
        _game.Wait(2);
        Open();
        Assert.DoesNotContain(Rooms(), room => room.new_room_hint.ActiveSelf);
    }

    void Open(int room = 1, bool isEnterFromEvent = false)
    {
        _game.Send(QGH_EnterMainRoomChapterDialog.Create(room, isEnterFromEvent));
        _game.Wait(1);
    }

    void Press(int card)
    {
        Rooms()[card].Get<Button>()!.Click();
        _game.Wait(0.6);
    }

    static List<QMainRoomChapterDialog.QRoomPanel> Rooms()
    {
        List<QMainRoomChapterDialog.QRoomPanel> found = [];
        List!.Node.GetAllBelow(found);
        return found;
    }

    static string Cards() => string.Join(", ", Rooms().Select(room => $"{room.title.Text}: {room.state}"));
}
