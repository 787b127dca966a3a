using GameEvents;

namespace FernWick.Game.Tests;

/// <summary>The panels at the furniture, as the pointer meets them.</summary>
public sealed class StylePanelTests
{
    [Fact]
    public void A_click_beside_the_panel_cancels_it_and_does_nothing_else()
    {
        using var game = new TestGame();
        game.Furnish("sofa", 1);
        game.Room.SelectFurniture(game.Place("sofa"));
        game.Wait(0.5).Press("furnitureGroup/3");
        Assert.Equal((true, false), (game.Shows("furnitureGroup/1/inUse"), game.Shows("furnitureGroup/3/inUse")));

        game.Click(new(1500, 60)).Wait(1); // the floor, which is for sale
        Assert.Null(game.Panel<QDecorationPanelBase>());
        Assert.Equal("Rooms/room_living_room/sofa/modern", game.Find("sofa/piece")!.Get<Image>()!.Picture!.Path);
        Assert.False(game.Shows("sofa/piece[1]"));
    }

    [Fact]
    public void The_old_style_stands_until_the_new_one_can_be_seen()
    {
        using var game = new TestGame();
        game.Furnish("sofa", 1);
        game.Room.SelectFurniture(game.Place("sofa"));
        game.Wait(1);
        var pictures = new PendingPictures(game.World);
        game.Press("furnitureGroup/2").Wait(0.5).Press("furnitureGroup/3").Wait(0.5);
        Assert.Equal(("modern", 1), Sofa());

        pictures.Finish();
        game.Wait(1);
        Assert.Equal(("classic", 1), Sofa());

        (string, float) Sofa()
        {
            Image piece = game.Find("sofa/piece")!.Get<Image>()!;
            return (piece.Picture!.Path.Split('/')[^1], piece.Node.Alpha);
        }
    }

    [Fact]
    public void A_style_that_is_not_for_sale_says_so_when_it_is_pressed()
    {
        using var game = new TestGame(new() { Tables = { ["furniture_group"] = rows => rows[0]!["show_price_type_2"] = 2 } });
        var tips = game.Hear((PromptShowTip tip) => tip.text);
        game.Press("sofa/icon_button").Press("buy").Press("furnitureGroup/2").Press("QDecorationSelectPanel/button").Wait(1);
        Assert.Equal([QLocalizationManager.Instance.Translate("TID_CODE_FURNITURE_LOCKED")], tips);
        Assert.True(game.Shows("QDecorationSelectPanel"));
        Assert.Equal(500, game.Record.GetCoins());
    }

    [Theory]
    [InlineData(1440)] // 4:3
    [InlineData(1920)]
    [InlineData(2520)] // 21:9
    public void The_panel_leaves_its_furniture_free(float width)
    {
        using var game = new TestGame();
        game.World.Root.SizeDelta = new(width, 1080);
        QOwnedHousesData home = game.Record.ownedHouses;
        foreach (int room in (int[])[2, 3, 101]) home.tryUnlockHouse(QGameTableTools.FindHouseForRoom(room)!.Id, room);
        foreach (QTableFurnitureGroup.Entry row in game.Tables.GetFurnitureGroup().entries) home.obtainFurnitureGroup(row);

        List<string> covered = [];
        foreach (int room in (int[])[1, 2, 3, 101])
        {
            home.setCurrentRoom(game.Tables.GetRoomByID(room));
            game.Send(GameToHome.Create(false, false, null, null)).Wait(1);

            // Floors, walls and fences run through the whole room.
            foreach (RoomArt.Group group in game.Room.Art.Groups.Where(group => game.Room.Art.BoundsOf(group.Id).Width < 1000))
            {
                game.Room.SelectFurniture(game.Place(group.Id));
                game.ChooseStyle(1);
                game.Wait(1.5);
                Rect piece = game.Place(group.Id).GetBoundRect(game.World.Root), window = game.World.Root.Rect;
                Node panel = game.Panel<QDecorationSelectPanel>()!.movable;
                Rect plate = Rect.Between(game.World.Root.FromWorld(panel.WorldRect.Min), game.World.Root.FromWorld(panel.WorldRect.Max));
                if (plate.Overlaps(piece) || !window.Contains(piece.Center)) covered.Add($"{group.Id} of room {room}");
                game.PressBack().Wait(0.3);
            }
        }
        Assert.Empty(covered);
    }

    [Fact]
    public void A_story_waits_until_the_new_furniture_has_been_seen()
    {
        using var game = new TestGame(new() { Stories = true, Record = PassOpening });
        game.Furnish("wall", 1);
        game.Record.ownedHouses.obtainFurnitureGroup(game.Tables.GetFurnitureGroupByID(10104)!);
        game.OpenPlace("curtains");
        game.ChooseStyle(2);
        var changes = game.Hear<QGH_ChangeFurniture>();
        var stories = game.Hear<SetAllMainDialogUiElementInvisible>();
        game.PressInPanel("button");
        game.Until(() => stories.Count > 0);
        Assert.InRange((stories[0] - changes.Single()).TotalSeconds, 1.4, 2);
    }

    static void PassOpening(QUserData record)
    {
        record.SetStoryPassed("new_player_1", 0);
        record.SetStoryPassed("new_player_2", 0);
    }
}
