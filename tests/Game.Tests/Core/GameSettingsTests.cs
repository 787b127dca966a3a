/*
 * Checks how GameSettings.Read turns a settings file into values, and how QGameConfig hands them
 * out once a world provides them. Each test gets a temporary folder of its own, because xUnit
 * makes a new instance per test, and Dispose deletes it. A missing, odd or broken file must lead
 * to empty values, not to an exception.
 */
using System.Collections.Concurrent;

namespace FernWick.Game.Tests;

public sealed class GameSettingsTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("fernwick").FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    [Fact]
    public void Nothing_is_built_in()
    {
        new World().Provide(GameSettings.Read(_folder));
        Assert.Empty(QGameConfig.MainServerListCfg);
        // Joined, the four texts are empty only if each one is.
        Assert.Equal("",
            QGameConfig.ShareServer + QGameConfig.ShareImageUrlToFbMessenger + QGameConfig.BIServer + QGameConfig.FACEBOOK_APP_ID);
    }

    [Fact]
    public void The_file_tells_addresses_and_keys()
    {
        // The comment, the commas after the last entries and the small first letter of mainServers
        // are all deliberate: the reader has to accept them.
        File.WriteAllText(Path.Combine(_folder, GameSettings.File), """
            {
              // a server of our own
              "mainServers": ["https://games.example"],
              "partners": { "FACEBOOK_APP_ID": "123" },
            }
            """);
        new World().Provide(GameSettings.Read(_folder));
        Assert.Equal(["https://games.example"], QGameConfig.MainServerListCfg);
        Assert.Equal("123", QGameConfig.FACEBOOK_APP_ID);
    }

    /// <summary>
    /// A null costs only its own entry, so BIServer is still "kept" in the first case. A repeated
    /// name or a value of the wrong type drops the whole file: BIServer is empty there although "a"
    /// was read before the fault.
    /// </summary>
    [Theory]
    [InlineData("""{"MainServers":null,"Servers":[null],"SigningText":null,"Partners":{"a":null},"BIServer":"kept"}""", "kept")]
    [InlineData("""{"BIServer":"a","BIServer":"b"}""", "")]
    [InlineData("""{"BIServer":"a","MainServers":7}""", "")]
    [InlineData("null", "")]
    public void Odd_values_read_as_empty(string text, string biServer)
    {
        File.WriteAllText(Path.Combine(_folder, GameSettings.File), text);
        var settings = GameSettings.Read(_folder);
        Assert.Equal((0, 0, 0, ""), (settings.MainServers.Length, settings.Servers.Length, settings.Partners.Count, settings.SigningText));
        Assert.Equal(biServer, settings.BIServer);
    }

    [Fact]
    public void A_broken_file_is_reported_without_its_secrets()
    {
        // The unquoted word breaks the JSON on its second line, which is the line number the
        // report must give.
        File.WriteAllText(Path.Combine(_folder, GameSettings.File), "{\n\"signingText\": secret }");
        var lines = new ConcurrentQueue<string>(); // other tests log as well
        void Hear(string text, string stack, LogKind kind) => lines.Enqueue(text);
        Log.Written += Hear;
        try
        {
            Assert.Equal("", GameSettings.Read(_folder).SigningText);
        }
        finally
        {
            // Log.Written is static, so a handler left behind would go on hearing the tests that
            // follow.
            Log.Written -= Hear;
        }
        // Only this test's folder name tells its line from those that other tests log at the same
        // time.
        string line = Assert.Single(lines, line => line.Contains(_folder));
        Assert.Contains("line 2", line);
        Assert.DoesNotContain("secret", line);
    }
}
