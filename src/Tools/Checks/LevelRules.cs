namespace FernWick.Tools;

/// <summary>Levels count on without a gap, and each of their pages can be played.</summary>
sealed class LevelRules : ContentRules
{
    /// <summary>Later rows would be loaded twice.</summary>
    const int MostLevels = 299;

    readonly Dictionary<string, QMatch3.QEraseMapData?> _played = [];

    public override void Check()
    {
        for (int i = 0; i < Tables.GetM3Level().Count; i++)
        {
            var level = Tables.GetM3Level().entries[i];
            if (level.Id != i + 1 || level.Id > MostLevels) Fault(level, "id", $"levels count from 1 without a gap, up to {MostLevels}");
            if (level.StandardPassRate is <= 0 or > 1) Fault(level, "standard_pass_rate", "must be above 0 and at most 1");
            var pages = new List<QMatch3.QEraseMapData?>();
            for (int page = 0; page < level._TutorialLevelFileCount; page++)
                if (!string.IsNullOrEmpty(level._TutorialLevelFile[page]))
                    pages.Add(CheckPage(level, $"tutorial_level_file_{page + 1}", level._TutorialLevelFile[page]));
            pages.Add(CheckPage(level, "level_file", level.LevelFile));
            foreach (string fault in LevelPageReview.OfLevel([.. pages.OfType<QMatch3.QEraseMapData>()])) Fault(level, "level_file", fault);
        }
        foreach (var stage in Tables.GetM3StageWeekly().entries)
            for (int page = 0; page < stage._M3FileCount; page++) CheckStagePage(stage, $"m3_file_{page + 1}", stage._M3File[page]);

        foreach (string file in Directory.EnumerateFiles(Path.Combine(Files.Root, "Levels"), "*.json"))
            if (!_played.ContainsKey(Path.GetFileNameWithoutExtension(file)))
                Fault($"Levels/{Path.GetFileName(file)}: no level plays this page");
    }

    void CheckStagePage(TableRow stage, string column, string? name)
    {
        if (CheckPage(stage, column, name) is { } page && (page.mode != QMatch3.QMapMode.MOVE || page.IsCoinLevel()))
            Fault(stage, column, $"page {name} has no goal to reach with the challenge's moves");
    }

    /// <summary>A page's own faults are told once, however many rows play it.</summary>
    QMatch3.QEraseMapData? CheckPage(TableRow row, string column, string? name)
    {
        if (!_played.TryGetValue(name ?? "", out var page)) _played[name ?? ""] = page = ReadPage(row, column, name);
        return page;
    }

    QMatch3.QEraseMapData? ReadPage(TableRow row, string column, string? name)
    {
        string file = $"Levels/{name}.json";
        if (Files.ReadText(file) is not { } text)
        {
            Fault(row, column, $"there is no page {file}");
            return null;
        }
        try
        {
            var page = LevelPages.Read(text, file);
            foreach (string fault in LevelPageReview.Of(page)) Fault($"{file}: {fault}");
            if (LevelPages.Write(page) != text) Fault($"{file}: isn't in the level editor's form; open it there and save it");
            return page;
        }
        catch (FormatException e)
        {
            Fault(e.Message);
            return null;
        }
    }
}
