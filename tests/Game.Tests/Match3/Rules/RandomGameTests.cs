namespace FernWick.Game.Tests;

/// <summary>A small share of the long check: dotnet run -c Release --project bench games</summary>
public class RandomGameTests
{
    [Fact]
    public void No_page_and_no_action_breaks_a_board()
    {
        for (int seed = 1; seed <= 200; seed++) RandomGame.Play(seed);
    }

    [Fact]
    public void Any_page_survives_its_file()
    {
        var pages = new RandomPages(new Random(1));
        for (int i = 0; i < 50; i++)
        {
            string text = LevelPages.Write(pages.Next());
            Assert.Equal(text, LevelPages.Write(LevelPages.Read(text, "a page")));
        }
    }
}
