/*
 * Shows a box as closed, ready or opened by comparing the player's position with its own, together
 * with the moves it holds. Init looks up the chest, and the base class then calls ShowLook for the
 * look and OnPassed when the player moves on.
 */
using GameEvents;

namespace FernWick.Game;

/// <summary>A gift box on the path, with a sign for the moves that it holds.</summary>
public sealed class QWeeklyGiftBoxNode : QWeeklyNodeBase
{
    public Node closeNode = null!, normalNode = null!, opened = null!;
    public Node? flag;
    public Label[] moveLabels = [];
    public Node[] moveNodes = [];
    public Image[] closedPictures = [];
    public Image openPicture = null!;

    QTableWeeklyChallengeChest.Entry? _chest;

    public override void Init(int position, QChallengeNode node)
    {
        // Looked up before base.Init, which leads to ShowLook and so reads _chest.
        _chest = QTableManager.Instance.GetWeeklyChallengeChestByID(node.id);
        if (_chest is { ChestIcon: { Length: > 0 } icon })
        {
            foreach (Image picture in closedPictures) picture.SetPicture(icon);
            // If no opened picture is found, the present one stays.
            openPicture.Picture = World.Get<Pictures>().Find(ChestPictures.Opened(icon)) ?? openPicture.Picture;
        }
        base.Init(position, node);
    }

    protected override void ShowLook(int position)
    {
        bool isOpened = position > nodeData.position;
        closeNode.SetActive(position < nodeData.position);
        normalNode.SetActive(position == nodeData.position);
        opened.SetActive(isOpened);
        flag?.SetActive(!isOpened);

        // An opened box, a missing entry or a negative number counts as 0, which hides the move
        // signs.
        int moves = isOpened ? 0 : Math.Max(_chest?.StepNumber ?? 0, 0);
        foreach (Node node in moveNodes) node.SetActive(moves > 0);
        foreach (Label label in moveLabels) label.Text = $"{moves}";
    }

    protected override void OnPassed()
    {
        if (flag is null || _chest is not { StepNumber: > 0 }) return;
        Delay(ANIM_STEP_DELAY, () =>
        {
            flag.Get<Animator>()?.Play("weekly_pole_disappear");
            // The moves fly from the first label, or from the flag if there are no labels.
            Send(ChallengeSyncStepWithAnim.Create((moveLabels.FirstOrDefault()?.Node ?? flag).WorldPosition));
        });
    }
}
