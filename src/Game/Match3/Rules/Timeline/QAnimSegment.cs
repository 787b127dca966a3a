/*
 * Shows a batch of animations through the flow when it is triggered, and ends one tick later
 * because it keeps the base length of one tick.
 */
namespace QMatch3;

/// <summary>Hands animations over when its tick comes.</summary>
public sealed class QAnimSegment() : QTimelineSegmentBase(ETimelineSegmentType.Anims)
{
    readonly List<IEraseAnim> _anims = [];
    QEraseFlow _eraseFlow = null!;

    public void Init(QEraseFlow flow, IReadOnlyList<IEraseAnim> anims)
    {
        _eraseFlow = flow;
        _anims.Clear();
        // Copied, so the caller may change its own list before the trigger.
        for (int i = 0; i < anims.Count; i++) _anims.Add(anims[i]);
    }

    public override void OnSegmentTriggered()
    {
        foreach (var anim in _anims) _eraseFlow.Show(anim);
    }

    public override void Reuse()
    {
        _anims.Clear();
        base.Reuse();
    }
}
