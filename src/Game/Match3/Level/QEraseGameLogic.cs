using GameEvents;
using static FernWick.Game.QAudioLogic;

namespace QMatch3;

/// <summary>
/// Surrounds the play of a level: opens its dialog, takes the energy, decides how much it helps or hinders the player, and settles
/// how it ended. The run itself belongs to <see cref="QEraseLogic"/>.
/// </summary>
public sealed partial class QEraseGameLogic : QLogicBase
{
    bool _isUnlimitEnergy;          // the level was started while energy was unlimited: none was taken, none is given back
    bool _isM3ClearedWhenEnter;     // no level was left when it was started

    static QM3UserData Record => Player.m3UserData;
    static QTableGameConfig.Entry Config => QGameRuntime.Instance.GameConfig;

    /// <summary>The attempt that is being played.</summary>
    static QEraseRuntimeData? Run => QEraseManager.Instance.eraseController?.eraseRuntime;

    protected override void registerEvents()
    {
        Listen<ErasePlayLevel>(e => StartLevel(e.levelId, e.eraseMapDatas, e.usedItems));
        Listen<ErasePlayChallenge>(e => StartChallenge(e.stageId, e.index, e.eraseMapDatas, e.usedItems));
        Listen<EraseRunWon>(e => WriteWin(e.runtime));
        Listen<UserLoadRemote>(e => ForgetWin(e.userChoice));
        Listen<EraseGameFinish>(e => OnGameFinish(e.runtime, e.success));
        Listen<EraseChallengeFinish>(e => OnChallengeFinish(e.runtime, e.success));
        Listen<ErasePrepare>(e => Prepare(QGameMode.NORMAL, e.levelId, 0));
        Listen<ChallengePrepare>(e => Prepare(QGameMode.CHALLENGE, e.stageId, e.index));
        Listen<GameToHome>(_ => UnlockBoosters());
        Listen<EraseExitGame>(_ => PauseMusic(false));
        Listen<EraseIncreaseMove>(_ => PauseMusic(false));
        Listen<UseBoosterItemDone>(e => OnBoosterUsed(e.success, e.boosterId));
        Listen<PurchaseContinue>(e => OnContinueBought(e.entry, e.mode));
        Listen<EraseChallengeRestart>(e => OnChallengeRestart(e.stageId, e.levelIndex));
        Listen<EraseGameFailed>(e => OnGameFailed(e.levelId, e.exitManually));
        Listen<EraseChallengeFailed>(e => OnChallengeFailed(e.reduceMove, e.flyStep));
        Listen<EraseTryEndGame>(e => OnTryEndGame(e.runtime, e.callback));
        Listen<TryPopDialog>(OnTryPopDialog);
        DefineProperty(() => EraseGameEnergyStatus.Create(_isUnlimitEnergy));
    }

    // ---- Before the level

    void Prepare(QGameMode mode, int id, int index)
    {
        UnlockBoosters();
        QUIManager.Instance.PushDialog(Dialogs.Game_Start_Dialog)?.Init(mode, id, index);
    }

    /// <summary>Boosters come with the levels, each with a few to try it out.</summary>
    internal static void UnlockBoosters()
    {
        using var together = Player.ChangeTogether();
        foreach (QTableBooster.Entry booster in QTableManager.Instance.GetBooster().entries)
        {
            if (Record.IsBoosterUnlocked(booster.Id) || Player.GetLevel() < booster.UnlockLevel) continue;
            Record.UnlockBooster(booster.Id);
            Record.AddBoosterCount(booster.Id, booster.UnlockNum);
        }
    }

    // ---- Start

    void StartLevel(int levelId, QEraseMapData[] pages, string[] usedItems)
    {
        EnergyData energy = Player.energyData;
        _isUnlimitEnergy = energy.hasUnlimitedEnergy;
        if (!_isUnlimitEnergy && energy.curValue < Config.EnterLife)
        {
            Send<ShowEnergyDialog>();
            return;
        }

        _isM3ClearedWhenEnter = IsAllCleared();
        var extraData = new QEraseMapExtraData(pages[^1]) { level = GetLevel(levelId) };
        // Energy and attempt reach the file together, before the first move: a window closed in the level changes nothing.
        using (Player.ChangeTogether())
        {
            CountForQuest(QDailyTaskType.ChanllengeNLevels, 1);
            Record.StartLevel(levelId);
            if (!_isUnlimitEnergy) energy.DecreaseEnergy(Config.EnterM3Energy);
            ChooseHelp(levelId, pages[^1], extraData);
            ChooseDifficulty(levelId, pages[^1], extraData);
            Record.IncreaseLevelFail(levelId);
        }
        Send(EraseStartGame.Create(levelId, pages, extraData, usedItems));
        ReportStart(levelId);
    }

    void StartChallenge(int stageId, int index, QEraseMapData[] pages, string[] usedItems)
    {
        var extraData = new QEraseMapExtraData(pages[^1]) { moveLeft = Player.challengeData.stepLeft };
        Send(EraseStartChallenge.Create(stageId, index, pages, extraData, usedItems));
        ReportChallengeStart(stageId);
    }

    static bool IsAllCleared() =>
        Player.GetLevel() == Player.GetFinishedLevel() && QTableManager.Instance.GetM3Level().entries is [.., var last]
            && last.Id == Player.GetLevel();

    /// <summary>
    /// A level as it is played now. Whoever has won them all stays at the last one; so that it doesn't stay the same, each win brings
    /// another of the later levels in its place, those that repeat an earlier one's page.
    /// </summary>
    public static QTableM3Level.Entry? GetLevel(int levelId)
    {
        QTableM3Level levels = QTableManager.Instance.GetM3Level();
        QTableM3Level.Entry? level = levels.GetEntryByID(levelId);
        if (levelId != Player.GetLevel() || !IsAllCleared()) return level;
        QTableM3Level.Entry[] later = [.. levels.entries.Where(row => row.LevelFile != $"{row.Id}")];
        return later.Length == 0 ? level : later[Record.GetEncores() % later.Length];
    }

    // ---- What start and end share

    /// <summary>The music of the level stops while its result is shown.</summary>
    void PauseMusic(bool pause) => Send(GameEvents.PauseMusic.Create(pause, WhereSwitchMusic.game));

    void CountForQuest(QDailyTaskType type, int count)
    {
        if (QGameTableTools.GetDailyTaskCfg((int)type) is { } quest) Send(DailyTaskProgressAdded.Create(quest.Id, count));
    }

    static void Print(string key, string value) => QGameRuntime.Instance.ConsolePrint(key, value);
}
