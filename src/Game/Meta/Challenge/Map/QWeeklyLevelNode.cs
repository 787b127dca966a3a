/*
 * Shows a stage's stone as locked, current or done, as the base class asks, and adds a level sign
 * when the player's own level is too low.
 */
namespace FernWick.Game;

/// <summary>The stone of a stage.</summary>
public sealed class QWeeklyLevelNode : QWeeklyNodeBase
{
    public Label[] levelLabels = [];
    public Node enableNode = null!, disableNode = null!, currentNode = null!, levelLimitNode = null!;
    public Label levelLimitLabel = null!;

    public override void Init(int position, QChallengeNode node)
    {
        foreach (Label label in levelLabels) label.Text = $"{node.id}";
        base.Init(position, node);
    }

    protected override void ShowLook(int position)
    {
        bool isCurrent = position == nodeData.position;
        disableNode.SetActive(position < nodeData.position);
        currentNode.SetActive(isCurrent);
        enableNode.SetActive(position > nodeData.position);

        // A stage without an entry needs level 0.
        int neededLevel = QTableManager.Instance.GetM3StageWeeklyByID(nodeData.id)?.NeedM3MainLevel ?? 0;
        // The sign appears on the current stone alone: a need of 20 shows at level 19 and is gone
        // at 20.
        levelLimitNode.SetActive(isCurrent && Player.GetLevel() < neededLevel);
        if (levelLimitNode.ActiveSelf) QLocalizeLabel.SetText(levelLimitLabel, "TID_CODE_LEVEL", neededLevel);
    }
}
