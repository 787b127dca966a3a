namespace FernWick.Game;

/// <summary>
/// Tells the player why the game can't start; its only button quits. It needs no tables, as those may be what is missing.
/// </summary>
public sealed class StartFault : Component
{
    public Label title = null!, message = null!, details = null!, quitText = null!;

    public static void ShowMissingTables(string missing)
    {
        Log.Error($"The game can't start without these tables: {missing}");
        Show(StartTexts.Damaged, missing);
    }

    public static void ShowFailure(string reason) => Show(StartTexts.Failed, reason);

    /// <summary>The first fault stays: later ones follow from it.</summary>
    static void Show(string message, string details)
    {
        Node kept = World.Current.Kept;
        if (kept.GetBelow<StartFault>() is not null) return;
        StartFault fault = Templates.Make<StartFault>("Dialogs/Start_Fault", kept)!;
        fault.title.Text = StartTexts.Title;
        fault.message.Text = message;
        fault.details.Text = details;
        fault.quitText.Text = StartTexts.Quit;
    }

    void OnQuitClicked() => World.Get<Platform>().Quit();
}
