using QMatch3;

namespace FernWick.Game;

/// <summary>The pages of the levels that come with the game, as they are played.</summary>
/// <param name="readText">Gives the text of a content file by its path, or null when there is none.</param>
public sealed class LevelFiles(Func<string, string?> readText)
{
    /// <summary>Every page is played with so many more moves or seconds than its file says.</summary>
    public const int ExtraLimit = 12;

    public static string PathOf(string page) => $"Levels/{page}.json";

    /// <summary>The names of a level's pages, in the order of playing.</summary>
    public static List<string> PagesOf(QTableM3Level.Entry level, bool withTutorial) =>
        [.. level._TutorialLevelFile.OfType<string>().Where(page => withTutorial && page.Length > 0), level.LevelFile];

    /// <summary>False for the pages of the first levels, which are played before the plane meter opens.</summary>
    public static bool HasPlaneMeter(string page)
    {
        int opens = QTableManager.Instance.GetGameConfigByID(1)!.M3EnergyOpenLevel;
        return !QTableManager.Instance.GetM3Level().entries.Any(level => level.Id < opens && PagesOf(level, true).Contains(page));
    }

    /// <exception cref="FormatException">The file is missing or holds no page that can be played.</exception>
    public QEraseMapData Read(string name)
    {
        string path = PathOf(name);
        QEraseMapData page = LevelPages.Read(readText(path) ?? throw new FormatException($"{path} is missing."), path);
        page.limit += ExtraLimit;
        return page;
    }
}
