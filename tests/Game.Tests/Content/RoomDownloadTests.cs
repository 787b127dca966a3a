using GameEvents;
using static FernWick.Game.Tests.UpdateRig;

namespace FernWick.Game.Tests;

/// <summary>The room list and the room, while the server has bundles of them that the game hasn't.</summary>
public sealed class RoomDownloadTests
{
    const string Sofa = "Rooms/room_living_room/sofa";

    static TestOptions WithBedroom => new() { Record = record => record.ownedHouses.tryUnlockHouse(1, 2) };

    static string Card(TestGame game) => $"{game.Find<QMainRoomChapterDialog>()!.roomListRoot.currentRoom!.resourceState}";

    [Fact]
    public void A_room_opens_when_its_bundle_and_that_of_its_house_have_come()
    {
        using var rig = new UpdateRig(WithBedroom);
        TestGame game = rig.Game;
        rig.Server.Add("kitchen", "Rooms/room_kitchen", "RoomDialog").Add("bedroom", "Rooms/room_bedroom", "RoomDialog")
            .Add("house_1", "House", "hall");
        Assert.True(rig.Announce().Check());
        game.Send(QGH_EnterMainRoomChapterDialog.Create(2, false)).Wait(1);
        Assert.Equal("undownloaded", Card(game));

        game.Press("undownloaded_button");
        Assert.Equal(["house_1", "bedroom"], Bundles.ResourceUpdater!.UpdateWaitingInfo.Take(2).Select(info => info.AssetBundleName.Name));
        game.PressBack().Send(QGH_EnterMainRoomChapterDialog.Create(2, false)).Wait(1);
        Assert.Equal("downloading", Card(game)); // a new card knows that it was asked for

        Fetch(game, "bedroom");
        Assert.Equal("downloading", Card(game));
        Fetch(game, "house_1");
        Assert.Equal("downloaded", Card(game));
        game.Press("unlocked_button").Until(() => game.Top is QMainDialog && game.Room.RoomData.id == 2);

        // Leaving a room closes its bundle.
        bool isOpen = false;
        game.Send(ResourcePreloadRoomBundle.Create(2, () => isOpen = true)).Until(() => isOpen);
        Assert.True(QResourceLogic.CheckRoomBundlePreloadDone(2));
        game.Send(ClearRoomCache.Create(1));
        Assert.Equal(QResourceStatus.BundleUnuse, Bundles.CheckAssetState(new QAssetBundleName("bedroom")));
    }

    [Fact]
    public void A_game_that_was_left_in_a_room_which_is_now_awaited_begins_in_the_first()
    {
        using var rig = new UpdateRig(WithBedroom);
        Assert.True(rig.Game.Record.ownedHouses.setCurrentRoom(rig.Game.Tables.GetRoomByID(2)));
        rig.Server.Add("bedroom", "Rooms/room_bedroom", "RoomDialog");
        Assert.True(rig.Announce().Check());
        Assert.Equal(1, rig.Game.Restart().Room.RoomData.id);
    }

    [Fact]
    public void Furniture_is_bought_and_shown_only_when_it_has_come()
    {
        using var rig = new UpdateRig();
        TestGame game = rig.Game;
        game.Furnish("sofa", 1);
        rig.Server.Add("sofa", Sofa, "modern", "playful_icon").Add("wall", "Rooms/room_living_room/wall", "classic");
        Assert.True(rig.Announce().Check());
        game.Restart();
        Assert.True(rig.Announce().Check());
        List<string> tips = game.Hear((PromptShowTip tip) => tip.text);
        Assert.Equal($"{Sofa}/before", game.Find("sofa/piece")!.Get<Image>()!.Picture!.Path);
        Assert.True(game.Shows("wall/FurGroup_Waiting_Icon"));

        game.Press("sofa/Fur_Missing_Icon").Press("wall/icon_button");
        Assert.Equal((2, null), (tips.Count, game.Panel<QDecorationPanelBase>()));
        Assert.Equal(["wall", "sofa"], Bundles.ResourceUpdater!.UpdateWaitingInfo.Take(2).Select(info => info.AssetBundleName.Name));

        Fetch(game, "sofa");
        Fetch(game, "wall");
        game.Wait(2);
        Assert.Equal($"{Sofa}/modern", game.Find("sofa/piece")!.Get<Image>()!.Picture!.Path);
        Assert.False(game.Shows("Fur_Missing_Icon") || game.Shows("FurGroup_Waiting_Icon"));
        game.Press("wall/icon_button");
        Assert.NotNull(game.Panel<QDecorationPanelBase>());
    }

    [Fact]
    public void A_style_whose_picture_is_awaited_cannot_be_tried()
    {
        using var rig = new UpdateRig();
        rig.Server.Add("icons", Sofa, "playful_icon");
        Assert.True(rig.Announce().Check());
        rig.Game.Press("sofa/icon_button").Press("buy").Press("furnitureGroup/3").Press("furnitureGroup/2");
        Assert.True(rig.Game.Shows("furnitureGroup/2/download") && rig.Game.Shows("furnitureGroup/3/preview"));
    }

    static void Fetch(TestGame game, string bundle)
    {
        Assert.Equal(1, Bundles.StartUpdateAssetBundle(new(bundle)));
        game.Until(() => !Bundles.CheckAssetState(new QAssetBundleName(bundle)).IsAwaited());
    }
}
