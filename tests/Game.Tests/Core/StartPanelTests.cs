/*
 * Runs the whole game through TestGame and checks the points where its start waits or gives up.
 * WaitsForHome is false wherever the start is expected to stop, since the home would not open by
 * itself. The tests then act as the developer, the player or a failing step, and watch for events,
 * dialogs or the fault panel.
 */
using GameEvents;

namespace FernWick.Game.Tests;

/// <summary>Where the start stops for somebody: the developer's connect panel, the question of consent, a fault.</summary>
public sealed class StartPanelTests
{
    /// <summary>
    /// Reports Germany, where the start asks for consent, and lets the test choose whether a prompt
    /// exists.
    /// </summary>
    sealed class GermanPlatform(bool hasPrompt) : DesktopPlatformUtils
    {
        public override string GetCountryCode() => "de";
        public override bool HasConsentPrompt => hasPrompt;
    }

    [Fact]
    public void A_developer_logs_in_as_another_device_and_leaves_the_first_record_alone()
    {
        // This first run leaves a record of level 7 in its folder, which the second run shares.
        using var player = new TestGame(new() { Level = 7 });
        Assert.Equal("United States", QLocalizationManager.Instance.OriginRegion);
        player.Quit();

        using var game = new TestGame(new()
        {
            Folder = player.Folder,
            WaitsForHome = false,
            Settings = new() { Servers = ["Alpha=https://alpha.example", "Beta=https://beta.example/?a=b"] },
            Services = world =>
            {
                world.Provide(new Platform { IsDeveloper = true });
                // The stored name is matched without regard to case and selects Beta, the entry at
                // index 1.
                world.Get<Preferences>().Set("debug.serverenv", "BETA");
            },
        });
        var logins = game.Hear((StartLogin sent) => sent.clientId);
        game.Until(() => game.Shows("debugConnectBtn")).Wait(2);
        var screen = game.Find<QMainLoginDialog>()!;
        Assert.Equal(("me", 1), (screen.userIdInput.Text, screen.serverDropdown.Value));
        Assert.Empty(logins);

        screen.userIdInput.Text = "";
        // The emoji is dropped from what is typed, so the login goes out as "guest".
        game.Press("userIdInput").Run("type gu\U0001F600est").Press("debugConnectBtn").Until(() => game.Find<QMainDialog>() is not null);
        Assert.Equal(["guest"], logins);
        Assert.Equal(("guest", 1), (game.Record.GetClientId(), game.Record.GetLevel()));
        Assert.Equal("https://beta.example/?a=b", QGameConfig.MainServerDebug);
        // The new device has a record of its own at level 1, and the old one must still hold 7.
        Assert.Equal("7", (string?)player.Saved()["_level"]);
    }

    [Theory]
    [InlineData(true, "agree", true)]
    [InlineData(true, "refuse", false)]
    [InlineData(false, "", false)]      // without a prompt nobody would ever answer
    public void The_start_waits_for_an_answer_about_consent(bool hasPrompt, string answer, bool isStored)
    {
        using var game = new TestGame(new()
        {
            WaitsForHome = false,
            Services = world => world.Provide<QPlatformUtils>(new GermanPlatform(hasPrompt)),
        });
        var loaded = game.Hear<LoadingFinish>();
        // With a prompt, loading must not finish in 12 seconds without an answer; without one it
        // has to finish by itself.
        Assert.Equal(!hasPrompt, game.ComesTrue(() => loaded.Count > 0, seconds: 12));

        if (answer == "agree") QSDKManager.Instance.KeshSDK_GdprAgree();
        if (answer == "refuse") QSDKManager.Instance.KeshSDK_GdprCancel();
        game.Until(() => loaded.Count > 0);
        // A refusal lets the start go on as well, but only consent is stored; where no prompt
        // exists nothing is stored either.
        Assert.Equal(isStored, game.World.Get<Preferences>().Has(QGameRuntime.KEY_GDPR_AGREED));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_exception_is_shown_only_when_it_keeps_the_home_from_opening(bool isStuck)
    {
        using var game = new TestGame(new() { WaitsForHome = false, ExpectedErrors = ["on purpose"] });
        // The step is added while the start is still under way. It logs an exception in both
        // cases, but only without Done does it hold the start up.
        InitTask.AddTask(task =>
        {
            Log.Exception(new InvalidOperationException("on purpose"));
            if (!isStuck) task.Done();
        }, 1);

        // When the step is done, the panel must stay away for the full 20 seconds.
        Assert.Equal(isStuck, game.ComesTrue(() => game.Find<StartFault>() is not null, seconds: 20));
    }
}
