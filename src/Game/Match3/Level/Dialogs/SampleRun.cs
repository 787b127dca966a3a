namespace QMatch3;

/// <summary>A level with some of its goals reached, to look at the dialogs round it.</summary>
static class SampleRun
{
    public static QEraseRuntimeData Make()
    {
        QEraseRuntimeData run = Begin(QLvTarget.NORMAL_A, QLvTarget.BALLOON, QLvTarget.DIAMOND, QLvTarget.SAND);
        run.goal.IncreaseTarget(QLvTarget.NORMAL_A, 124);
        run.goal.IncreaseTarget(QLvTarget.DIAMOND, 101);
        return run;
    }

    public static QEraseRuntimeData MakeCoinLevel()
    {
        QEraseRuntimeData run = Begin(QLvTarget.COIN);
        run.goal.IncreaseTarget(QLvTarget.COIN, 34);
        return run;
    }

    static QEraseRuntimeData Begin(params QLvTarget[] goals)
    {
        var page = new QEraseMapData();
        foreach (QLvTarget goal in goals) page.targets.Add(new QEraseMapData.Target { name = $"{goal}", count = 124 });
        return new QEraseRuntimeData(27, [page], [], null, QGameMode.NORMAL);
    }
}
