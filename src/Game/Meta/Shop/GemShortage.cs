namespace FernWick.Game;

/// <summary>Takes a player who lacks gems to the shop.</summary>
public static class GemShortage
{
    /// <param name="report">The analytics event that tells where the gems were missed.</param>
    public static void OpenShop(string report)
    {
        if (Checkout.IsOpen) QMainShopDialog.Open("no_gem");
        else GameUtils.Refuse("TID_CODE_GEM_NOT_ENOUGH");
        DirectReport.SendStandard(report);
    }
}
