/*
 * Blocks quick repeated clicks by disabling the button on its own node at each click and enabling
 * it again through a call delayed by cdTime.
 */
namespace FernWick.Game;

/// <summary>Disables a button for a moment after each click.</summary>
public sealed class QButtonCoolDown : Component
{
    public float cdTime = 1;

    /// <summary>
    /// Becoming enabled frees the button at once, whatever is left of the wait.
    /// </summary>
    protected override void OnEnabled()
    {
        if (Node.Get<Button>() is { } button) button.Enabled = true;
    }

    protected override void OnStarted()
    {
        if (Node.Get<Button>() is not { } button) return;
        button.Clicked += () =>
        {
            button.Enabled = false;
            Delay(cdTime, () => button.Enabled = true);
        };
    }
}
