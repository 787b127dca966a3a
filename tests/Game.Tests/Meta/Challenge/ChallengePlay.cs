using QMatch3;

namespace FernWick.Game.Tests;

/// <summary>
/// Words for the weekly challenge. Its purse holds 150 moves, a rest of two hours or 30 gems bring 20, and a stage's moves are bought back
/// for 30 gems. Here every stage plays one short page.
/// </summary>
static class ChallengePlay
{
    public const int Purse = 150, Gems = 500, ThisWeek = 20260605;

    /// <summary>The game day begins at 5:00 UTC.</summary>
    public static readonly DateTime Opening = new(2026, 6, 5, 5, 0, 0, DateTimeKind.Utc), Closing = Opening.AddDays(3);

    /// <summary>Friday noon, before the player has looked at the challenge.</summary>
    public static TestOptions Friday => new()
    {
        Date = Opening.AddHours(7),
        Level = 30,
        Record = record => record.ModifyGems(Gems - record.GetGems()),
        Services = world => world.Provide(new AdNetworks()),
        Tables =
        {
            ["m3_stage_weekly"] = rows =>
            {
                foreach (var row in rows)
                    for (int page = 1; page <= 10; page++) row![$"m3_file_{page}"] = "1";
            },
        },
    };

    public static TestOptions Begun(int position = 0, int moves = Purse, int id = ThisWeek) => Friday with
    {
        Record = record =>
        {
            Friday.Record!(record);
            record.challengeData.OpenNewChallenge(id, moves);
            record.challengeData.isNew = false;
            record.challengeData.SetPosition(position);
        },
    };

    extension(TestGame game)
    {
        public QUserChallengeData Challenge => game.Record.challengeData;
        public QEraseMapController Board => game.Find<QEraseManager>()!.eraseController!;

        public TestGame OpenMap() => game.Press("challenge").UntilMap();
        public TestGame UntilMap() => game.Until(() => game.Top is QMainWeeklyChallengeDialog).Wait(3);
        public TestGame StartStage() => game.Press("playStage").Wait(3).Press("playButton").UntilTurn();
        public TestGame PassTo(DateTime time) => game.Pass(time - game.Clock.UtcNow);

        public TestGame UntilTurn() =>
            game.Until(() => QEraseManager.Instance.eraseController is { } board && LevelScript.IsPlayersTurn(board), 30);

        /// <summary>Makes a move that doesn't win.</summary>
        public TestGame Move(double seconds = 1)
        {
            QEraseMapController board = game.UntilTurn().Board;
            var move = LevelScript.AskBot(board).AllPossibleMoves().First(move => move.type == QBotAI.AIMoveType.SWAP);
            Vector2 from = board.eraseMapBoard.Coordinate2WordPos(move.coFrom.x, move.coFrom.y);
            Vector2 to = board.eraseMapBoard.Coordinate2WordPos(move.coTo.x, move.coTo.y);
            return game.Run(FormattableString.Invariant($"drag {from.X} {from.Y} {to.X} {to.Y}")).Wait(seconds);
        }

        /// <summary>Plays the stage on the screen and goes back to the map; gives the moves that it took.</summary>
        public int WinStage()
        {
            game.Run("play").Until<QM3WeeklyLevelCompleteDialog>(40);
            int moves = game.Board.eraseRuntime.moveUsed;
            game.Wait(1).PressBack().UntilMap();
            return moves;
        }

        /// <summary>Takes the free card of the gift at which the player stands.</summary>
        public TestGame PickCard()
        {
            game.Send(GameEvents.ChallengeOpenNode.Create(QChallengeHelper.GetCurrentNode())).Until<QMainChestOpenDialog>();
            return game.Wait(3).Press("card1").Wait(1);
        }
    }
}
