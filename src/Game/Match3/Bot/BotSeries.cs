namespace QMatch3;

/// <summary>
/// Lets the bot play a page many times over, on all cores. The same seed gives the same numbers on any machine.
/// </summary>
public static class BotSeries
{
    /// <summary>Seconds that a move takes on a page against time.</summary>
    public const float SecondsPerMove = 3.5f;

    /// <param name="MovesLeft">On average in the runs that were won; seconds on a page against time.</param>
    /// <param name="Shuffles">On average in all runs.</param>
    /// <param name="Collected">Pieces of the first goal, on average in all runs: the coins of a coin level.</param>
    public readonly record struct Result(int Runs, int Wins, double MovesLeft, double Shuffles, double Score, double Collected)
    {
        public double WinRate => (double)Wins / Runs;
    }

    readonly record struct Run(bool Won, float Left, int Shuffles, int Score, int Collected);

    public static Result Play(QEraseMapData page, int runs, int seed, bool hasPlaneMeter = true)
    {
        var all = new Run[runs];
        Parallel.For(0, runs, i => all[i] = PlayOnce(page, SeedOf(seed, i), hasPlaneMeter));
        return Sum(all);
    }

    static Run PlayOnce(QEraseMapData page, int seed, bool hasPlaneMeter)
    {
        QEraseRandom.SetSeed(seed);
        QPatternHelper.Reset();
        var task = new QBotTask(page, null, false) { SecondsPerMove = SecondsPerMove, HasPlaneMeter = hasPlaneMeter };
        task.Run();
        return new Run(task.isSuccess, task.leftMoveOrTime, task.shuffCount, task.score, task.collected);
    }

    static Result Sum(ReadOnlySpan<Run> runs)
    {
        int wins = 0, shuffles = 0;
        double left = 0, score = 0, collected = 0;
        foreach (var run in runs)
        {
            shuffles += run.Shuffles;
            score += run.Score;
            collected += run.Collected;
            if (!run.Won) continue;
            wins++;
            left += run.Left;
        }
        return new Result(
            runs.Length, wins, left / Math.Max(wins, 1), (double)shuffles / runs.Length, score / runs.Length, collected / runs.Length);
    }

    // The random generator steps through its seeds one by one, so neighbouring seeds would give the same sequence, only shifted.
    static int SeedOf(int seed, int run)
    {
        ulong x = (ulong)(uint)seed << 32 | (uint)run;
        x = (x ^ x >> 30) * 0xBF58476D1CE4E5B9;
        x = (x ^ x >> 27) * 0x94D049BB133111EB;
        return (int)(x >> 33);
    }
}
