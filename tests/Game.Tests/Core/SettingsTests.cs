/*
 * Checks the player's settings over several starts of the game. Start makes a new world each time
 * but provides the same Preferences object, so only what was stored there is carried over.
 * Localization is initialised before the settings, and a listener hears the present value as soon
 * as it listens.
 */
using QSettingEvents;

namespace FernWick.Game.Tests;

public sealed class SettingsTests
{
    readonly Preferences _stored = new();

    /// <summary>A start of the game on this device, up to its settings.</summary>
    QGameSettings Start(string systemLanguage)
    {
        World world = GameContent.CreateBareWorld();
        world.Provide(_stored);
        world.Provide(new Platform { Language = systemLanguage });
        QLocalizationManager.Instance.Init();
        QGameSettings.Instance.Init();
        return QGameSettings.Instance;
    }

    [Fact]
    public void A_first_start_has_all_on_and_stores_nothing()
    {
        QGameSettings settings = Start("es");
        Assert.Equal("EN", settings.currentLanguage);
        Assert.True(settings is { soundEnabled: true, musicEnabled: true, notificationEnabled: true, highQualityEnabled: true });
        Assert.False(_stored.Has("settings.lang") || _stored.Has("settings.sound"));

        string heard = "";
        settings.GetEventComp().Listen<CurrentLanguage>(e => heard += e.lang + " ");
        settings.currentLanguage = "XX";
        // The first "EN" comes from listening, the second from the change: the unknown "XX" is
        // replaced by EN, which is then stored and told.
        Assert.Equal(("EN", "EN EN "), (_stored.GetText("settings.lang"), heard));
    }

    [Fact]
    public void A_change_is_told_at_once_and_outlives_the_start()
    {
        QGameSettings settings = Start("en");
        var heard = new List<bool>();
        settings.GetEventComp().Listen<MusicEnabled>(e => heard.Add(e.enabled));
        settings.musicEnabled = false;
        settings.musicEnabled = false;
        // True is the value on listening; the two false ones show that setting an unchanged value
        // is told again.
        Assert.Equal([true, false, false], heard);
        Assert.False(Start("en").musicEnabled);
    }
}
