/*
 * Subscribes to the clicks of the button on its own node and passes the chosen sound's number to
 * the audio manager.
 */
namespace FernWick.Game;

/// <summary>Gives its button a sound.</summary>
public sealed class QPlaySound : Component
{
    public ButtonSound type = ButtonSound.Button;

    protected override void OnCreated()
    {
        if (Node.Get<Button>() is { } button) button.Clicked += PlaySound;
    }

    public void PlaySound() => QAudioManager.Instance.PlayAudio((int)type, 1, null, false);
}
