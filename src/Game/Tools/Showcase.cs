namespace FernWick.Game;

/// <summary>Starts the game, and when the home is there, opens one dialog over it with sample data.</summary>
sealed class Showcase : QComponentBase
{
    public string dialog = "";

    protected override void OnStarted() => _ = QGameRuntime.Instance;

    public override void Update(float dt)
    {
        if (QUIManager.Instance.FindDialogByName("Main_Dialog") is not { isClosing: false }) return;
        Enabled = false;
        // What the home opens by itself would lie over it.
        Delay(0.6f, () =>
        {
            GetEventComp().Send(GameEvents.StoryForceFinishAll.Create());
            QUIManager.Instance.ClearDialogsTillLevel(1);
            QUIManager.Instance.PushDialog(dialog)?.ShowSample();
        });
    }
}
