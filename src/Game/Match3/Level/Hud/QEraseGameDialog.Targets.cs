namespace QMatch3;

/// <summary>The goals, the coins of a coin level, and the meter of the plane.</summary>
public sealed partial class QEraseGameDialog
{
    const float ENERGY_PREPARE_TIME = 0.4f;
    const float CoinIconSize = 128;
    const string FillTween = "UpdateEnergy";
    const string EnergySeenKey = "energyItem";

    public Node targetGrid = null!, coinTarget = null!;
    public M3Target[] targetsRealTime = [];
    public Label coinText = null!;
    public Node[] goldMuls = [];
    public Node energyRoot = null!, energyLocked = null!, energyPrepareEffect = null!;
    public Animator eneryAni = null!, energyAnim = null!;
    public Image energy = null!;
    public Label? energyValue;

    readonly HashSet<QLvTarget> targetSoundPlayed = [];
    int _coinLevelDisplayNum;

    static string SeenKey => EnergySeenKey + QGameRuntime.Instance.userData.GetUserId();

    // ---- Goals

    void InitTarget()
    {
        bool isCoinGoal = _runtime.goal.IsCoinGoal;
        targetGrid.SetActive(!isCoinGoal);
        coinTarget.SetActive(isCoinGoal);
        _coinLevelDisplayNum = 0;
        coinText.Text = "0";
        if (isCoinGoal) return;

        QLevelTargetData[] goals = _runtime.goal.targets;
        for (int i = 0; i < targetsRealTime.Length; i++)
        {
            M3Target slot = targetsRealTime[i];
            slot.root.SetActive(i < goals.Length);
            if (i >= goals.Length) continue;
            GoalPicture.Show(slot.icon, goals[i].target);
            slot.displayNum = goals[i].need - goals[i].current;
            slot.num.Text = slot.displayNum < 1 ? "" : $"{slot.displayNum}";
            slot.reach.SetActive(goals[i].isFinished);
        }
    }

    /// <summary>A piece has reached its counter. The number follows the animations, not the rules.</summary>
    void OnCollected(QLvTarget target)
    {
        int index = GetTargetIndex(target);
        if (index < 0) return;
        if (target == QLvTarget.COIN)
        {
            coinText.Text = $"{++_coinLevelDisplayNum * QEraseDefine.COIN_PER_ELEMENT}";
            Pop(coinText.Node);
            return;
        }
        if (index >= targetsRealTime.Length) return;
        M3Target slot = targetsRealTime[index];
        bool isDone = _runtime.goal.targets[index].isFinished;
        slot.displayNum = isDone ? 0 : slot.displayNum - 1;
        slot.num.Text = isDone ? "" : $"{slot.displayNum}";
        slot.reach.SetActive(isDone);
        Pop(isDone ? slot.reach : slot.num.Node);
        if (isDone && targetSoundPlayed.Add(target)) PlaySound("m_goal_finish");
    }

    void OnMoreNeeded(QLvTarget target)
    {
        int index = GetTargetIndex(target);
        if (index < 0 || index >= targetsRealTime.Length) return;
        M3Target slot = targetsRealTime[index];
        slot.num.Text = $"{++slot.displayNum}";
    }

    static void Pop(Node node)
    {
        node.KillTweens(complete: true);
        node.Scale = new(1.3f);
        node.ScaleTo(1, 0.25f, Ease.OutBack);
    }

    public int GetTargetIndex(QLvTarget target) => Array.FindLastIndex(_runtime.goal.targets, goal => goal.target == target);

    /// <summary>Pieces of a goal that shows as done don't fly to it any more.</summary>
    public bool IsTargetDisplayFinished(QLvTarget target)
    {
        if (target == QLvTarget.COIN) return false;
        int index = GetTargetIndex(target);
        return index < 0 || index >= targetsRealTime.Length || targetsRealTime[index].displayNum < 1;
    }

    /// <summary>Where collected pieces fly to, in the world.</summary>
    public Vector2 GetTargetPosition(QLvTarget target) =>
        target == QLvTarget.COIN ? coinTarget.WorldPosition : IconOf(target).WorldPosition;

    public Vector2 GetTargetSize(QLvTarget target) => target == QLvTarget.COIN ? new(CoinIconSize) : IconOf(target).WorldRect.Size;

    Node IconOf(QLvTarget target)
    {
        int index = Array.FindIndex(_runtime.goal.targets, goal => goal.target == target);
        return targetsRealTime[index >= 0 && index < targetsRealTime.Length ? index : 0].icon.Node;
    }

    void ShowMultiplier(int multiply)
    {
        _runtime.glodMultiply = multiply;
        for (int i = 0; i < goldMuls.Length; i++) goldMuls[i].SetActive(i == multiply - 1);
    }

    // ---- The plane's meter

    void UpdateEnergy()
    {
        float start = energy.Fill, level = MathF.Min((float)_runtime.energyScore / QGameRuntime.Instance.GameConfig.M3MaxEnergy, 1);
        Tween.Kill(FillTween);
        if (start != level) Tween.Value(start, level, 1, fill => energy.Fill = fill, Ease.OutSine, this).As(FillTween);
        if (energyValue is not null) energyValue.Text = $"{_runtime.energyScore}";
    }

    /// <summary>The plane takes off.</summary>
    public void EnergyPrepare()
    {
        energyPrepareEffect.SetActive(false);
        energyPrepareEffect.SetActive(true);
        energyAnim.Play("zhifeiji_A");
        UpdateEnergy();
        Delay(ENERGY_PREPARE_TIME, () => energyAnim.Node.SetActive(false));
    }

    /// <summary>The meter shows a new plane.</summary>
    public void EnergyEnd()
    {
        energyAnim.Node.SetActive(true);
        energyAnim.Play("zhifeiji_B");
    }

    /// <summary>The meter opens with a certain level, once for each player: when its goals have been shown.</summary>
    void CheckUnlockEnergy(bool init)
    {
        bool isEditor = _controller!.isEditor;
        if (!isEditor && _runtime.levelId < QGameRuntime.Instance.GameConfig.M3EnergyOpenLevel) energyLocked.SetActive(true);
        else if (!isEditor && World.Get<Preferences>().GetInt(SeenKey) != 0) energyLocked.SetActive(false);
        else if (init) energyLocked.SetActive(true);
        else
        {
            if (!isEditor) World.Get<Preferences>().Set(SeenKey, 1);
            eneryAni.Play("Game_energy_unlock");
        }
    }
}
