namespace QMatch3;

/// <summary>One goal of the level as the player sees it: what, how many are missing, and a tick when it is done.</summary>
/// <remarks>
/// Before the level there is no progress to show, so those dialogs have smaller slots of the same name:
/// <see cref="QM3StartBaseDialog.M3Target"/> and <see cref="QM3GameTargetDisplayDialog.M3Target"/>.
/// </remarks>
public sealed class M3Target
{
    public Node root = null!;
    public Image icon = null!;
    public Label num = null!;
    public Node reach = null!;
    public int displayNum;

    /// <summary>Shows how far the player has come.</summary>
    public void ShowProgress(QLevelTargetData goal)
    {
        root.SetActive(true);
        GoalPicture.Show(icon, goal.target);
        reach.SetActive(goal.isFinished);
        num.Text = goal.isFinished ? "" : goal.target == QLvTarget.COIN
            ? $"{goal.current * QEraseDefine.COIN_PER_ELEMENT}"
            : $"{goal.current}/{goal.need}";
    }

    /// <summary>The same for all goals of a run; slots that are left over vanish.</summary>
    public static void ShowProgress(M3Target[] slots, QEraseGoal goal)
    {
        for (int i = 0; i < slots.Length; i++)
        {
            if (i < goal.targets.Length) slots[i].ShowProgress(goal.targets[i]);
            else slots[i].root.SetActive(false);
        }
    }
}
