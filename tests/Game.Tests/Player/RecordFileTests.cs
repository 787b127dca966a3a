namespace FernWick.Game.Tests;

public sealed class RecordFileTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("fernwick-record").FullName;
    readonly List<string> _errors = [];
    readonly RecordFile _file;

    public RecordFileTests() => _file = new RecordFile(Path.Combine(_folder, "userDatame"), _errors.Add);

    public void Dispose() => Directory.Delete(_folder, true);

    /// <summary>Only texts that begin with "good" can be used.</summary>
    string? Read()
    {
        string? taken = null;
        return _file.Read(text => taken = text.StartsWith("good") ? text : throw new FormatException("no")) ? taken : null;
    }

    [Theory] // what a stop, or somebody else, leaves in the file, in the one before it and in the unfinished one
    [InlineData("good 2", "good 1", "goo", "good 2")]
    [InlineData("good 2", null, "good 3", "good 2")]
    [InlineData("", "good 1", null, "good 1")]
    [InlineData("{\"_coi", "good 1", null, "good 1")]
    [InlineData(null, "good 1", "good 2", "good 1")]
    [InlineData("bad", "bad", null, null)]
    [InlineData(null, null, null, null)]
    public void The_newest_complete_text_is_read(string? file, string? before, string? unfinished, string? expected)
    {
        Put("", file);
        Put(".bak", before);
        Put(".new", unfinished);
        Assert.Equal(expected, Read());
        Assert.Equal(expected, Read()); // and again at the next start
        if (file != null && file != expected) Assert.True(File.Exists(_file.FilePath + ".bad"));

        // The player goes on, and the good text is not pushed out by the first write.
        Assert.True(_file.Write("good 9"));
        Assert.Equal("good 9", Read());
        if (expected != null) Assert.Equal(expected, File.ReadAllText(_file.FilePath + ".bak"));
    }

    void Put(string ending, string? text)
    {
        if (text != null) File.WriteAllText(_file.FilePath + ending, text);
    }

    [Fact]
    public void A_failed_write_leaves_the_old_text_and_says_so()
    {
        Assert.True(_file.Write("good 1"));
        Directory.CreateDirectory(_file.FilePath + ".new"); // nothing can be written there
        Assert.False(_file.Write("good 2"));
        Assert.Single(_errors);
        Assert.Equal("good 1", Read());
    }

    [Fact]
    public void Ids_that_could_lead_elsewhere_are_hashed()
    {
        Assert.Equal("userDataabcd-E_9", RecordFile.NameFor("userData", "abcd-E_9"));
        Assert.Matches("^userData[0-9a-f]{64}$", RecordFile.NameFor("userData", "../x"));
    }
}
