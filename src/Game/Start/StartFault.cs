namespace FernWick.Game;

/// <summary>
/// Tells the player why the game can't start; its only button quits. It needs no tables, as those may be what is missing.
/// </summary>
public sealed class StartFault : Component
{
    public Label message = null!, details = null!;

    public static void ShowMissingTables(string missing)
    {
        Log.Error($"The game can't start without these tables: {missing}");
        Show(missing);
    }

    public static void ShowFailure(string reason) =>
        Show(reason)?.message.Text = "Something went wrong, so the game can't start. The file log.txt in its data folder tells more.";

    /// <summary>Null when an earlier fault is shown already.</summary>
    static StartFault? Show(string details)
    {
        Node kept = World.Current.Kept;
        if (kept.GetBelow<StartFault>() is not null) return null;
        StartFault fault = Templates.Make<StartFault>("Dialogs/Start_Fault", kept)!;
        fault.details.Text = details;
        return fault;
    }

    void OnQuitClicked() => World.Get<Platform>().Quit();
}
