using System.Text.Json;
using QMatch3;

namespace QMatch3Editor;

/// <summary>Headless games of the bot. They touch nothing of the screen, so they run on other threads.</summary>
static class BotRuns
{
    /// <summary>Plays the page to its end. Against time the bot is as slow as with --bot.</summary>
    /// <param name="file">The page's file, which tells whether a level from before the plane meter plays it. Null for a new page.</param>
    public static QBotTask Play(QEraseMapData page, string? file, string[]? boosters, bool successMode, int seed)
    {
        QEraseRandom.SetSeed(seed);
        QPatternHelper.Reset();
        var game = new QBotTask(page, boosters, successMode)
        {
            SecondsPerMove = BotSeries.SecondsPerMove,
            HasPlaneMeter = file is null || LevelFiles.HasPlaneMeter(Path.GetFileNameWithoutExtension(file)),
        };
        game.Run();
        return game;
    }

    /// <summary>
    /// Plays a page file once with more moves. Gives the batch report's line, or null for a page that passed or counts time.
    /// </summary>
    public static string? TryLevel(string path, int addedMoves, int seed)
    {
        string name = Path.GetFileNameWithoutExtension(path);
        try
        {
            QEraseMapData page = PageFile.Read(path);
            if (page.mode == QMapMode.TIME) return null;
            page.limit += addedMoves;
            QBotTask game = Play(page, path, null, successMode: true, seed);
            return game.isSuccess ? null : $"fileName: {name} not pass score{game.score} shuffCount{game.shuffCount}";
        }
        catch (Exception e) { return $"fileName: {name} not pass {Reason(e)}"; }
    }

    /// <summary>Runs a check script on the page beside it. Gives what the list of failures says of it, or null when it passed.</summary>
    public static string? TryScript(string path)
    {
        try
        {
            QUnitTestData script = QUnitTestData.Read(PageFile.ReadText(path));
            if (script.actions is null || script.goals is null) throw new FormatException("A script needs 'actions' and 'goals'.");
            QEraseMapData page = PageFile.Read(PageFile.PathIn(Path.GetDirectoryName(path)!, script.levelName));
            QPatternHelper.Reset();
            return new QUnitRunner(page, script).Run() ? null : script.description ?? Path.GetFileName(path);
        }
        catch (Exception e) { return $"{Path.GetFileName(path)}: {Reason(e)}"; }
    }

    // A name that a script misspells comes as an ArgumentException.
    static string Reason(Exception e)
    {
        if (!PageFile.IsBadInput(e) && e is not (JsonException or ArgumentException)) Log.Exception(e);
        return e.Message.ReplaceLineEndings("; ");
    }
}
