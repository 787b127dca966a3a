/*
 * Checks what the game learns from the device and what it asks of it: identity, language, safe
 * area, web pages and the reports of native libraries. Each test provides a Platform, preferences
 * or files in a fresh world and then asks QPlatformUtils.Instance or the bridge. Events are
 * compared without stepping the world, so they must reach their listeners within the call itself.
 */
using SDKManagerEvents;

namespace FernWick.Game.Tests;

public sealed class PlatformTests
{
    readonly World _world = new(new SetClock());

    [Fact]
    public void The_device_keeps_its_identity()
    {
        string id = QPlatformUtils.Instance.GetUUID();
        Assert.Matches("^[a-z]{28}$", id);
        Assert.Equal(id, QPlatformUtils.Instance.GetUUID());

        // A stored "udid" goes before the made-up one and is returned as it stands, even if it
        // doesn't have the form of 28 small letters.
        _world.Get<Preferences>().Set("udid", "an old one");
        Assert.Equal("an old one", QPlatformUtils.Instance.GetUUID());
    }

    /// <summary>
    /// The id is what follows "userData" in a file name, without an ending such as ".bak"; a backup
    /// alone is enough to find it.
    /// </summary>
    [Theory]
    [InlineData("", ".bak", ".bad", ".new")]
    [InlineData(".bak")]
    public void The_player_is_known_again_when_the_preferences_are_lost(params string[] endings)
    {
        DataFolder folder = _world.Get<DataFolder>();
        File.WriteAllText(folder.PathOf("userDataold"), "{}");
        // Dated 1970, this record is older than those written next, so "abc" must win by its date.
        File.SetLastWriteTimeUtc(folder.PathOf("userDataold"), DateTime.UnixEpoch);
        foreach (string ending in endings) File.WriteAllText(folder.PathOf("userDataabc" + ending), "{}");
        Assert.Equal("abc", QPlatformUtils.Instance.GetUUID());
    }

    [Theory]
    [InlineData("de", "DE")]
    [InlineData("zh", "CH")]
    [InlineData("es", "EN")]    // only the player's own choice leads there
    public void The_first_language_is_that_of_the_system(string system, string language)
    {
        _world.Provide(new Platform { Language = system });
        Assert.Equal(language, QPlatformUtils.Instance.GetSystemLanguage());
    }

    [Theory]
    [InlineData(2436, 1125, 100, 0, 2236, 1125)]
    [InlineData(1125, 2436, 0, 100, 1125, 2236)]
    [InlineData(1920, 1080, 0, 0, 1920, 1080)]
    public void A_notch_hides_nothing(int width, int height, int x, int y, int safeWidth, int safeHeight)
    {
        _world.Get<Platform>().ScreenSize = new(width, height);
        Assert.Equal(new Rect(x, y, safeWidth, safeHeight), QPlatformUtils.Instance.GetSafeArea());
    }

    [Fact]
    public void Only_web_pages_are_opened()
    {
        var opened = new List<Uri>();
        _world.Provide(new Platform { Browser = opened.Add });
        QPlatformUtils.Instance.SendEmail("A title", "text", "somebody@example.org");
        QPlatformUtils.Instance.RateApp("FernWick"); // no store is set
        Assert.Empty(opened);
        // The name replaces {0} and is escaped for an address, so the space in "Fern Wick" becomes
        // %20.
        World.Current.Provide(new GameSettings { StorePage = "https://example.org/apps/{0}" });
        QPlatformUtils.Instance.RateApp("Fern Wick");
        Assert.Equal("https://example.org/apps/Fern%20Wick", Assert.Single(opened).AbsoluteUri);
    }

    [Fact]
    public void What_a_native_library_reports_becomes_an_event()
    {
        var heard = new List<string>();
        QGameEventComponent events = QGameEventComponent.Create(new Node("ear"));
        events.Listen<SDKManagerCB>(e => heard.Add($"{(int)e.cbType} {e.cbStr}"));
        events.Listen<SaveVideoToGalleryDone>(e => heard.Add($"video {e.successful}"));
        QSDKManager bridge = QSDKManager.Instance;

        bridge.KeshSDK_GetNotificationSettings("authorized");
        Assert.True(bridge.SysNotificationSwitch);
        // The comparison respects case: only "authorized" in small letters turns the switch on,
        // though both texts are passed on as events.
        bridge.KeshSDK_GetNotificationSettings("Authorized");
        Assert.False(bridge.SysNotificationSwitch);
        var listener = new QPlatformUtilsAndroid.UtilsListener();
        listener.onShareResult("0,done");
        listener.onFailedToSaveToGallery(isImage: false);
        // Without a pending question the answer must neither throw nor add an event to the list
        // below.
        listener.onGdprAgree(); // nobody has asked
        Assert.Equal(["1 authorized", "1 Authorized", "2 0,done", "video False"], heard);
    }
}
