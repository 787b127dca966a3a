using static FernWick.Game.QUserData;

namespace FernWick.Game.Tests;

/// <summary>Questions across the tables as they ship.</summary>
public class TableToolsTests
{
    sealed class Host : BareRecordHost
    {
        public int Time = 1000;
        public override int Now => Time;
    }

    [Fact]
    public void Each_kind_has_the_item_that_stands_for_it()
    {
        foreach (var type in Enum.GetValues<ItemType>())
            if (QGameTableTools.GetItemIdOfType(type) is not 0 and var id)
                Assert.Equal(type.ToString().ToLowerInvariant(), QTableManager.Instance.GetItemByID(id)!.Type);
    }

    [Theory]
    [InlineData(ItemType.FURNITURE, "102", 102)]
    [InlineData(ItemType.FURNITURE_GROUP, "10102", 10102)]
    [InlineData(ItemType.FURNITURE, "10102", 0)]
    public void Finds_the_item_of_a_thing(ItemType type, string param, int id) => Assert.Equal(id, QGameTableTools.GetItemId(type, param));

    [Fact]
    public void A_month_without_presents_has_those_of_the_first() =>
        Assert.Same(QTableManager.Instance.GetMonthlySignIn().entries[0], QGameTableTools.GetMonthlySignInCfg(1999, 1));

    [Fact]
    public void A_name_is_judged_word_by_word()
    {
        var (loose, strict) = (Word(0), Word(1));
        Assert.True(QGameTableTools.IsNickNameBadWord($"my  {loose.ToUpperInvariant()}y"));
        Assert.True(QGameTableTools.IsNickNameBadWord($"my {strict.ToUpperInvariant()}"));
        Assert.False(QGameTableTools.IsNickNameBadWord($"my {strict}y"));
        Assert.False(QGameTableTools.IsNickNameBadWord("  "));

        // Look-alikes count as the same letter, and each language's words hold for everybody.
        string[] names = ["Amina", "Vlado", "Marica", "Lui", "Asu", "Babi", "Ishita", "Siriporn", "Cazzola"];
        Assert.DoesNotContain(names, QGameTableTools.IsNickNameBadWord);
        Assert.All(["Maricón", "Viadinho", "Sikerim"], name => Assert.True(QGameTableTools.IsNickNameBadWord(name), name));

        static string Word(int strict) => QTableManager.Instance.GetBadWords().entries.First(word => word.Strict == strict).Value;
    }

    [Fact]
    public void An_offer_ends_with_its_time_or_its_purchase()
    {
        var host = new Host();
        var user = new QUserData(host);
        var pack = QGameTableTools.GetBeginnerPackEntries()[0];
        user.iapData.InitProduct(pack.Id, host.Time);
        Assert.True(QGameTableTools.IsProductActive(pack, user));

        host.Time += pack.LimitdTime;
        Assert.Equal(0, QGameTableTools.GetPackLeftTime(pack, user));
        Assert.False(QGameTableTools.IsProductActive(pack, user));

        host.Time = 1000;
        user.iapData.BuyProduct(pack.Id);
        Assert.False(QGameTableTools.HasActiveBeginnerPack(user));

        var limited = QTableManager.Instance.GetIapStoreByID(10001)!;
        user.iapData.InitProduct(limited.Id, host.Time);
        Assert.False(QGameTableTools.IsProductActive(limited, user));
        user.iapData.TriggerProduct(limited.Id, host.Time);
        Assert.True(QGameTableTools.IsProductActive(limited, user));
    }

    [Fact]
    public void A_story_waits_until_its_furniture_stands()
    {
        var user = new QUserData();
        user.ownedHouses.addFirstHouse();
        var story = QTableManager.Instance.GetStory().entries.First(row => row.Trigger == (int)QStoryTriggerType.FurnitureSet);
        Assert.Null(QGameTableTools.GetUntriggeredStoryForFurGroupUnlocked(user));

        int group = int.Parse(story.TriggerPara);
        user.ownedHouses.obtainFurnitureGroup(QTableManager.Instance.GetFurnitureGroupByID(group)!);
        Assert.Null(QGameTableTools.GetUntriggeredStoryForFurGroupUnlocked(user));
        user.ownedHouses.getUnlockedRoom(QGameTableTools.FindRoomForFurnitureGroup(group))!.getFurnitureGroup(group)!.decorateWith(1);
        Assert.Same(story, QGameTableTools.GetUntriggeredStoryForFurGroupUnlocked(user));
        user.SetStoryPassed(story.Id, 0);
        Assert.NotSame(story, QGameTableTools.GetUntriggeredStoryForFurGroupUnlocked(user));
    }

    [Fact]
    public void A_story_that_waits_for_another_holds_up_no_later_one()
    {
        var user = new QUserData();
        user.ownedHouses.tryUnlockHouse(2, 101);
        foreach (int group in (int[])[20101, 20102, 20104])
        {
            user.ownedHouses.obtainFurnitureGroup(QTableManager.Instance.GetFurnitureGroupByID(group)!);
            user.ownedHouses.getUnlockedRoom(QTableManager.Instance.GetRoomByID(101))!.getFurnitureGroup(group)!.decorateWith(1);
        }
        Assert.Null(QGameTableTools.GetUntriggeredStoryForFurGroupUnlocked(user)); // nobody who speaks there is known yet
        user.SetStoryPassed("singing_oven", 0);
        Assert.Equal("four_minutes", QGameTableTools.GetUntriggeredStoryForFurGroupUnlocked(user)?.Id);
        user.SetStoryPassed("bed_inspector", 0);
        Assert.Equal("eighty_sandwiches", QGameTableTools.GetUntriggeredStoryForFurGroupUnlocked(user)?.Id);
    }

    [Fact]
    public void A_story_without_parameter_hides_those_behind_it()
    {
        var first = QTableManager.Instance.GetStory().entries.First(row => row.TriggerPara.Length == 0 && row.Trigger > 0);
        Assert.Same(first, QGameTableTools.GetStoryByTriggerTypeAndPara(first.Trigger, "12"));
    }
}
