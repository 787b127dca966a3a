using GameEvents;

namespace FernWick.Game;

/// <summary>One of the two questions about a rating. The last one that closes lets the won level go on.</summary>
public abstract class RateDialog : QGameDialogBase
{
    protected Action? _onCloseCallback;

    public void Init(Action? onCloseCallback) => _onCloseCallback = onCloseCallback;

    public override void ShowSample() => Init(null);

    /// <param name="report">What analytics call the answer.</param>
    protected void Decline(string report)
    {
        Send(QGB_SendSystemTapBi.Create(report));
        CloseThen(() =>
        {
            Send(DontRateIt.Create());
            _onCloseCallback?.Invoke();
        });
    }
}
