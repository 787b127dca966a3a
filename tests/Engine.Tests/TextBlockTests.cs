namespace FernWick.Engine.Tests;

/// <summary>Where lines break, and which typeface lends a letter that the text's own lacks.</summary>
public sealed class TextBlockTests
{
    readonly Fonts _fonts = Worlds.WithContent().Get<Fonts>();

    [Theory] // the line is as wide as the second text; | ends a line, which is written without its blanks
    [InlineData("one two three", "one two t", "onetwo|three")]
    [InlineData("ฉัน\u200Bรัก\u200Bแมว", "ฉันรักแ", "ฉันรัก|แมว")]             // Thai breaks only where a place is marked
    [InlineData("กำกำ", "กำก", "กำ|กำ")]                                    // a word too long: never between a letter and its mark
    [InlineData("Wohn\u00ADzimmer", "Wohnzim", "Wohn-|zimmer")]            // a soft hyphen shows only at a line's end
    [InlineData("Wohn\u00ADzimmer", "Wohnzimmer", "Wohnzimmer")]
    [InlineData("auf Wohn\u00ADzimmer", "auf Wohn", "auf|Wohn-|zimmer")]   // no room for the hyphen
    [InlineData("Très\u00A0bien\u00A0! Oui", "Très bien !", "Trèsbien!|Oui")]
    [InlineData("Très bien\u00A0!", "Très bien", "Très|bien!")]            // a no-break space keeps its word
    [InlineData("ここに「家」", "ここに「", "ここに|「家」")]                      // an opening bracket ends no line
    [InlineData("いい人々", "いい人", "いい|人々")]                              // and these begin none
    [InlineData("そうです！", "そうです", "そう|です！")]
    [InlineData("他说“你好!”然后", "他说“你好!", "他说“你|好!”然后")]
    [InlineData("カード5枚", "カード5", "カード|5枚")]                           // a number stays with what it counts
    [InlineData("多走 5 <b>步</b>！\n好", "多走 5 步", "多走|5步！|好")]         // no last line of one letter, whatever it looks like
    [InlineData("猫が\u200Bいる。", "猫がい", "猫が|いる。")]                     // a marked text breaks only between its phrases
    [InlineData("これは<color=#00000000>、はい", "これは", "これ|は、|はい")]      // typed out, it breaks as the whole text does
    public void Breaks_lines(string text, string width, string lines) =>
        Assert.Equal(lines, string.Join('|', Lay(text, Lay(width).Size.X).Lines));

    [Theory]
    [InlineData("DE", "Moss", "Nunito")]
    [InlineData("DE", "高橋", "Rounded Mplus 1c Bold")]
    [InlineData("DE", "刘伟明", "Noto Sans SC")]     // the first letter tells that all three are Chinese
    [InlineData("CHS", "高", "Noto Sans SC")]
    [InlineData("JP", "刘伟明", "Noto Sans SC")]     // a foreign name is of one piece in a Japanese game, too
    [InlineData("JP", "刘伟さんから", "Noto Sans SC, Rounded Mplus 1c Bold")]
    [InlineData("EN", "Привет", "Nunito")]
    [InlineData("EN", "สวัสดี", "Mitr")]
    [InlineData("EN", "뿅뷁", "Chiron GoRound TC")]
    public void Takes_the_letters_of_one_language_from_one_typeface(string language, string text, string faces)
    {
        _fonts.Language = language;
        Assert.Equal(faces, string.Join(", ", Lay(text).Faces));
    }

    TextBlock Lay(string text, float width = 0) =>
        new(_fonts, text, new TextLook { Face = "Nunito_700Bold", Size = 26, Line = 36, Width = width, Tags = true });
}
