using System.Globalization;
using static FernWick.Game.QGameTableTools;
using Product = FernWick.Game.QTableIapStore.Entry;

namespace FernWick.Game;

/// <summary>The offers of one type that the shop shows before it is expanded. Each purchase moves them towards the dearer ones.</summary>
public sealed class QShopShowItems
{
    public const int PacksShown = 2, GemsShown = 4;

    readonly string _type;
    readonly int _showCount;

    /// <summary>All that is on offer, the dearest first.</summary>
    readonly List<Product> _entries;
    readonly List<Product> _showEntries = [];

    public QShopShowItems(string type)
    {
        _type = type;
        _showCount = type is IAP_TYPE_BEGINNER or IAP_TYPE_PACKAGE or IAP_TYPE_LIMITED ? PacksShown : GemsShown;
        _entries =
        [
            .. QTableManager.Instance.GetIapStore().entries
                .Where(row => row.Type == type && row.IsShow == 1 && IsActive(row))
                .OrderByDescending(row => row.PurchaseDollar),
        ];
        Load();
        Fill(_entries.Where(row => row.DefaultShow == 1));
        SortShowEntries();
    }

    public string saveKey => "shop.show.item." + _type;

    static Preferences Stored => World.Current.Get<Preferences>();

    /// <summary>The shown offers in their order, then all others.</summary>
    public List<Product> GetFullList() => [.. _showEntries.OrderBy(row => row.Order), .. _entries.Except(_showEntries)];

    public static void AddPurchase(int id)
    {
        if (QTableManager.Instance.GetIapStoreByID(id) is { } row) new QShopShowItems(row.Type).AddPurchase(row);
    }

    /// <summary>Keeps the offers that cost more than the bought one, and fills up from that one: first upwards, then downwards.</summary>
    public void AddPurchase(Product bought)
    {
        SortShowEntries();
        int kept = _showEntries.TakeWhile(row => row.PurchaseDollar > bought.PurchaseDollar).Count();
        _showEntries.RemoveRange(kept, _showEntries.Count - kept);

        int index = _entries.IndexOf(bought);
        if (index >= 0 && !bought.IsOfferPack()) Fill([bought]);
        Fill(_entries.Take(index).Reverse());
        Fill(_entries.Skip(index + 1));
        Save();
    }

    public void Load()
    {
        string ids = Stored.GetText(saveKey);
        Log.Info($"shop items {_type} load: {ids}");
        _showEntries.Clear();
        foreach (string word in ids.Split(','))
        {
            Product? row = int.TryParse(word, CultureInfo.InvariantCulture, out int id) ? QTableManager.Instance.GetIapStoreByID(id) : null;
            if (row is not null && IsActive(row)) _showEntries.Add(row);
        }
    }

    public void Save()
    {
        string ids = string.Join(',', _showEntries.Select(row => row.Id));
        Log.Info($"shop items {_type} save: {ids}");
        Stored.Set(saveKey, ids);
    }

    /// <summary>
    /// The dearest first; prices less than 0.1 apart count as equal. That isn't transitive, so List.Sort may not be used.
    /// </summary>
    public void SortShowEntries()
    {
        for (int next = 1; next < _showEntries.Count; next++)
            for (int i = next; i > 0 && (int)((_showEntries[i].PurchaseDollar - _showEntries[i - 1].PurchaseDollar) * 10) > 0; i--)
                (_showEntries[i], _showEntries[i - 1]) = (_showEntries[i - 1], _showEntries[i]);
    }

    static bool IsActive(Product row) => IsProductActive(row, QGameRuntime.Instance.userData);

    void Fill(IEnumerable<Product> candidates)
    {
        foreach (Product row in candidates)
            if (_showEntries.Count < _showCount && !_showEntries.Contains(row)) _showEntries.Add(row);
    }
}
