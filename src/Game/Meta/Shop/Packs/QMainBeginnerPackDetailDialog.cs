using GameEvents;

namespace FernWick.Game;

/// <summary>Presents the packs that are on offer for a while.</summary>
public sealed class QMainBeginnerPackDetailDialog : QGameDialogBase
{
    const int GraceSeconds = 5;

    public QBeginnerPackItem[] items = null!;
    public Node Panel = null!;

    protected override void OnStarted() => Listen<PurchaseDelivered>(_ => OnClose());

    public void Init()
    {
        List<QTableIapStore.Entry> packs = [];
        foreach (QTableIapStore.Entry row in QTableManager.Instance.GetIapStore().entries.Where(IsRunning))
        {
            bool isOffered = row.Type == QGameTableTools.IAP_TYPE_LIMITED
                ? Player.iapData.IsProductTriggered(row.Id) && !packs.Exists(IsForBeginners)
                : IsForBeginners(row);
            if (isOffered) packs.Add(row);
        }
        Show(packs);
    }

    static bool IsForBeginners(QTableIapStore.Entry row) => row.Type == QGameTableTools.IAP_TYPE_BEGINNER;

    /// <summary>A bought pack stays in sight until its time is over, or a later offer has begun.</summary>
    static bool IsRunning(QTableIapStore.Entry row)
    {
        int end = Player.iapData.GetProductActiveTime(row.Id) + row.LimitdTime;
        bool isReplaced = Player.iapData.GetProductBuyCount(row.Id) >= 1 && Player.iapData.limitPackCdTime > end + GraceSeconds;
        return end > QTimeUtils.GetLocalStableTime() && !isReplaced;
    }

    void Show(List<QTableIapStore.Entry> packs)
    {
        if (packs.Count == 1) (items[0], items[^1]) = (items[^1], items[0]);
        if (packs.Count > 1) Panel.Size += new Vector2(items[0].Node.Size.X, 0);
        foreach ((int index, QBeginnerPackItem item) in items.Index())
        {
            item.Node.SetActive(index < packs.Count);
            if (index < packs.Count) item.Init(packs[index], "pop_up");
        }
    }

    public override void OnClose()
    {
        if (!isPushed) return;
        Send(BeginnerPackDialogClosed.Create());
        base.OnClose();
    }

    protected override bool IsConfirmedByKey => false;
    public override void ShowSample() => Show([QGameTableTools.GetBeginnerPackEntries()[0]]);
}
