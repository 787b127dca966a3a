using GameEvents;
using QMatch3;

namespace FernWick.Tools;

/// <summary>Goes straight into a level: by its number, by the name of one page, or by a page's file anywhere.</summary>
public static class LevelShortcut
{
    /// <summary>Begins the game without the logo, and the level as soon as the home is there.</summary>
    public static void Begin(World world, string level)
    {
        FernWickGame.BeginWithoutLogo(world);
        var events = QGameEventComponent.Create(new Node("Level", world.Kept));
        events.Listen<FirstEnterMain>(entered => world.Post(() =>
        {
            // A page alone plays as level 1, whose lesson would ask for a move that this board doesn't have.
            if (!int.TryParse(level, out _)) QGameRuntime.Instance.GetLogic<QIntroLogic>()?.Node.DestroyNow();
            Start(world, level);
        }));
    }

    /// <summary>Starts the level in a game that is at home.</summary>
    public static void Start(World world, string level)
    {
        int number = int.TryParse(level, out int id) ? id : 0;
        QTableM3Level.Entry? row = QTableManager.Instance.GetM3LevelByID(number);
        List<string> names = row is not null ? LevelFiles.PagesOf(row, withTutorial: true) : [level];
        var files = new LevelFiles(Path.HasExtension(level) ? _ => WholeFile.ReadText(level) : world.Get<ContentFiles>().ReadText);
        QEraseMapData[] pages = [.. names.Select(files.Read)];
        QEventManager.Instance.Send(EraseStartGame.Create(Math.Max(number, 1), pages, new QEraseMapExtraData(pages[^1]), []));
    }
}
