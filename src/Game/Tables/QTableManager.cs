using System.Text.Json;

namespace FernWick.Game;

/// <summary>
/// The configuration tables of the game. They are loaded at the start and again when the player's test group or the
/// content changes; in between nobody writes to them, and any thread may read.
/// </summary>
[TableRegistry]
public sealed partial class QTableManager
{
    // In the order of loading
    readonly QTableM3Element _tableM3Element = new();
    readonly QTableM3Swap _tableM3Swap = new();
    readonly QTableM3Msg _tableM3Msg = new();
    readonly QTableFurnitureGroup _tableFurnitureGroup = new();
    readonly QTableRoom _tableRoom = new();
    readonly QTableIapStore _tableIapStore = new();
    readonly QTableFurnitureType _tableFurnitureType = new();
    readonly QTableItem _tableItem = new();
    readonly QTableFurniture _tableFurniture = new();
    readonly QTableBooster _tableBooster = new();
    readonly QTableAdsVideo _tableAdsVideo = new();
    readonly QTableLevelChest _tableLevelChest = new();
    readonly QTableMonthlySignIn _tableMonthlySignIn = new();
    readonly QTableNewFeature _tableNewFeature = new();
    readonly QTable7daysLogin _table7daysLogin = new();
    readonly QTableStory _tableStory = new();
    readonly QTableStoryContent _tableStoryContent = new();
    readonly QTableString _tableString = new();
    readonly QTableAudio _tableAudio = new();
    readonly QTableM3Level _tableM3Level = new();
    readonly QTableM3Praise _tableM3Praise = new();
    readonly QTableM3Score _tableM3Score = new();
    readonly QTableM3Goal _tableM3Goal = new();
    readonly QTableM3TimesPrice _tableM3TimesPrice = new();
    readonly QTableM3StageWeekly _tableM3StageWeekly = new();
    readonly QTableShare _tableShare = new();
    readonly QTableHouse _tableHouse = new();
    readonly QTableBadWords _tableBadWords = new();
    readonly QTableAdConfig _tableAdConfig = new();
    readonly QTablePlayerName _tablePlayerName = new();
    readonly QTablePopDialog _tablePopDialog = new();
    readonly QTableDailyQuest _tableDailyQuest = new();
    readonly QTableQuestActivityReward _tableQuestActivityReward = new();
    readonly QTableWeeklyChallengeChest _tableWeeklyChallengeChest = new();
    readonly QTableGameConfig _tableGameConfig = new();

    readonly Dictionary<string, Table> _tableDict;

    public QTableManager() => _tableDict = All().ToDictionary(table => table.File);

    /// <summary>The tables of the game that runs on this thread, or else the shared ones.</summary>
    public static QTableManager Instance => OfRunningGame() ?? Shared;

    /// <summary>The tables of the whole process: those of the program's one game, and of boards that are played without a game.</summary>
    public static QTableManager Shared { get; } = new();

    /// <summary>
    /// A hook that finds the running game's tables. The game's set-up provides it, because the tables don't know the engine's worlds.
    /// </summary>
    internal static Func<QTableManager?> OfRunningGame { get; set; } = static () => null;

    /// <summary>What <see cref="QGameTableTools"/> has looked up in these tables.</summary>
    internal TableLookups Lookups { get; set; } = new();

    /// <summary>Gives the text of a content file by its path without extension, or null when there is none.</summary>
    public Func<string, string?> ReadText { get; set; } = _ => null;

    /// <summary>Is told of everything in the tables that can't be used.</summary>
    public Action<string> LogError
    {
        get;
        set
        {
            field = value;
            foreach (var table in _tableDict.Values) table.LogError = value;
        }
    } = Console.Error.WriteLine;

    /// <summary>All tables in the order of loading.</summary>
    public IReadOnlyCollection<Table> Tables => _tableDict.Values;

    /// <summary>The tables that the game needs and that are empty.</summary>
    public IEnumerable<Table> Missing =>
        new Table[] { _tableGameConfig, _tableString, _tableItem, _tableM3Element, _tableM3Msg, _tableM3Level, _tableHouse, _tableRoom }
            .Where(table => table.Count == 0);

    /// <summary>Whether the last start has found and read every table.</summary>
    public bool IsComplete { get; private set; }

    /// <summary>
    /// Loads all tables of a test group, from folder/group or, where the group has none of its own, from folder/0.
    /// A table that can't be read keeps its rows and is named in the log. Ends with done, whatever happens.
    /// </summary>
    public void AddLoadTableTasks(string folder, int group, Action<float> setProgress, Action done)
    {
        int loaded = 0;
        foreach (var table in _tableDict.Values)
            if (Load(table, PathsOf(table, folder, group)))
                setProgress(++loaded / (float)_tableDict.Count);
        IsComplete = loaded == _tableDict.Count;
        done();
    }

    public void ReloadTables(string folder, int group)
    {
        foreach (var table in _tableDict.Values) Load(table, PathsOf(table, folder, group));
    }

    /// <summary>Loads all tables from one folder, as the level editor does.</summary>
    public void LoadTables(string folder)
    {
        foreach (var table in _tableDict.Values) Load(table, $"{folder}/{table.File}_0");
    }

    public void LoadOneTable(string name, string content) => _tableDict[name].LoadTable(content);

    static string[] PathsOf(Table table, string folder, int group)
    {
        string common = $"{folder}/0/{table.File}_0";
        return group == 0 ? [common] : [$"{folder}/{group}/{table.File}_{group}", common];
    }

    /// <summary>Takes the first of the paths that holds a table. Without one, the rows stay as they are.</summary>
    bool Load(Table table, params ReadOnlySpan<string> paths)
    {
        bool found = false;
        foreach (string path in paths)
        {
            if (ReadText(path) is not { } text) continue;
            found = true;
            try
            {
                table.Replace(text);
                return true;
            }
            catch (Exception e) when (e is JsonException or QTableException)
            {
                LogError($"{path}: {e.Message}");
            }
        }
        if (!found) LogError($"Table not found: {table.File}");
        return false;
    }
}
