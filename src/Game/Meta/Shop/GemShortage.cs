namespace FernWick.Game;

/// <summary>Takes a player who lacks gems to the shop.</summary>
public static class GemShortage
{
    /// <param name="report">The analytics event that tells where the gems were missed.</param>
    public static void OpenShop(string report)
    {
        if (!QMainDialog.HasShop) GameUtils.Prompt("TID_CODE_GEM_NOT_ENOUGH");
        else if (QUIManager.Instance.PushDialog("Main_Shop_Dialog") is QMainShopDialog shop) shop._slot = "no_gem";

        World world = World.Current;
        world.Find<IAnalyticsService>()?.LogEvent(report,
            ("version", world.Get<Platform>().Version),
            ("network_state", world.Get<Platform>().IsOnline ? 1 : 0),
            ("uuid", world.Get<ReportedRun>().Id),
            ("region", QLocalizationManager.Instance.OriginRegion),
            ("local_time", QTimeUtils.GetLocalStableDateTime().ToLongTimeString()));
    }
}
