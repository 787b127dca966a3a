namespace FernWick.Game;

/// <summary>How a counter goes from its old number to the new one.</summary>
public interface ILabelUpdateAnim
{
    void Run(QUserResLabel? owner, Label label, long from, long to);
}

/// <summary>Counts up or down. The label is the id of the tween: each counter of a screen runs by itself.</summary>
public sealed class LabelUpdateAnimCommon : ILabelUpdateAnim
{
    public float duration = 0.2f;

    public void Run(QUserResLabel? owner, Label label, long from, long to)
    {
        label.Text = from.ToLocalizedString();
        Tween.Kill(label);
        Tween.Count(from, to, duration, n => label.Text = n.ToLocalizedString(), Ease.OutQuad, label).As(label);
        owner?.OnRunLabelSyncAnim();
    }
}

/// <summary>Shows the new number at once.</summary>
public sealed class LableUpdateAnimNone : ILabelUpdateAnim
{
    public void Run(QUserResLabel? owner, Label label, long from, long to)
    {
        Tween.Kill(label);
        label.Text = to.ToLocalizedString();
        owner?.OnRunLabelSyncAnim();
    }
}
