/*
 * Checks what the game keeps on disk: preferences, files written as a whole, and the folder that
 * holds them. Tests of preferences write through one object or straight to the file, then open a
 * new Preferences on the same path, as a new start of the program would. The others put something
 * in the way, such as a directory, a second claim or a read-only mark, and check that the failure
 * is told or overcome.
 */
namespace FernWick.Engine.Tests;

public sealed class StorageTests
{
    readonly DataFolder _folder = new();

    string PreferencesFile => _folder.PathOf("preferences.json");

    [Fact]
    public void Preferences_outlive_the_program()
    {
        var first = new Preferences(PreferencesFile);
        first.Set("level", 7);
        first.Set("volume", 0.1f);
        first.Set("name", "Zoë \"Z\" 🌿");
        first.Set("gone", 1);
        first.Delete("gone");

        // Nothing is saved or closed before this, so each Set and Delete must have reached the
        // file by itself.
        var second = new Preferences(PreferencesFile);
        Assert.Equal((7, 0.1f, "Zoë \"Z\" 🌿", false),
            (second.GetInt("level"), second.GetFloat("volume"), second.GetText("name"), second.Has("gone")));
    }

    [Fact]
    public void Numbers_read_the_same_before_and_after_a_new_start()
    {
        var first = new Preferences(PreferencesFile);
        first.Set("whole", 3);
        first.Set("fraction", 2f);
        // The first object answers from what was just set, the second from the file. Both must
        // give 3 as 3f and 2f as 2.
        foreach (Preferences preferences in (Preferences[])[first, new(PreferencesFile)])
            Assert.Equal((3f, 2), (preferences.GetFloat("whole"), preferences.GetInt("fraction")));
    }

    [Theory] // what is stored, and what comes when a whole number with the default -1 is asked for
    [InlineData("""{"a":5}""", 5)]
    [InlineData("""{"a":"5"}""", -1)]
    [InlineData("""{"a":5.5}""", -1)]
    [InlineData("""{"a":null}""", -1)]
    [InlineData("""{"a":3e9}""", -1)]
    [InlineData("""{"b":5}""", -1)]
    public void Another_kind_of_value_counts_as_missing(string stored, int expected)
    {
        WholeFile.WriteText(PreferencesFile, stored);
        // 3e9 is a whole number but lies above the largest int, 2147483647, so it gets the default
        // just like text, null and 5.5.
        Assert.Equal(expected, new Preferences(PreferencesFile).GetInt("a", -1));
    }

    [Theory]
    [InlineData("")]
    [InlineData("{\"level\": 7")]      // cut off
    [InlineData("[1, 2]")]
    [InlineData("""{"level":1,"level":2}""")]
    [InlineData("""{"level":1,"udid":"\ud800"}""")]
    public void Damaged_preferences_are_set_aside(string stored)
    {
        WholeFile.WriteText(PreferencesFile, stored);
        var preferences = new Preferences(PreferencesFile);
        Assert.False(preferences.Has("level"));
        // Writing has to work again after the damage, and the unreadable text must survive it
        // unchanged in the .damaged file.
        preferences.Set("level", 8);
        Assert.Equal(8, new Preferences(PreferencesFile).GetInt("level"));
        Assert.Equal(stored, WholeFile.ReadText(PreferencesFile + ".damaged"));
    }

    [Fact]
    public void A_failed_write_leaves_the_old_file_and_says_so()
    {
        string path = _folder.PathOf("rooms/one.txt");
        Assert.True(WholeFile.WriteText(path, "old"));
        Directory.CreateDirectory(path + ".new");       // stands in the way of the new file
        Assert.False(WholeFile.WriteText(path, "new"));
        Assert.Equal("old", WholeFile.ReadText(path));
    }

    [Fact]
    public void Only_one_game_at_a_time_has_the_folder()
    {
        // Making a second object for a claimed folder is allowed; only its Claim throws. The
        // trailing slash doesn't make it another folder.
        using (_folder.Claim()) Assert.Throws<DataFolderException>(new DataFolder(_folder.Root + "/").Claim);
        File.WriteAllText(_folder.PathOf("file"), "");
        Assert.Throws<DataFolderException>(() => new DataFolder(_folder.PathOf("file")));
    }

    [Fact]
    public void Files_that_a_backup_restored_as_read_only_can_be_written_again()
    {
        string[] files = [_folder.PathOf("lock"), _folder.PathOf("record")];
        foreach (string file in files) File.WriteAllText(file, "");
        foreach (string file in files) File.SetAttributes(file, FileAttributes.ReadOnly);
        // Claim has to lift the mark from both files, as nothing else touches them between marking
        // and checking.
        _folder.Claim().Dispose();
        Assert.DoesNotContain(files, file => File.GetAttributes(file).HasFlag(FileAttributes.ReadOnly));
    }

    [Fact]
    public void Other_users_cannot_look_into_a_new_folder()
    {
        // Unix file modes can't be read on Windows.
        if (OperatingSystem.IsWindows()) return;
        UnixFileMode mode = File.GetUnixFileMode(new DataFolder(_folder.PathOf("game")).Root);
        Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute, mode);
    }

    /// <summary>
    /// Three ways out of the folder: climbing up, an absolute path, and going down one level but up
    /// two.
    /// </summary>
    [Theory]
    [InlineData("../other.txt")]
    [InlineData("/etc/passwd")]
    [InlineData("a/../../b")]
    public void Names_stay_within_the_data_folder(string name) => Assert.Throws<ArgumentException>(() => _folder.PathOf(name));
}
