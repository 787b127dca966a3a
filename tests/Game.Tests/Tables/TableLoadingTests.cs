namespace FernWick.Game.Tests;

public class TableLoadingTests
{
    readonly List<string> _errors = [];

    static QTableItem Items(string rows)
    {
        var table = new QTableItem();
        table.LoadTable(rows);
        return table;
    }

    [Theory] // numbers are numbers, texts are texts; everything else counts as missing
    [InlineData("12", 12, "")]
    [InlineData("12.0", 0, "")]
    [InlineData("\"12\"", 0, "12")]
    [InlineData("4294967297", 1, "")]
    [InlineData("true", 0, "")]
    [InlineData("null", 0, "")]
    public void Reads_a_whole_number(string json, int value, string text)
    {
        var row = Items($$"""[{"id": {{json}}}]""").entries[0];
        Assert.Equal(value, row.Id);
        Assert.Equal(text, row.GetValue("id"));
    }

    [Fact]
    public void Escapes_are_decoded_in_a_text_but_not_in_a_numbered_text()
    {
        var prices = new QTableM3TimesPrice();
        prices.LoadTable("""[{"id": 1, "name": "a\nb", "extra_booster_1": "a\nb"}]""");
        var row = prices.entries[0];
        Assert.Equal("a\nb", row.Name);
        Assert.Equal("a\\nb", row.GetExtraBoosterByIndex(0));
        Assert.Null(row.GetExtraBoosterByIndex(1));
        Assert.Equal("", row.GetExtraBoosterByIndex(-1));
        Assert.Equal(-1, row.GetExtraBoosterNumByIndex(2));
    }

    [Fact]
    public void Keys_count_in_exact_letters_and_in_any_order()
    {
        var row = Items("""[{"title": "T", "icon": "i", "Type": "coin", "id": 3, "size": 1}]""").entries[0];
        Assert.Equal((3, "", "i", "T"), (row.Id, row.Type, row.Icon, row.Title));
        Assert.Equal("", row.GetValue("size"));
    }

    [Fact]
    public void Of_two_rows_with_one_key_the_later_is_found_and_both_stay()
    {
        var items = Items("""[{"id": 7, "name": "a"}, {"id": 7, "name": "b"}]""");
        Assert.Equal(["a", "b"], items.entries.Select(row => row.Name));
        Assert.Equal("b", items.GetEntryByID(7)!.Name);
        Assert.Null(items.GetEntryByID(8));
    }

    [Theory]
    [InlineData("{}", "OBJECT")]
    [InlineData("", "NULL")]
    [InlineData("false", "BOOL")]
    public void Refuses_what_is_no_list(string content, string kind)
    {
        var items = Items("""[{"id": 1}]""");
        var e = Assert.Throws<QTableException>(() => items.LoadTable(content));
        Assert.Equal("Invalid Input data error, not valid json array! type is " + kind, e.Message);
        Assert.Empty(items.entries);
    }

    [Fact]
    public void A_name_that_is_no_member_is_reported_and_reads_as_the_first()
    {
        var pieces = new QTableM3Element { LogError = _errors.Add };
        pieces.LoadTable("""
            [{"id": "Normal_a", "group": "normal", "layer": "OBJECT"}, {"id": "normal_x", "group": "normal", "layer": "OBJECT"}]
            """);
        Assert.Equal(QMatch3.QElementGroup.NORMAL, pieces.GetEntryByID(QMatch3.QElementName.NORMAL_A)!.Group);
        Assert.NotNull(pieces.GetEntryByID(QMatch3.QElementName.NULL));
        Assert.Equal(["m3_element, row normal_x, id: 'normal_x' is no QElementName"], _errors);
    }

    [Theory]
    [InlineData(299, 299, 299, null)]
    [InlineData(302, 305, 1002, 302)]
    public void Late_levels_are_played_again_further_on(int rows, int count, int lastId, int? copyOf)
    {
        var levels = new QTableM3Level();
        levels.LoadTable($"[{string.Join(',', Enumerable.Range(1, rows).Select(id => $$"""{"id": {{id}}, "level_file": "{{id}}"}"""))}]");
        Assert.Equal(count, levels.entries.Count);
        Assert.Equal(lastId, levels.entries[^1].Id);
        Assert.Equal($"{copyOf ?? lastId}", levels.GetEntryByID(lastId)!.LevelFile);
        Assert.Null(levels.GetEntryByID(303));
    }

    [Fact]
    public void Broken_and_missing_files_are_named_and_leave_the_old_rows()
    {
        var files = new Dictionary<string, string>
        {
            ["Tables/0/item_0"] = """[{"id": 1, "name": "common"}]""",
            ["Tables/0/house_0"] = """[{"id": 1}]""",
            ["Tables/3/item_3"] = """[{"id": 1, "name": "third"}]""",
            ["Tables/3/house_3"] = "[{",
        };
        var tables = new QTableManager { ReadText = path => files.GetValueOrDefault(path), LogError = _errors.Add };
        bool isDone = false;
        float progress = 0;
        tables.AddLoadTableTasks("Tables", 3, value => progress = value, () => isDone = true);

        Assert.True(isDone);
        Assert.Equal(2f / tables.Tables.Count, progress);
        Assert.Equal("third", tables.GetItemByID(1)!.Name);
        Assert.NotNull(tables.GetHouseByID(1));
        Assert.Contains(_errors, line => line.StartsWith("Tables/3/house_3: "));
        Assert.Contains("Table not found: room", _errors);
        Assert.DoesNotContain("Table not found: house", _errors);

        var items = tables.GetItem();
        files["Tables/0/house_0"] = "{}";
        files.Remove("Tables/3/house_3");
        tables.ReloadTables("Tables", 0);
        Assert.Same(items, tables.GetItem());
        Assert.Equal("common", tables.GetItemByID(1)!.Name);
        Assert.NotNull(tables.GetHouseByID(1));

        var row = tables.GetItemByID(1);
        tables.ReloadTables("Tables", 0);
        Assert.Same(row, tables.GetItemByID(1)); // the file hasn't changed
    }

    [Fact]
    public void Every_key_of_the_shipped_files_is_a_column()
    {
        foreach (var table in QTableManager.Instance.Tables)
        {
            string file = GameContent.ReadText($"Tables/0/{table.File}_0")!;
            using var rows = System.Text.Json.JsonDocument.Parse(file);
            if (rows.RootElement.GetArrayLength() > 0)
                Assert.Equal(rows.RootElement[0].EnumerateObject().Select(cell => cell.Name), table.Columns.Keys);
        }
    }
}
