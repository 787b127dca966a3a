namespace FernWick.Game;

/// <summary>The counter of the challenge's moves. Its node needs a label.</summary>
public sealed class QChallengeStepLabel : QUserResourceTarget
{
    const float CountSeconds = 0.2f;

    int? _displayValue, _initValue;

    public override bool Takes(QUserData.ItemType type) => type == QUserData.ItemType.CHALLENGE_STEP;

    /// <summary>Shows that number after its start, until the next change. Call it before the label starts.</summary>
    public void SetInitValue(int value) => _initValue = value;

    protected override void OnStarted()
    {
        if (Node.Get<Label>() is not { } label) return;
        Listen<ChallengeProps.StepLeft>(e => Show(label, e.step));
        if (_initValue is { } value) label.Text = $"{value}";
    }

    void Show(Label label, int moves)
    {
        Tween.Kill(label);
        if (_displayValue is { } from) Tween.Count(from, moves, CountSeconds, count => label.Text = $"{count}", owner: label);
        else label.Text = $"{moves}";
        _displayValue = moves;
    }
}
