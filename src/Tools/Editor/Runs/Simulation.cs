using System.Globalization;
using QMatch3;

namespace QMatch3Editor;

/// <summary>How the games of one simulation went, in the words of the bot's panel.</summary>
sealed class Simulation
{
    /// <param name="Left">Moves, or seconds on a page against time.</param>
    public readonly record struct Game(bool IsWon, float Left, int Shuffles);

    /// <param name="limit">What each game had, when the figures are to tell what was used; null for what was left.</param>
    public Simulation(IReadOnlyList<Game> games, QMapMode mode, int? limit)
    {
        float[] left = [.. games.Where(game => game.IsWon).Select(game => game.Left)];
        WinRate = (float)left.Length / games.Count;
        if (left.Length == 0) return;

        bool isTime = mode == QMapMode.TIME;
        string[] lines = limit is null
            ? LeftLines(left, isTime)
            : UsedLines([.. left.Select(value => limit.Value - value)], games.Count, isTime);
        Figures = string.Join('\n', [.. lines, Line("平均shuff次数：", (float)games.Average(game => game.Shuffles))]);
    }

    /// <summary>From 0 to 1.</summary>
    public float WinRate { get; }

    /// <summary>One line for each figure; empty when no game was won.</summary>
    public string Figures { get; } = "";

    static string[] LeftLines(float[] left, bool isTime)
    {
        (float mean, float variance) = Spread(left, left.Length);
        return [Line(isTime ? "平均剩余时间：" : "平均剩余步数：", mean), Line(isTime ? "剩余时间方差：" : "剩余步数方差：", variance)];
    }

    /// <summary>Mean and variance divide by all games, the lost ones too.</summary>
    static string[] UsedLines(float[] used, int games, bool isTime)
    {
        (float mean, float variance) = Spread(used, games);
        return
        [
            Line("运行次数：", games),
            Line(isTime ? "最长时间：" : "最大步数：", used.Max()),
            Line(isTime ? "最短时间：" : "最小步数：", used.Min()),
            Line(isTime ? "平均时间：" : "平均步数：", mean),
            Line(isTime ? "时间方差：" : "步数方差：", variance),
        ];
    }

    static (float Mean, float Variance) Spread(float[] values, int divisor)
    {
        float mean = values.Sum() / divisor;
        return (mean, values.Sum(value => (value - mean) * (value - mean)) / divisor);
    }

    static string Line(string caption, float value) => caption + value.ToString(CultureInfo.InvariantCulture);
}
