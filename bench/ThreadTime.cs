using System.Globalization;

namespace FernWick.Bench;

/// <summary>Time that other programs on the machine don't lengthen.</summary>
static class ThreadTime
{
    const string Statistics = "/proc/thread-self/schedstat";

    /// <summary>How long this thread was on a processor; 0 where the system doesn't tell.</summary>
    public static double Milliseconds =>
        File.Exists(Statistics) ? double.Parse(File.ReadAllText(Statistics).Split(' ')[0], CultureInfo.InvariantCulture) / 1e6 : 0;
}
