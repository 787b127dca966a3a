namespace FernWick.Game;

/// <summary>Levels count on without a gap, and each of their pages can be played.</summary>
sealed class LevelRules : ContentRules
{
    /// <summary>Later rows would be loaded twice.</summary>
    const int MostLevels = 299;

    readonly HashSet<string> _played = [];

    public override void Check()
    {
        for (int i = 0; i < Tables.GetM3Level().Count; i++)
        {
            var level = Tables.GetM3Level().entries[i];
            if (level.Id != i + 1 || level.Id > MostLevels) Fault(level, "id", $"levels count from 1 without a gap, up to {MostLevels}");
            if (level.StandardPassRate is <= 0 or > 1) Fault(level, "standard_pass_rate", "must be above 0 and at most 1");
            CheckPage(level, "level_file", level.LevelFile);
            for (int page = 0; page < level._TutorialLevelFileCount; page++)
                if (!string.IsNullOrEmpty(level._TutorialLevelFile[page])) CheckPage(level, $"tutorial_level_file_{page + 1}", level._TutorialLevelFile[page]);
        }
        foreach (var stage in Tables.GetM3StageWeekly().entries)
            for (int page = 0; page < stage._M3FileCount; page++) CheckPage(stage, $"m3_file_{page + 1}", stage._M3File[page]);

        foreach (string file in Directory.EnumerateFiles(Path.Combine(Files.Root, "Levels"), "*.json"))
            if (!_played.Contains(Path.GetFileNameWithoutExtension(file))) Fault($"Levels/{Path.GetFileName(file)}: no level plays this page");
    }

    void CheckPage(TableRow row, string column, string? page)
    {
        if (!_played.Add(page ?? "")) return;
        if (Files.ReadText($"Levels/{page}.json") is not { } text) Fault(row, column, $"there is no page Levels/{page}.json");
        else
            try
            {
                LevelPages.Read(text, $"Levels/{page}.json");
            }
            catch (FormatException e)
            {
                Fault(e.Message);
            }
    }
}
