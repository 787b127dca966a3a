namespace FernWick.Game;

/// <summary>How a counter goes from its old number to the new one.</summary>
public interface ILabelUpdateAnim
{
    void Run(QUserResLabel? owner, Label label, long from, long to);
}

/// <summary>Counts up or down.</summary>
public sealed class LabelUpdateAnimCommon : ILabelUpdateAnim
{
    Tween? _running;

    public float duration = 0.2f;

    public void Run(QUserResLabel? owner, Label label, long from, long to)
    {
        label.Text = from.ToLocalizedString();
        _running?.Kill();
        _running = Tween.Count(from, to, duration, n => label.Text = n.ToLocalizedString(), Ease.OutQuad, label).Then(() =>
        {
            _running = null;
            owner?.OnRunLabelSyncAnim();
        });
    }
}

/// <summary>Shows the new number at once.</summary>
public sealed class LableUpdateAnimNone : ILabelUpdateAnim
{
    public void Run(QUserResLabel? owner, Label label, long from, long to)
    {
        label.Text = to.ToLocalizedString();
        owner?.OnRunLabelSyncAnim();
    }
}
