using System.Collections.Concurrent;

namespace FernWick.Game;

/// <summary>A cache of look-ups, kept until the tables are reloaded.</summary>
sealed class TableLookups
{
    public ConcurrentDictionary<(QUserData.ItemType Type, string Param), int> ItemIds { get; } = new();
    public ConcurrentDictionary<(int Year, int Month), QTableMonthlySignIn.Entry?> Calendars { get; } = new();
    public QTableIapStore.Entry[]? BeginnerPacks { get; set; }
}
