namespace QMatch3;

/// <summary>A level with some of its goals reached, to look at the dialogs round it.</summary>
static class SampleRun
{
    public static QEraseRuntimeData Make()
    {
        var page = new QEraseMapData();
        foreach (QLvTarget goal in (QLvTarget[])[QLvTarget.NORMAL_A, QLvTarget.BALLOON, QLvTarget.DIAMOND, QLvTarget.SAND])
            page.targets.Add(new QEraseMapData.Target { name = $"{goal}", count = 124 });
        var run = new QEraseRuntimeData(27, [page], [], null, QGameMode.NORMAL);
        run.goal.IncreaseTarget(QLvTarget.NORMAL_A, 124);
        run.goal.IncreaseTarget(QLvTarget.DIAMOND, 101);
        return run;
    }
}
