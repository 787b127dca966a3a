/*
 * Pins the random numbers down to the last bit, so that a seed gives the same draws everywhere.
 * ExactSine supplies the sine of a whole number, and QConsistentRandom makes each draw from the
 * sine of its seed, which then goes up by one.
 */
namespace FernWick.Game.Tests;

public class RandomTests
{
    [Theory] // worked out with 60 digits
    [InlineData(0, 0)]
    [InlineData(1, 0.8414709848078965)]
    [InlineData(-1, -0.8414709848078965)]
    [InlineData(11, -0.9999902065507035)]
    [InlineData(355, -3.014435335948845e-05)]              // nearly a whole number of half turns
    [InlineData(245850922, 6.1180653830011166e-09)]        // the nearest of all
    [InlineData(int.MaxValue, -0.7249165551445564)]
    [InlineData(int.MinValue, 0.9713101757929392)]
    public void Sine_is_exact(int radians, double sine) => Assert.Equal(sine, ExactSine.Of(radians));

    /// <summary>
    /// The values are the fraction of 10000 × |sin(seed)|: for seed 1 that is 8414.7098…, hence
    /// 0.7098…. The sign is dropped first, so -1 gives the same as 1.
    /// </summary>
    [Theory]
    [InlineData(0, 0.0)]
    [InlineData(1, 0.7098480789645691)]
    [InlineData(-1, 0.7098480789645691)]
    [InlineData(2, 0.9742682568175951)]
    [InlineData(3, 0.20008059867222983)]
    public void First_draw_of_a_seed(int seed, double value) => Assert.Equal(value, new QConsistentRandom(seed).Random());

    [Fact]
    public void Each_draw_takes_one_step_whatever_its_range()
    {
        var random = new QConsistentRandom(1);
        // Both ends belong to the range, so a draw is multiplied by 10 and cut: 0.7098 gives 7,
        // and 0.9742 gives 9.
        Assert.Equal([7, 9, 2, 0, 2, 1], Enumerable.Range(0, 6).Select(_ => random.Range(0, 9)));

        random.SetSeed(1);
        // A range of one value still uses up a draw; with the next one, the third call gets 0.2000
        // and so 2.
        Assert.Equal(5, random.Range(5, 5));
        random.Random();
        Assert.Equal(2, random.Range(0, 9));
    }

    [Fact]
    public void The_seed_wraps_round()
    {
        // The first draw uses int.MaxValue; the step after it must overflow to int.MinValue
        // without an exception.
        var random = new QConsistentRandom(int.MaxValue);
        random.Random();
        Assert.Equal(new QConsistentRandom(int.MinValue).Random(), random.Random());
    }
}
