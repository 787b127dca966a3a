namespace FernWick.Game;

/// <summary>Tells the player why the game can't start; the only way on is out. It needs no tables, as those may be what is missing.</summary>
public sealed class StartFault : Component
{
    public Label details = null!;

    public static void Show(string missing)
    {
        Log.Error($"The game can't start without these tables: {missing}");
        Templates.Make<StartFault>("Dialogs/Start_Fault", World.Current.Kept)!.details.Text = missing;
    }

    void OnQuitClicked() => World.Get<Platform>().Quit();
}
