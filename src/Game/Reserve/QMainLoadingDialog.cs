namespace FernWick.Game;

/// <summary>Shows a progress, and closes one frame after the bar has been seen full.</summary>
public sealed class QMainLoadingDialog : QGameDialogBase
{
    const float Full = 0.99f;

    bool isDone;

    public ProgressBar slider = null!;

    protected override void OnCreated() => slider.Value = 0;

    public void OnProgress(float progress) => slider.Value = progress;

    public override void Update(float dt)
    {
        if (isDone && isPushed) OnClose();
        isDone = slider.Value > Full;
    }
}
