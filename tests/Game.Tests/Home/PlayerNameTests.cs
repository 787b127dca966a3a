namespace FernWick.Game.Tests;

public sealed class PlayerNameTests
{
    [Theory]
    [InlineData("abcdefghijklmnopqrst", "abcdefghijklmno")]
    [InlineData("一二三四五六七八九十", "一二三四五六七八")] // each counts twice
    [InlineData("Ann😀a👩‍🍳 ❤️3️⃣🇫🇷", "Anna ")]
    [InlineData("さくら–ぼう", "さくら–ぼう")] // between the pictographs lie whole alphabets
    [InlineData("abcdefghijklmn𠮷x", "abcdefghijklmn𠮷")] // one character of two units
    public void Typed_text_loses_pictures_and_what_is_too_long(string typed, string kept) => Assert.Equal(kept, PlayerName.Clean(typed));

    [Theory]
    [InlineData("Mia 2", true)]
    [InlineData("", false)]
    [InlineData("Mia#", false)]
    [InlineData("Mia.", false)]
    [InlineData("Mia ", false)]
    [InlineData("M/ia", false)]
    public void Some_names_are_refused(string name, bool isAllowed) => Assert.Equal(isAllowed, PlayerName.InputValidation(name));
}
