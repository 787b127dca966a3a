/*
 * Feeds MemoryWatch a row of readings and expects HasRunLow to answer true just where a reading
 * turns from false to true.
 */
namespace FernWick.Engine.Tests;

public sealed class MemoryTests
{
    [Fact]
    public void A_shortage_is_told_once_and_the_next_one_again()
    {
        bool isLow = false;
        var watch = new MemoryWatch(() => isLow);
        Assert.Equal([false, true, false, false, true], ((bool[])[false, true, true, false, true]).Select(After));

        bool After(bool reading)
        {
            isLow = reading;
            GC.Collect(0);
            return watch.HasRunLow();
        }
    }
}
