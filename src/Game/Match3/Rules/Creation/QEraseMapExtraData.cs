namespace QMatch3;

/// <summary>What one run of a level changes about its pages: more of some colours after many failures, more or fewer moves.</summary>
public sealed class QEraseMapExtraData(QEraseMapData mapData)
{
    readonly Dictionary<QElementName, int> _defaultDropWeightModify = [];

    /// <summary>New weights for the first creator of every page.</summary>
    public IReadOnlyDictionary<QElementName, int> defaultDropWeightModify => _defaultDropWeightModify;

    /// <summary>What the run pays and how it helps.</summary>
    public QTableM3Level.Entry? level { get; init; }

    /// <summary>The step of difficulty chosen for the run, 0 for none.</summary>
    public int difficulty { get; set; }

    /// <summary>Moves that a run of the weekly challenge has left.</summary>
    public int moveLeft { get; set; }

    /// <summary>Moves that the last page gets on top of its limit; may be negative.</summary>
    public int moveDelta { get; private set; }

    public bool hasLevelProtect { get; private set; }

    public void AdjustMove(int dt) => moveDelta = dt;

    /// <summary>Lets more of some colours fall in, those that the level asks for first.</summary>
    public void OpenProtect()
    {
        hasLevelProtect = true;
        var colours = new List<(QElementName name, int weight)>();
        if (mapData.creators.Count > 0)
            foreach (QEraseMapData.KeyValue entry in mapData.creators[0].elements)
            {
                QElementName name = Enum.Parse<QElementName>(entry.k);
                if (QEraseDefine.IsNormalElement(name) && entry.v >= 1) colours.Add((name, entry.v));
            }

        QTableGameConfig.Entry config = QTableManager.Instance.GetGameConfigByID(1)!;
        int changes = colours.Count switch { 5 => config.M35ElementsChange, 6 => config.M36ElementsChange, _ => config.M34ElementsChange };
        changes = Math.Min(changes, colours.Count);
        if (changes < 1)
        {
            RuleLog.Info("Can't open level protect!");
            return;
        }

        var chosen = new List<int>();
        var others = new List<int>();
        for (int i = 0; i < colours.Count; i++) (IsTarget(colours[i].name) ? chosen : others).Add(i);
        if (chosen.Count < changes)
        {
            int[] shuffled = [.. others];
            GameUtils.ArrayShuffle(shuffled);
            chosen.AddRange(shuffled.AsSpan(0, changes - chosen.Count));
        }
        for (int i = 0; i < changes; i++)
        {
            (QElementName name, int weight) = colours[chosen[i]];
            _defaultDropWeightModify[name] = (config.M3DropWeightRatio + 1) * weight;
        }
    }

    bool IsTarget(QElementName colour)
    {
        string goal = QTargetHelper.GetTarget(colour).ToString();
        return mapData.targets.Exists(target => target.name == goal);
    }
}
