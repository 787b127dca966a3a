using GameEvents;
using static FernWick.Game.QGameTableTools;

namespace FernWick.Game;

/// <summary>The shop: two packs and four amounts of gems at first, everything when it is expanded.</summary>
public sealed class QMainShopDialog : QGameDialogBase
{
    sealed record Item(ShopOffer comp, QTableIapStore.Entry entry);

    const float AnimInterval = 0.05f, CloseDelay = 0.1f;
    const int GemRows = 2;
    static readonly string[] PackTypes = [IAP_TYPE_BEGINNER, IAP_TYPE_LIMITED, IAP_TYPE_PACKAGE];

    public Node gemPrefab = null!, packagePrefab = null!, packageGemPrefab = null!, expandButton = null!;
    public Node contentRoot = null!, contentRootParent = null!;
    public Grid layoutRoot = null!;
    public ScrollView scrollRect = null!;

    readonly List<Item> _allItems = [];
    string _slot = "";

    /// <summary>An offer was chosen, whether or not it was paid for.</summary>
    public bool hasPurchaseAction { private get; set; }

    /// <param name="slot">Where the player came from, for the reports: "iap_shop", "no_gem" or "pop_up".</param>
    public static void Open(string slot) => QUIManager.Instance.PushDialog(Dialogs.Main_Shop_Dialog)?.SetSlot(slot);

    /// <summary>A gem counter opens the shop, and shows its plus sign, only while there is a store.</summary>
    public static void RefreshEntrance(Node gemCounter)
    {
        gemCounter.Touchable = Checkout.IsOpen;
        gemCounter.FindDeep("plus")!.SetActive(Checkout.IsOpen);
    }

    public void SetSlot(string slot) => _slot = slot;

    public override void ShowSample() => SetSlot("iap_shop");

    protected override void OnStarted()
    {
        Listen<PurchaseDelivered>(_ => OnClose());
        Init();
    }

    public void Init()
    {
        scrollRect.Enabled = false;
        _allItems.Clear();
        float delay = 0;
        foreach ((int index, var row) in PackTypes.SelectMany(type => new QShopShowItems(type).GetFullList()).Index())
        {
            ShopOffer pack = AddItem(IsPackWithItems(row) ? packagePrefab : packageGemPrefab, row);
            if (index >= QShopShowItems.PacksShown) continue;
            PlayOpenAnim(pack, delay);
            delay += AnimInterval;
        }
        foreach ((int index, var row) in new QShopShowItems(IAP_TYPE_GEM).GetFullList().Index())
        {
            ShopOffer gems = AddItem(gemPrefab, row);
            if (index < QShopShowItems.GemsShown) PlayOpenAnim(gems, delay + index / GemRows * AnimInterval);
        }
        Arrange();
    }

    ShopOffer AddItem(Node template, QTableIapStore.Entry row)
    {
        Node card = template.Copy(template.Parent!);
        card.Name = row.GetPlatformIdentifier();
        ShopOffer offer = card.Get<ShopOffer>()!;
        offer.Init(row, this, _slot);
        _allItems.Add(new Item(offer, row));
        return offer;
    }

    /// <summary>The gems stand in two rows; what doesn't fill the view stands in its middle.</summary>
    void Arrange()
    {
        int gems = layoutRoot.Node.Children.Count(card => card.ActiveSelf);
        layoutRoot.Columns = Math.Max(1, (gems + GemRows - 1) / GemRows);
        contentRoot.Get<Row>()!.Smallest = contentRootParent.Size;
        Layout.ArrangeBelow(contentRootParent);
    }

    public void OnExpand()
    {
        scrollRect.Enabled = true;
        expandButton.SetActive(false);
        dialogManager.GuardLastClick(); // an offer comes there
        foreach ((int index, Item item) in _allItems.OrderBy(item => item.entry.Order).Index())
        {
            item.comp.Node.MoveToFront();
            PlayOpenAnim(item.comp, index * AnimInterval);
        }
        Arrange();
    }

    /// <summary>The card takes its place at once but invisibly, so that its neighbours don't move when it appears.</summary>
    public void PlayOpenAnim(QComponentBase item, float delay)
    {
        item.Node.Scale = Vector2.Zero;
        item.Node.SetActive(true);
        Delay(delay, () => item.PlayAnimation("form_mid_open"));
    }

    public void PlayCloseAnim(QComponentBase item, float delay) => Delay(delay, () => item.PlayAnimation("form_mid_close"));

    public override void OnClose()
    {
        foreach (Item item in _allItems.Where(item => item.comp.Node.IsActive)) PlayCloseAnim(item.comp, CloseDelay);
        CloseThen(() =>
        {
            if (!hasPurchaseAction) QAdLogic.OfferRv(QAdLogic.RvType.gem, false);
        });
    }
}
