namespace QMatch3;

/// <summary>
/// Lets the bot play a page many times over, on all cores. The same seed gives the same numbers on any machine.
/// </summary>
public static class BotSeries
{
    /// <summary>Seconds that a move takes on a page against time.</summary>
    public const float SecondsPerMove = 3.5f;

    /// <summary>A win with so many moves left, or the time for them, was a narrow one.</summary>
    const int FewMoves = 3;

    /// <param name="MovesLeft">On average in the runs that were won; seconds on a page against time.</param>
    /// <param name="Narrow">The share of the won runs that had three moves left or fewer.</param>
    /// <param name="Missing">Pieces that an average lost run still needed.</param>
    /// <param name="Wanted">Pieces that the page asks for, on average in the lost runs: some goals grow.</param>
    /// <param name="Shuffles">On average in all runs.</param>
    /// <param name="Collected">Pieces of the first goal, on average in all runs: the coins of a coin level.</param>
    public readonly record struct Result(
        int Runs, int Wins, double MovesLeft, double Narrow, double Missing, double Wanted, double Shuffles, double Score, double Collected)
    {
        public double WinRate => (double)Wins / Runs;
    }

    readonly record struct Run(bool Won, float Left, int Missing, int Wanted, int Shuffles, int Score, int Collected);

    public static Result Play(QEraseMapData page, int runs, int seed, bool hasPlaneMeter = true)
    {
        var all = new Run[runs];
        Parallel.For(0, runs, i => all[i] = PlayOnce(page, SeedOf(seed, i), hasPlaneMeter));
        return Sum(all, page.mode == QMapMode.TIME);
    }

    static Run PlayOnce(QEraseMapData page, int seed, bool hasPlaneMeter)
    {
        QEraseRandom.SetSeed(seed);
        QPatternHelper.Reset();
        var task = new QBotTask(page, null, false) { SecondsPerMove = SecondsPerMove, HasPlaneMeter = hasPlaneMeter };
        task.Run();
        return new Run(
            task.isSuccess, task.leftMoveOrTime, task.goal.missing, task.goal.wanted, task.shuffCount, task.score, task.collected);
    }

    static Result Sum(Run[] runs, bool isAgainstTime)
    {
        Run[] won = [.. runs.Where(run => run.Won)], lost = [.. runs.Where(run => !run.Won)];
        float few = isAgainstTime ? FewMoves * SecondsPerMove : FewMoves;
        return new Result(
            runs.Length, won.Length, Average(won, run => run.Left), Average(won, run => run.Left <= few ? 1 : 0),
            Average(lost, run => run.Missing), Average(lost, run => run.Wanted),
            Average(runs, run => run.Shuffles), Average(runs, run => run.Score), Average(runs, run => run.Collected));
    }

    static double Average(Run[] runs, Func<Run, double> figure) => runs.Length == 0 ? 0 : runs.Average(figure);

    // The random generator steps through its seeds one by one, so neighbouring seeds would give the same sequence, only shifted.
    static int SeedOf(int seed, int run)
    {
        ulong x = (ulong)(uint)seed << 32 | (uint)run;
        x = (x ^ x >> 30) * 0xBF58476D1CE4E5B9;
        x = (x ^ x >> 27) * 0x94D049BB133111EB;
        return (int)(x >> 33);
    }
}
