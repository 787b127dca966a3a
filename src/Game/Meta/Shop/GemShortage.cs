namespace FernWick.Game;

/// <summary>Takes a player who lacks gems to the shop.</summary>
public static class GemShortage
{
    /// <param name="report">The analytics event that tells where the gems were missed.</param>
    public static void OpenShop(string report)
    {
        if (!QMainDialog.HasShop) GameUtils.Prompt("TID_CODE_GEM_NOT_ENOUGH");
        else if (QUIManager.Instance.PushDialog("Main_Shop_Dialog") is QMainShopDialog shop) shop._slot = "no_gem";
        DirectReport.SendStandard(report);
    }
}
