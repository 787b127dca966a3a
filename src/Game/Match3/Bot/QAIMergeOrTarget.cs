namespace QMatch3;

/// <summary>Makes special pieces while there is time, and looks to the goals towards the end.</summary>
public sealed class QAIMergeOrTarget : QAiDecision
{
    const float EndNears = 0.3f;                    // of the moves or the time; compared in single precision

    public override bool MakeDecision(QAiDecisionFlow flow, QEraseFlow bundle)
    {
        var merge = GetDecision(AiDecisionType.MERGE_SPECIAL);
        var target = GetDecision(AiDecisionType.TARGET);
        return bundle.runtime.GetMoveOrTimeProcess() <= EndNears
            ? target.MakeDecision(flow, bundle) || merge.MakeDecision(flow, bundle)
            : merge.MakeDecision(flow, bundle) || target.MakeDecision(flow, bundle);
    }
}
