namespace FernWick.Game;

/// <summary>Asks before the game ends.</summary>
public sealed class QMainAndroidQuitDialog : QGameDialogBase
{
    void OnYes() => Send(GameEvents.GameQuit.Create());
    void OnNo() => OnClose();
}
