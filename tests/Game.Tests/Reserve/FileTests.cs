namespace FernWick.Game.Tests;

public sealed class FileTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("fernwick").FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    [Fact]
    public void A_text_keeps_its_encoding_to_itself()
    {
        string file = Path.Combine(_folder, "new/folder/text.txt");
        QFileUtil.WriteString(file, "é", ENCODE_TYPE.UTF8BOM);
        Assert.Equal([0xEF, 0xBB, 0xBF, 0xC3, 0xA9], File.ReadAllBytes(file));
        Assert.Equal("é", QFileUtil.ReadString(file));
        Assert.Null(QFileUtil.ReadString(file + "x"));
    }

    [Fact]
    public void A_failed_write_leaves_the_old_file_until_it_is_deleted()
    {
        QFileUtil.SaveFile(_folder, "a", [1]);
        Directory.CreateDirectory(Path.Combine(_folder, "a.new")); // stands in the way of the new content
        Assert.ThrowsAny<Exception>(() => QFileUtil.SaveFile(_folder, "a", [2]));
        Assert.Equal([1], QFileUtil.LoadFile(_folder, "a"));

        QFileUtil.DelFile(_folder, "a");
        QFileUtil.DelFile(_folder + "/missing", "a");
        Assert.Null(QFileUtil.LoadFile(_folder, "a"));
    }

    [Theory]
    [InlineData("../a")]
    [InlineData("..\\a")]
    [InlineData("/a")]
    public void No_name_leads_out_of_its_folder(string name) =>
        Assert.Throws<ArgumentException>(() => QFileUtil.SaveFile(_folder, name, [1]));

    [Fact]
    public void Searches_leave_out_folders_and_endings()
    {
        foreach (string name in (string[])["a.json", "a.meta", "in/b.json", "in/b.meta", "skip/c.json"])
            QFileUtil.SaveFile(_folder, name, []);
        var found = QFileUtil.SearchFiles(_folder, ["skip"], "*", [".meta"]);
        Assert.Equal(["a.json", "b.json"], found!.Select(file => file.Name));
        Assert.Null(QFileUtil.SearchFiles(Path.Combine(_folder, "skip"), ["skip"], "*"));

        QFileUtil.DirectoryCopy(_folder + "/in", _folder + "/copy", [".meta"]);
        Assert.Equal(["b.json"], QFileUtil.SearchSimilarityFiles(_folder + "/copy", "b"));
        Assert.Throws<ArgumentException>(() => QFileUtil.DirectoryCopy(_folder, _folder + "/in/copy", null));
    }
}
