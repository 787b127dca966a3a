using GameEvents;
using static FernWick.Game.QUserData;

namespace FernWick.Support;

/// <summary>
/// Keeps the player's accounts beside the game: prices as the screen has shown them, gifts as the game announces them on the bus.
/// So it finds a wrong payment and a gift that doesn't arrive. Whether a gift was due, and of that size, the features' own tests check.
/// </summary>
public sealed class Ledger
{
    readonly Dictionary<ItemType, long> _due = new() { [ItemType.COIN] = 0, [ItemType.GEM] = 0, [ItemType.TICKET] = 0 };
    readonly Dictionary<int, int> _beauty = [];
    readonly HashSet<int> _presents = [];
    readonly SortedDictionary<string, Dictionary<ItemType, long>> _earned = new(StringComparer.Ordinal);

    /// <summary>All that was given, by the source that the game names.</summary>
    public IReadOnlyDictionary<string, Dictionary<ItemType, long>> Earned => _earned;

    /// <summary>How many levels were won, and what the last of them has paid.</summary>
    public int Wins { get; private set; }
    public int LevelReward { get; private set; }

    /// <summary>Each game of the same player tells it of what it gives.</summary>
    public void Listen(QEventManager events)
    {
        events.Listen<FinishM3Level>(_ => (Wins, LevelReward) = (Wins + 1, 0));
        events.Listen<UserAddItem>(e =>
        {
            if (e.slot == "m3_win") LevelReward += e.count; // the bonus is paid by itself
            Give(e.itemType, e.itemId, e.count, e.slot);
        });
        events.Listen<UserAddItemWithAnim>(e => Give(e.itemType, e.itemId, e.count, e.slot));
    }

    void Give(ItemType type, int itemId, int count, string source)
    {
        QUserDataLogic.ResolveItemInfo(ref type, ref itemId);
        if (type == ItemType.FURNITURE && int.TryParse(QTableManager.Instance.GetItemByID(itemId)?.TypeParam, out int furniture))
            _presents.Add(furniture);
        Enter(type, count);
        if (count == 0 || !_due.ContainsKey(type)) return;
        _earned.TryAdd(source, []);
        _earned[source][type] = _earned[source].GetValueOrDefault(type) + count;
    }

    public void Enter(ItemType type, long count)
    {
        if (_due.ContainsKey(type)) _due[type] += count;
    }

    /// <summary>A piece of furniture was chosen; the beauty of its place never falls.</summary>
    public void Furnish(int group, int beauty) => _beauty[group] = Math.Max(beauty, _beauty.GetValueOrDefault(group));

    /// <summary>What differs from the player's record; empty when all of it agrees.</summary>
    public string Compare(QUserData record)
    {
        var faults = new List<string>();
        Check("coins", _due[ItemType.COIN], record.GetCoins());
        Check("gems", _due[ItemType.GEM], record.GetGems() + record.GetGemsDelay());
        Check("tickets", _due[ItemType.TICKET], record.GetTickets());
        Check("beauty", _beauty.Sum(place => Math.Max(place.Value, BeautyOfPresents(place.Key))), record.ownedHouses.beautyValue);
        return string.Join(", ", faults);

        void Check(string what, long due, long found)
        {
            if (due != found) faults.Add($"{found} {what} instead of {due}");
        }
    }

    /// <summary>Other pieces for the same place that the player was given.</summary>
    int BeautyOfPresents(int group) => _presents.Where(furniture => QGameTableTools.FindGroupForFurniture(furniture)?.Id == group)
        .Max(furniture => QTableManager.Instance.GetFurnitureByID(furniture)?.Beauty) ?? 0;

    /// <summary>Goes on from the record, so that one fault isn't told again and again.</summary>
    public void Accept(QUserData record)
    {
        (_due[ItemType.COIN], _due[ItemType.GEM], _due[ItemType.TICKET]) =
            (record.GetCoins(), record.GetGems() + record.GetGemsDelay(), record.GetTickets());
        _beauty.Clear();
        foreach (QFurnitureGroupData group in GroupsOf(record))
            if (group.isFurnished) _beauty[group.id] = group.beautyValue;
    }

    public static IEnumerable<QFurnitureGroupData> GroupsOf(QUserData record) =>
        record.ownedHouses.houses.SelectMany(house => house.rooms).SelectMany(room => room.furnitureGroups);
}
