using QMatch3;

namespace GameEvents;

// ---- From the play button to the board

[Event] public partial class ErasePrepare(int levelId);
[Event] public partial class ErasePlayLevel(int levelId, QEraseMapData[] eraseMapDatas, string[] usedItems);
[Event] public partial class ErasePlayChallenge(int stageId, int index, QEraseMapData[] eraseMapDatas, string[] usedItems);
[Event]
public partial class EraseStartChallenge(int stageId, int index, QEraseMapData[] mapDatas,
    QEraseMapExtraData extraData, string[] usedItems);

[Event]
public partial class EraseStartGame(int levelId, QEraseMapData[] mapDatas, QEraseMapExtraData? extraData, string[] usedItems, bool isEditor)
{
    public static EraseStartGame Create(int levelId, QEraseMapData[] mapDatas, QEraseMapExtraData extraData, string[] usedItems) =>
        Create(levelId, mapDatas, extraData, usedItems, isEditor: false);

    public static EraseStartGame CreateEditor(int levelId, QEraseMapData mapData, string[] usedItems) =>
        Create(levelId, [mapData], null, usedItems, isEditor: true);
}

[Event] public partial class ShowLockLevelTip(QRoomData roomData, QTableRoom.Entry lockEntry);
[Event] public partial class ShowEnergyDialog;                                  // listeners receive null

// ---- Play

[Event] public partial class EraseAction(QEraseActionType eventType, QCoordinate coordinate, QDirection direction);

/// <summary>Lets only these kinds of input through to the board.</summary>
[Event]
public partial class EraseSetActionAllowed(uint mask)
{
    public static EraseSetActionAllowed Create(params ReadOnlySpan<QEraseActionType> actions)
    {
        uint mask = 0;
        foreach (QEraseActionType action in actions) mask |= (uint)action;
        return Create(mask);
    }
}

[Event] public partial class EraseLevelOperated;                                // the player's first move of the level
[Event] public partial class EraseWaitForInput;
[Event] public partial class GameMatchWaitForInput;
[Event] public partial class GameMatchAnimDone;
[Event] public partial class SwapFinish;
[Event] public partial class DoubleTapFinish;
[Event] public partial class GameLevelPageStarted(string levelPageId);
[Event] public partial class GameTargetDisplayDialogClosed;
[Event] public partial class EraseIncreaseTargetDisplay(QLvTarget target);      // a collected piece has reached its counter
[Event] public partial class EraseIncreaseTargetNeedDisplay(QLvTarget target);  // the goal has grown
[Event] public partial class EraseCoinExplore(QEraseElement element);
[Event] public partial class EraseMagicExplore(QEraseElement element);
[Event] public partial class GoldMultiply(int multiply);

// ---- Boosters and continues

[Event] public partial class EraseBoosterItemExpanded;
[Event] public partial class UseBoosterItemDone(bool success, string boosterId);
[Event] public partial class BoosterChange(string boosterId, int changeCount);  // negative when spent

/// <summary>The player buys no continue. True is the answer when a video gives a free one, maybe much later.</summary>
[Event] public partial class EraseTryEndGame(QEraseRuntimeData runtime, Action<bool> callback);

[Event] public partial class PurchaseContinue(QTableM3TimesPrice.Entry entry, QMapMode mode);
[Event] public partial class AddMoveOrTime;
[Event] public partial class EraseIncreaseMove(int move, string[] booster);     // moves, or seconds

// ---- The end of a level

[Event] public partial class EraseGameEnergyStatus(bool isUnlimited);           // a property of the running level
[Event] public partial class EraseRunWon(QEraseRuntimeData runtime);            // before its banner comes; the result follows later
[Event] public partial class EraseGameFinish(QEraseRuntimeData runtime, bool success);
[Event] public partial class EraseGameFailed(int levelId, bool exitManually);
[Event] public partial class EraseChallengeFinish(QEraseRuntimeData runtime, bool success);
[Event] public partial class EraseChallengeFailed(bool reduceMove, bool flyStep);
[Event] public partial class EraseChallengeRestart(int stageId, int levelIndex);
[Event] public partial class EraseEndGame;                                      // listeners receive null
[Event] public partial class EraseExitGame(QEraseRuntimeData runtime);
[Event] public partial class FinishM3Level(int level);
[Event] public partial class QGF_EndLevel(int level);
[Event] public partial class IsInGame(Action<bool> callback);
