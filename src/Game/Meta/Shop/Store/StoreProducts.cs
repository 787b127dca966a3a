using System.Globalization;

namespace FernWick.Game;

/// <summary>How the rows of the table iap_store are known at the store.</summary>
public static class StoreProducts
{
    public static string GetPlatformIdentifier(this QTableIapStore.Entry row) =>
        QPlatformUtils.Instance.GetPlatform() == "iOS" ? row.ProductIdentifierIos : row.ProductIdentifierAndroid;

    public static QTableIapStore.Entry? GetIapEntryByIdentifier(this QTableIapStore table, string identifier) =>
        table.entries.FirstOrDefault(row => row.GetPlatformIdentifier() == identifier);

    /// <summary>0 when there is no such product.</summary>
    public static int GetIapIdByIdentifier(this QTableIapStore table, string identifier) =>
        table.GetIapEntryByIdentifier(identifier)?.Id ?? 0;

    /// <summary>The price that is shown while the store hasn't named its own.</summary>
    public static StorePrice GetListPrice(this QTableIapStore.Entry row) =>
        new(InDollars(row.PurchaseDollar), row.PurchaseDollar, "USD");

    /// <summary>As the player's language writes it: "$1.99", "1,99 $".</summary>
    public static string InDollars(double amount)
    {
        var format = (NumberFormatInfo)QLocalizationManager.Instance.CurrentCulture.NumberFormat.Clone();
        (format.CurrencySymbol, format.CurrencyDecimalDigits) = ("$", 2);
        return amount.ToString("C", format);
    }

    /// <summary>Whether it is one of the packs that are on offer only for a while.</summary>
    public static bool IsOfferPack(this QTableIapStore.Entry row) =>
        row.Type is QGameTableTools.IAP_TYPE_BEGINNER or QGameTableTools.IAP_TYPE_LIMITED;
}
