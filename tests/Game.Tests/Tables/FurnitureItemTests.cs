namespace FernWick.Game.Tests;

public sealed class FurnitureItemTests
{
    [Fact]
    public void An_item_is_furniture_in_any_letter_case()
    {
        int id = QGameTableTools.GetItemIdOfType(QUserData.ItemType.FURNITURE);
        using var game = new TestGame(new()
        {
            Tables = { ["item"] = rows => rows.First(row => (int)row!["id"]! == id)!["type"] = "Furniture" },
        });
        Assert.Equal((true, false), (QGameTableTools.IsItemFurnitureOrGroup(id, game.Record, out bool isOwned), isOwned));

        game.Send(GameEvents.UserAddItem.Create(id, 1, "test"));
        Assert.Equal((true, true), (QGameTableTools.IsItemFurnitureOrGroup(id, game.Record, out isOwned), isOwned));
        Assert.Equal(id, QGameTableTools.GetFurnitureEntryFromItemId(id)?.Id);
        Assert.False(QGameTableTools.IsItemFurnitureOrGroup(1, game.Record, out _));
    }
}
