namespace FernWick.Game.Tests;

public sealed class DialogBackKeyTests : DialogSweep
{
    [Theory]
    [MemberData(nameof(OverHome))]
    public void The_back_key_leaves_it(string id)
    {
        using var game = new TestGame();
        QGameDialogBase dialog = Open(game, id);
        // One without any button goes by itself; between two records the player has to choose.
        if (!ButtonsOf(dialog).Any() || dialog is QMainDataChangeDialog) return;
        game.Wait(3); // some celebrate first
        game.PressBack().Until(() => game.Top != dialog, 3);
    }
}
