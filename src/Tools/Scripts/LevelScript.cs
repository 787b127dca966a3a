using System.Globalization;
using QMatch3;

namespace FernWick.Tools;

/// <summary>
/// Adds the script word "play": the level on the screen is won or lost, with the bot's moves given as real pointer input. "play badly" most
/// likely loses it.
/// </summary>
public sealed class LevelScript : IScriptWords
{
    const string Look = "wait 0.1";
    const int MostTaughtLooks = 100;

    public IEnumerable<string>? Read(string line) => line switch
    {
        "play" => Play(ChooseMove),
        "play badly" => Play(ChooseBadMove),
        _ => null,
    };

    static IEnumerable<string> Play(Func<QEraseMapController, QBotAI.AIMove?> choose)
    {
        yield return $"until {nameof(QEraseGameDialog)}";
        int taughtLooks = 0;
        while (QEraseManager.Instance.eraseController is { } level && !IsDecided(level))
        {
            // A lesson lets nothing through but the move that it shows.
            taughtLooks = LessonScript.Gesture() is null ? 0 : taughtLooks + 1;
            if (taughtLooks > MostTaughtLooks) yield return "expect no guideNode";
            if (!IsPlayersTurn(level) || choose(level) is not { } move)
            {
                yield return Look;
                continue;
            }
            string from = PlaceOf(level, move.coFrom);
            if (move.type == QBotAI.AIMoveType.TAP)
            {
                yield return $"click {from}";
                yield return $"click {from}";
            }
            else yield return $"drag {from} {PlaceOf(level, move.coTo)}";
            yield return Look;
        }
    }

    /// <summary>Whether the level is over; a won page that another follows doesn't count.</summary>
    static bool IsDecided(QEraseMapController level)
    {
        if (level.eraseMapBoard.isMoving) return false; // to the next page, which hasn't begun
        QEraseRuntimeData run = level.eraseRuntime;
        return run.goal.IsTargetFinished() ? !run.HasNextPage() : run.IsLevelEnded();
    }

    public static bool IsPlayersTurn(QEraseMapController level) =>
        QUIManager.Instance.GetTop() is QEraseGameDialog && level.CanUserBooster();

    static QBotAI.AIMove? ChooseMove(QEraseMapController level) => AskBot(level).GetMove();

    /// <summary>Prefers a match high on the board, which sets off few cascades.</summary>
    static QBotAI.AIMove? ChooseBadMove(QEraseMapController level) =>
        AskBot(level).AllPossibleMoves().Where(move => move.type == QBotAI.AIMoveType.SWAP).MaxBy(move => move.coFrom.y);

    /// <summary>A bot for the level as it stands.</summary>
    public static QBotAI AskBot(QEraseMapController level)
    {
        var bot = new QBotAI(true);
        bot.Init(level.eraseFlow);
        return bot;
    }

    static string PlaceOf(QEraseMapController level, QCoordinate cell)
    {
        Vector2 place = level.eraseMapBoard.Coordinate2WordPos(cell.x, cell.y);
        return string.Create(CultureInfo.InvariantCulture, $"{place.X:0.#} {place.Y:0.#}");
    }
}
