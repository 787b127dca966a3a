/*
 * Turns the start, end and settlement of levels, booster use and challenge stages into records.
 * Most go through Report, whose common parameters already hold level and fixedLevel, so a
 * parameter of the same name here replaces the common one. ReportMilestone bypasses Report and
 * logs a bare record for chosen levels.
 */
using GameEvents;

namespace FernWick.Game;

/// <summary>The analytics records of levels and of the weekly challenge's stages.</summary>
public sealed partial class QBiLogic
{
    /// <summary>When a won level is reported, the player's own level has gone up already.</summary>
    static int LevelBefore => Player.GetLevel() - 1;

    void ListenToLevels()
    {
        Listen<EraseStartGame>(e => ReportMilestone("start_level", e.levelId));
        Listen<QGF_EndLevel>(e => ReportMilestone("end_level", e.level));
        // LevelBefore is read when the event arrives, so a win must be sent after the level has
        // gone up: a player now at 12 is reported with 11. On a loss fixedLevel is null, which
        // Report skips, so the common fixedLevel, the current level, stays in the record.
        Listen<QGB_SendSettleLevelBi>(e => Report("play_level",
            ("level", LevelBefore), ("fixedLevel", e.success ? LevelBefore : null), ("level_result", e.success ? "success" : "fail"),
            ("playTime", e.playTime), ("coinAward", e.coinAward), ("moveLeft", e.moveLeft), ("moveLeftAward", e.moveLeftAward),
            ("energyAfter", e.energyAfter), ("coinAfter", e.coinAfter), ("levelStartTime", e.levelStartTime), ("flag", e.flag),
            ("easyMode", e.easyMode)));
        Listen<QGB_SendClaimCoinBi>(e => Report("coin_gain",
            ("level", LevelBefore), ("fixedLevel", LevelBefore), ("coinAfter", e.coinAfter), ("coinAward", e.coinAward),
            ("reason", "level")));
        Listen<QGB_SendBoosterUseBi>(e => Report("booster_use",
            ("levelType", e.levelType), ("levelId", e.levelId), ("flag", e.flag), ("itemType", e.itemType), ("beforeNum", e.beforeNum),
            ("afterNum", e.afterNum)));
        Listen<QGB_SendM3DifficultyBi>(e => Report("m3_difficulty",
            ("level", LevelBefore), ("fixedLevel", LevelBefore), ("difficulty", e.difficulty), ("challengeTimes", e.challengeTimes),
            ("changeAbility", e.changeAbility), ("afterAbility", e.afterAbility)));
        // The stage has a name of its own, which leaves the common level, the player's, in the
        // record.
        Listen<QGB_SendWeeklyChallenge>(e => Report("weekly_challenge",
            ("level_result", e.levelResult), ("playTime", e.playTime), ("levelStartTime", e.levelStartTime), ("flag", e.flag),
            ("stage", e.level), ("useSteps", e.useSteps), ("afterSteps", e.afterSteps), ("buyTimes", e.buyTimes),
            ("ticketAward", e.ticketAward), ("ticketAfter", e.ticketAfter)));
    }

    /// <summary>Reports only the level's number; milestones get sparser the further the player gets.</summary>
    static void ReportMilestone(string name, int level)
    {
        // Takes 0 to 50, then multiples of 5 up to 100, then the single levels named: 55 and 99
        // are recorded, 52 and 105 aren't, and nothing is after 999.
        bool isRecorded = level is (>= 0 and <= 50) or 99 or 199 or 299 or 499 or 999 || (level is > 50 and <= 100 && level % 5 == 0);
        if (isRecorded) QTrackingManager.Instance.LogEvent(name, 0, new() { ["level"] = level });
    }
}
