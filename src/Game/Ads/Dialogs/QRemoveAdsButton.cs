namespace FernWick.Game;

/// <summary>The home's button to the offer that ends interstitials. It is there only for a player who gets them.</summary>
public sealed class QRemoveAdsButton : QComponentBase
{
    protected override void OnCreated() => Get<Button>()!.Clicked += OnClicked;

    protected override void OnStarted()
    {
        Listen<UserDataProps.Level>(_ => Refresh());
        Listen<GameEvents.PurchaseDelivered>(_ => Refresh());
    }

    void Refresh() => Node.SetActive(QAdLogic.SeesInterstitials && Checkout.IsOpen);

    void OnClicked()
    {
        FirebaseAnalyticsUtils.LogCustomEvent("removead_btn_click");
        QMainRemoveAdDialog.Open();
    }
}
