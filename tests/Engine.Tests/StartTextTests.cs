/*
 * Checks that messages about a failed start come in the language of the system, with English for
 * Polish, by reading them under a culture set for the moment.
 */
using System.Globalization;

namespace FernWick.Engine.Tests;

public sealed class StartTextTests
{
    [Theory]
    [InlineData("de-AT", "Das Spiel läuft schon.")]
    [InlineData("id-ID", "Permainannya sudah terbuka.")]
    [InlineData("zh-TW", "遊戲已經開著了。")]
    [InlineData("pl-PL", "The game is running already.")]
    public void A_fault_is_told_in_the_language_of_the_system(string system, string text) =>
        Assert.Equal(text, In(system, () => StartTexts.Running));

    [Fact]
    public void A_folder_that_cannot_be_made_is_told_in_one_language_with_what_helps()
    {
        // A file in the place of the folder makes creating it fail.
        string file = Path.GetTempFileName();
        try
        {
            var fault = In("de-DE", () => Assert.Throws<DataFolderException>(() => new DataFolder(file)));
            // The former culture is back by now, so the message has to be settled when the
            // exception is made.
            Assert.Equal($"Das Spiel kann seine Daten nicht im Ordner „{file}“ ablegen.\n"
                + "Schau nach, ob die Festplatte voll ist und ob du dort schreiben darfst.", fault.Message);
        }
        finally { File.Delete(file); }
    }

    static T In<T>(string system, Func<T> read)
    {
        CultureInfo before = CultureInfo.CurrentUICulture;
        CultureInfo.CurrentUICulture = new(system);
        // The culture is put back even when read throws, so it can't leak into later tests.
        try { return read(); }
        finally { CultureInfo.CurrentUICulture = before; }
    }
}
