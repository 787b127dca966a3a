using System.Text;
using GameEvents;

namespace FernWick.Game.Tests;

public sealed class RoomButtonTests
{
    [Theory]
    [InlineData(1440)] // 4:3
    [InlineData(1920)]
    [InlineData(2520)] // 21:9
    public void Nothing_covers_the_buttons_at_the_furniture(float width)
    {
        using var game = new TestGame();
        game.World.Root.SizeDelta = new(width, 1080);
        QOwnedHousesData home = game.Record.ownedHouses;
        foreach (int room in (int[])[2, 3, 101]) home.tryUnlockHouse(QGameTableTools.FindHouseForRoom(room)!.Id, room);
        foreach (QMenuButtonManager.MenuButtonId id in Enum.GetValues<QMenuButtonManager.MenuButtonId>())
            QMenuButtonManager.Instance.SetVisible(id, true);

        var covered = new StringBuilder();
        foreach (int room in (int[])[1, 2, 3, 101])
        {
            home.setCurrentRoom(QTableManager.Instance.GetRoomByID(room));
            game.Send(GameToHome.Create(false, false, null, null));
            game.Wait(1);
            List<Button> others = [];
            game.Home.Node.Find("screen")!.GetAllBelow(others);
            Assert.True(others.Count > 8);
            List<RoomButton> buttons = [];
            game.Room.Node.GetAllBelow(buttons, inactiveToo: true);
            foreach (RoomButton button in buttons)
            {
                foreach (RoomButton other in buttons)
                    if (other != button && Overlap(button.Node.WorldRect, other.Node.WorldRect))
                        covered.AppendLine($"{button.Node.Parent!.Name} of room {room} lies on {other.Node.Parent!.Name}");
                Rect rect = button.Node.WorldRect;
                if (rect.X < 0 || rect.Y < 0 || rect.Max.X > width || rect.Max.Y > 1080)
                    covered.AppendLine($"{button.Node.Parent!.Name} of room {room} leaves the window");
                foreach (Button other in others)
                    if (Overlap(rect, other.Node.WorldRect))
                        covered.AppendLine($"{button.Node.Parent!.Name} of room {room} lies below {other.Node.Path}");
            }
        }
        Assert.True(covered.Length == 0, covered.ToString());
    }

    [Fact]
    public void Furniture_takes_clicks_only_where_its_picture_is_solid()
    {
        using var game = new TestGame();
        Image sofa = game.Place("sofa").Node.GetBelow<QFurnitureTag>()!.Get<Image>()!;
        Rect rect = sofa.Node.Rect;
        Assert.True(sofa.Hits(rect.Center));
        Assert.False(sofa.Hits(rect.Max - Vector2.One));
    }

    [Fact]
    public void Under_the_mouse_only_furniture_that_can_be_chosen_looks_so()
    {
        using var game = new TestGame();
        var look = new PointerLook(game.World);
        Assert.Equal(PointerShape.Hand, ShapeOver("sofa"));
        Assert.Equal(PointerShape.Arrow, ShapeOver("floor")); // still locked

        PointerShape ShapeOver(string place)
        {
            Image picture = game.Place(place).Node.GetBelow<QFurnitureTag>()!.Get<Image>()!;
            game.World.Get<InputState>().Move(picture.Node.WorldRect.Center);
            look.Update(isInside: true);
            return look.Shape;
        }
    }

    /// <summary>By more than a unit.</summary>
    static bool Overlap(Rect a, Rect b) => a.X + 1 < b.Max.X && b.X + 1 < a.Max.X && a.Y + 1 < b.Max.Y && b.Y + 1 < a.Max.Y;
}
