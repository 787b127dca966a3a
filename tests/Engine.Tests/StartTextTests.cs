using System.Globalization;

namespace FernWick.Engine.Tests;

public sealed class StartTextTests
{
    [Theory]
    [InlineData("de-AT", "Das Spiel läuft schon.")]
    [InlineData("id-ID", "Permainannya sudah terbuka.")]
    [InlineData("zh-TW", "遊戲已經開著了。")]
    [InlineData("pl-PL", "The game is running already.")]
    public void A_fault_is_told_in_the_language_of_the_system(string system, string text)
    {
        CultureInfo before = CultureInfo.CurrentUICulture;
        CultureInfo.CurrentUICulture = new(system);
        try { Assert.Equal(text, StartTexts.Running); }
        finally { CultureInfo.CurrentUICulture = before; }
    }
}
