using System.Collections.Concurrent;

namespace FernWick.Game;

/// <summary>Answers that are searched for once, and kept until the tables are loaded anew.</summary>
sealed class TableLookups
{
    public ConcurrentDictionary<(QUserData.ItemType Type, string Param), int> ItemIds { get; } = new();
    public QTableIapStore.Entry[]? BeginnerPacks { get; set; }
}
