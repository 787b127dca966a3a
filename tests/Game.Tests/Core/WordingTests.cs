namespace FernWick.Game.Tests;

public class WordingTests
{
    public WordingTests()
    {
        GameContent.CreateBareWorld();
        QLocalizationManager.Instance.Init();
        QLocalizationManager.Instance.CurrentLang = "EN";
    }

    [Theory]
    [InlineData(0, "00:00")]
    [InlineData(3599, "59:59")]
    [InlineData(3600, "01:00:00")]
    [InlineData(90061, "25:01:01")]
    public void Durations_count_hours_beyond_a_day(int seconds, string text) => Assert.Equal(text, GameUtils.DurationToHMS(seconds));

    [Theory]
    [InlineData(86399, "23:59:59")]
    [InlineData(86400, "1d")]
    [InlineData(90061, "1d 1h")]
    public void Long_durations_are_told_in_days(int seconds, string text) => Assert.Equal(text, GameUtils.DurationToHMSOrDayHour(seconds));

    [Theory]
    [InlineData(0, 5, "00:05:00 am")]
    [InlineData(12, 0, "12:00:00 pm")]
    [InlineData(13, 5, "01:05:00 pm")]
    public void English_counts_to_twelve(int hour, int minute, string text) =>
        Assert.Equal(text, GameUtils.GetLocalizedTime(hour, minute, 0));

    [Theory] // as they come when a text is typed out letter by letter
    [InlineData("see <col", "see ")]
    [InlineData("see <color=#FFF>red", "see <color=#FFF>red</color>")]
    [InlineData("see <color=#FFF>red</co", "see <color=#FFF>red</color>")]
    [InlineData("see <color=#FFF>red</color> and", "see <color=#FFF>red</color> and")]
    public void Mends_a_text_that_ends_in_a_tag(string typed, string shown) => Assert.Equal(shown, GameUtils.CheckRichTextComplete(typed));

    [Theory]
    [InlineData(2.5, "F0", "3")]
    [InlineData(-0.5, "F0", "-1")]
    [InlineData(0.125, "F2", "0.13")]
    public void Halves_round_away_from_zero(double number, string format, string text) =>
        Assert.Equal((text, text), (number.ToLocalizedString(format), ((float)number).ToLocalizedString(format)));

    [Fact]
    public void Numbers_have_no_groups() =>
        Assert.Equal(("1234567", "4.50"), (GameUtils.ToLocalizedString(1234567), GameUtils.ToLocalizedString(4.5f, "F2")));
}
