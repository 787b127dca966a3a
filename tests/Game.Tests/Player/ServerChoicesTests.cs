using FernWick.Server;

namespace FernWick.Game.Tests;

/// <summary>What whoever runs a server has chosen for its players: letters, the page behind "Update", a group of tables.</summary>
public sealed class ServerChoicesTests : SharedServerTests
{
    const int MoonLamp = 145;

    protected override ServerSettings Settings => new()
    {
        Letters = LetterFile.Read("""
            { "id": "lamp", "title": "For you", "items": [{ "id": 145 }] }
            { "id": "piano", "title": "New", "message": "It's in tune.", "items": [{ "id": 99999 }], "update": true }
            """, fault => Assert.Fail(fault)),
        UpdatePage = "https://example.com/new",
        TableGroups = [1],
    };

    TestGame Start(string device, TestOptions? options = null) =>
        StartGame((options ?? new()) with { Device = device, Settings = new() { MainServers = [Host.Address] } }).UntilSynced();

    [Fact]
    public void Furniture_in_a_letter_is_celebrated_once_on_two_devices()
    {
        Bind("desk", "laptop");
        TestGame desk = Start("desk");
        desk.Press("fold").Press("mail").Press("systemPage/item1[0]/open").Until<QMainMonthlyRewardDialog>();
        desk.PressBack().UntilSynced();
        Assert.True(desk.Record.ownedHouses.ownedFurniture(MoonLamp));
        Assert.Equal("Update", desk.Press("systemPage/item1[0]/open").Text("QMainInboxDetailDialog/collect"));
        Assert.Equal("https://example.com/new", QGameConfig.ShopUpdateUrl);

        TestGame laptop = Start("laptop");
        if (laptop.Top is QMainDataChangeDialog) laptop.Press("chooseServer").Press("confirm").UntilSynced();
        Assert.True(laptop.Record.ownedHouses.ownedFurniture(MoonLamp));
        Assert.Equal("1", laptop.Press("fold").Text("mailCount"));
    }

    [Fact]
    public void A_player_of_another_group_pays_its_prices_from_the_first_start_on()
    {
        string folder = Directory.CreateTempSubdirectory("fernwick").FullName;
        try
        {
            string usual = Path.Combine(GameContent.Files.Root, "Tables", "0"), other = Path.Combine(folder, "Tables", "1");
            foreach (string entry in Directory.GetFileSystemEntries(GameContent.Files.Root))
                if (Path.GetFileName(entry) != "Tables") Directory.CreateSymbolicLink(Path.Combine(folder, Path.GetFileName(entry)), entry);
            Directory.CreateDirectory(other);
            Directory.CreateSymbolicLink(Path.Combine(folder, "Tables", "0"), usual);
            string prices = File.ReadAllText(Path.Combine(usual, "furniture_group_0.json"));
            File.WriteAllText(Path.Combine(other, "furniture_group_1.json"), prices.Replace("\"price_num\": 300,", "\"price_num\": 111,"));

            TestGame game = Start("desk", new() { Stories = true, Content = new ContentFiles(folder) }).Run("skip stories");
            long coins = game.Record.GetCoins();
            game.Press("sofa/icon_button").Wait(1).Press("buy").Wait(1);
            Assert.Equal(coins - 111, game.Record.GetCoins());
            Assert.Equal(111, game.Restart().Tables.GetFurnitureGroupByID(10101)!.PriceNum);
        }
        finally
        {
            Directory.Delete(folder, true);
        }
    }
}
