namespace QMatch3;

/// <summary>The goals of the page that is being played.</summary>
public sealed class QEraseGoal
{
    QLevelTargetData[] _targets = [];
    bool _coinGoal;

    public QLevelTargetData[] targets => _targets;

    /// <summary>The page ends with its moves or its time, never earlier.</summary>
    public bool IsCoinGoal => _coinGoal;

    /// <summary>Pieces that all goals ask for, and those of them that were not collected yet.</summary>
    public int wanted => _targets.Sum(goal => goal.need);
    public int missing => _targets.Sum(goal => Math.Max(goal.need - goal.current, 0));

    /// <summary>What the collected pieces of coins are worth; 0 where coins are no goal.</summary>
    public int coins => _targets.Sum(goal => goal.target == QLvTarget.COIN ? goal.current * QEraseDefine.COIN_PER_ELEMENT : 0);

    public void Load(QEraseMapData mapData)
    {
        _targets = new QLevelTargetData[mapData.targets.Count];
        for (int i = 0; i < _targets.Length; i++)
        {
            var entry = mapData.targets[i];
            _targets[i] = new QLevelTargetData { target = Enum.Parse<QLvTarget>(entry.name), need = entry.count };
        }
        _coinGoal = HasTarget(QLvTarget.COIN);
    }

    /// <summary>A piece was erased or collected.</summary>
    public void CollectElement(QElementName name)
    {
        var target = QTargetHelper.GetTarget(name);
        if (target != QLvTarget.NULL) IncreaseTarget(target, 1);
    }

    /// <summary>A piece came into being: creeping sand asks for one more, carpet is what was asked for.</summary>
    public void GenerateElement(QElementName name)
    {
        if (name == QElementName.SPREAD_SAND) IncreaseTargetNeed(QLvTarget.SPREAD_SAND, 1);
        else if (name == QElementName.JAM) IncreaseTarget(QLvTarget.JAM, 1);
    }

    public void IncreaseTarget(QLvTarget target, int count)
    {
        foreach (var goal in _targets) if (goal.target == target) goal.current += count;
    }

    public void IncreaseTargetNeed(QLvTarget target, int count)
    {
        foreach (var goal in _targets) if (goal.target == target) goal.need += count;
    }

    public bool HasTarget(QLvTarget target)
    {
        foreach (var goal in _targets) if (goal.target == target) return true;
        return false;
    }

    public bool IsTargetFinished()
    {
        foreach (var goal in _targets) if (!goal.isFinished) return false;
        return true;
    }
}
