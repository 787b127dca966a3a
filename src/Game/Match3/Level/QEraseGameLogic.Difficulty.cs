namespace QMatch3;

/// <summary>Dynamic difficulty: levels help a player who keeps failing, and ask a little more of one who wins easily.</summary>
public sealed partial class QEraseGameLogic
{
    const float LargestAbility = 3;

    /// <summary>How well a win went, by the attempts that it took.</summary>
    public enum M3Performence { EXCELLENT, GOOD, NORMAL, SOSO, BAD, TERRIBLE }

    /// <summary>After some failures more of the wanted colours fall. The attempt that begins isn't counted yet.</summary>
    static void ChooseHelp(int levelId, QEraseMapData page, QEraseMapExtraData extraData)
    {
        int playCount = Record.GetPlayCount(levelId), failures = playCount - Record.GetNoProtectFaillCount(levelId);
        int enough = extraData.level?.ConstantFailTimes ?? 0;
        if (enough >= 1 && failures >= enough) extraData.OpenProtect();

        Print("m3protect", extraData.hasLevelProtect ? "has protect: " + DescribeWeights(page, extraData) : "no protect!");
        Print("m3(win,fail)", $"{Record.GetWinCount()},{playCount}");
        Print("m3(failForProtect)", $"{failures}");
    }

    static string DescribeWeights(QEraseMapData page, QEraseMapExtraData extraData) => page.creators.Count == 0 ? "" : string.Concat(
        page.creators[0].elements
            .Where(entry => Enum.TryParse(entry.k, out QElementName name) && extraData.defaultDropWeightModify.ContainsKey(name))
            .Select(entry => $"{entry.k}: {entry.v}->{extraData.defaultDropWeightModify[Enum.Parse<QElementName>(entry.k)]} "));

    /// <summary>Takes some moves away from a good player.</summary>
    static void ChooseDifficulty(int levelId, QEraseMapData page, QEraseMapExtraData extraData)
    {
        int openLevel = Config.M3DifficultyOpenLevel;
        if (page.IsCoinLevel()) Print("m3difficulity", "this is coin level!");
        else if (levelId <= openLevel || extraData.level is not { } level)
            Print("m3difficulity", $"Open At: {openLevel}");
        else
        {
            float ability = Record.GetAbility();
            extraData.difficulty = GetDifficulty(level, ability);
            extraData.AdjustMove(extraData.difficulty >= 1 ? -level.GetDifficultyMoveReduceByIndex(extraData.difficulty - 1) : 0);
            Print("m3difficulity",
                $"ability: {ability} level: {extraData.difficulty} move: {page.limit} -> {page.limit + extraData.moveDelta}");
        }
    }

    public static int GetDifficulty(QTableM3Level.Entry level, float ability) =>
        Math.Clamp((int)(ability + 0.5f), 0, level._DifficultyMoveReduceCount);

    /// <param name="count">The attempts at the level, the winning one included.</param>
    public static M3Performence GetPerformence(QTableM3Level.Entry level, int count)
    {
        int failures = level.ConstantFailTimes;
        float rate = level.StandardPassRate;
        if (count > failures + 2) return M3Performence.TERRIBLE;
        if (count > failures) return M3Performence.BAD;
        if ((int)MathF.Ceiling(1.1f / rate) < count) return M3Performence.SOSO;
        if (rate <= 0.250001f && (int)MathF.Floor(0.250001f / rate) >= count) return M3Performence.EXCELLENT;
        if (rate > 0.450001f) return M3Performence.NORMAL;
        return count < (int)MathF.Floor(0.90001f / rate) ? M3Performence.GOOD : M3Performence.NORMAL;
    }

    public static float GetAbilityDt(QTableM3Level.Entry level, int count)
    {
        float expected = 1 / level.StandardPassRate, ease = (expected - count) / expected;
        return GetPerformence(level, count) switch
        {
            M3Performence.EXCELLENT => ease >= 0.95f ? 0.25f : 0.25f * ease,
            M3Performence.GOOD => 0.25f * ease,
            M3Performence.NORMAL => 0,
            M3Performence.TERRIBLE => MathF.Max(0.4f * ease, -0.5f),
            _ => MathF.Max(0.3f * ease, -0.5f),
        };
    }

    /// <summary>Runs after a win, before the level's count of attempts is reset. The change; null if the win doesn't count.</summary>
    static float? UpdateUserAbility(QEraseRuntimeData run)
    {
        if (run.goal.IsCoinGoal || run.levelId < Config.M3DifficultyOpenLevel || run.level is not { } level) return null;
        if (GameUtils.FloatEqual(level.StandardPassRate, 0))
        {
            Print("ability", "pass rate is 0, no need to update!");
            return null;
        }
        int count = Record.GetPlayCount(run.levelId);
        float before = Record.GetAbility(), after = Round(Math.Clamp(before + GetAbilityDt(level, count), 0, LargestAbility));
        Record.SetAbility(after);
        M3Performence performance = GetPerformence(level, count);
        Print("ability", $"PlayCount: {count} Performence: {performance}({(int)performance}) Ability: {before}->{after}");
        return Round(after - before);
    }

    static float Round(float value) => MathF.Round(value, 5, MidpointRounding.AwayFromZero);
}
