/*
 * Plays the game as a newcomer, one small act for each call of Act. A gesture that the lesson asks
 * for comes first; without a running lesson, ActOn chooses by the dialog on top, provided that it
 * is fully open and not closing. In other cases the call does nothing, and the caller has to let
 * time pass and call again. Choices between ways are drawn from the Random that the caller passes
 * in.
 */
using System.Numerics;
using FernWick.Engine;
using FernWick.Game;
using FernWick.Tools;
using QMatch3;

namespace FernWick.Bench;

/// <summary>A newcomer who does what a lesson asks and nothing else while one runs. Between lessons it furnishes and plays.</summary>
/// <param name="patienceSeconds">How long it waits at home for somebody to speak, before it does anything by itself.</param>
sealed class Pupil(TestGame game, Random random, double patienceSeconds)
{
    static readonly TimeSpan Rest = TimeSpan.FromHours(4);

    Finger Finger => new(game.World, game.Step);

    /// <summary>Does one thing, or nothing when it is time to wait.</summary>
    public void Act()
    {
        if (LessonScript.Gesture() is var (from, to)) Touch(from, to);
        else if (!QIntroManager.Instance.IsIntroRunning && game.Top is { isPushed: true, isClosing: false } top) ActOn(top);
    }

    void Touch(Vector2 from, Vector2 to)
    {
        // A gesture that ends where it began is a tap.
        if (from == to) Finger.Click(from);
        else Finger.Drag(from, to);
    }

    void ActOn(QGameDialogBase top)
    {
        switch (top)
        {
            case QMainDialog home: ActAtHome(home); break;
            case QEraseGameDialog hud: Move(hud); break;
            case QM3PregameDialog start: Finger.Press(start.playButton.Node); break;
            // Applies only while the energy is below the cost of a level: the game is then
            // restarted with a rest of four hours. With enough energy the same dialog falls
            // through to Leave.
            case QMainEnergyDetailsDialog when game.Record.energyData.curValue < QGameRuntime.Instance.GameConfig.EnterLife:
                game.Restart(Rest);
                break;
            case QMainAndroidQuitDialog: Finger.PressBack(); break;
            default: Leave(top.Node); break;
        }
    }

    void ActAtHome(QMainDialog home)
    {
        // Gives a story or lesson the time to appear. If one does, home is left alone and the next
        // Act deals with it.
        if (game.ComesTrue(() => game.Top != home || QIntroManager.Instance.IsIntroRunning, patienceSeconds)) return;
        if (home.uiBackgroundPanelAll.ActiveSelf) return;
        bool isDone = game.Panel<QDecorationPanelBase>() switch
        {
            QDecorationBuyPanel offer => random.Next(4) > 0 && Finger.Press(offer.Node.FindDeep("buy")),
            QDecorationSelectPanel styles => random.Next(4) > 0 && Keep(styles),
            _ => OpenPlace(home) || Finger.Press(home.uiMatch3),
        };
        // An offer is declined once in four times, and a third of those refusals press the back
        // key, so about one in twelve. Otherwise the panel stays open for the next Act.
        if (!isDone && random.Next(3) == 0) Finger.PressBack();
    }

    /// <summary>
    /// Chooses the second style, then confirms; if the first press fails, the second isn't tried.
    /// </summary>
    bool Keep(QDecorationSelectPanel styles) => Finger.Press(styles.furnitureGroup[1].root) && Finger.Press(styles.button.Node);

    bool OpenPlace(QMainDialog home)
    {
        List<QFurnitureGroupView> places = [];
        home.roomParentNode.GetAllBelow(places);
        // A decorated place is wanted whatever its price. Others must be affordable, except that
        // one try in twenty goes for a place that is too dear.
        bool IsWanted(QFurnitureGroupData? place) => place is { iconShowing: true, entry: { PriceType: PriceType.Coins } row }
            && (place.decorated || row.PriceNum <= game.Record.GetCoins() || random.Next(20) == 0);
        return places.Exists(place => IsWanted(place.Data) && Finger.Press(place.icon_button.Node));
    }

    void Move(QEraseGameDialog hud)
    {
        if (QEraseManager.Instance.eraseController is not { } level) return;
        QM3BoosterBtn? aimed = hud.GetBoosterBtnById(hud.boosterId);
        // With a booster chosen, its icon is pressed if that is possible; otherwise the act goes
        // on and aims the booster at the cell that the bot names.
        if (aimed is not null && Finger.Press(aimed.GetSubBooster(0).Find("icon"))) return;
        // The check of the turn is skipped while a booster is being aimed.
        if ((aimed is null && !LevelScript.IsPlayersTurn(level)) || LevelScript.AskBot(level).GetMove() is not { } move) return;
        Vector2 PlaceOf(QCoordinate cell) => level.eraseMapBoard.Coordinate2WordPos(cell.x, cell.y);
        Vector2 from = PlaceOf(move.coFrom);
        if (aimed is not null) game.Click(from);
        else if (move.type == QBotAI.AIMoveType.TAP) game.Click(from).Click(from);
        else Finger.Drag(from, PlaceOf(move.coTo));
    }

    /// <summary>By the back key or by any button: a story or a question wants one.</summary>
    void Leave(Node dialog)
    {
        List<Button> buttons = [];
        dialog.GetAllBelow(buttons);
        buttons.RemoveAll(button => !Finger.CanPress(button.Node));
        // Half of the time it goes back even if there are buttons; with none left, back is the
        // only way.
        if (buttons.Count == 0 || random.Next(2) == 0) Finger.PressBack();
        else Finger.Press(buttons[random.Next(buttons.Count)].Node);
    }
}
