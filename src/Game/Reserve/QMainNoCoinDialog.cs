using GameEvents;

namespace FernWick.Game;

/// <summary>Waits for coins, and whenever some arrive, repeats the request that has failed for want of them.</summary>
public sealed class QMainNoCoinDialog : QGameDialogBase
{
    QGameEvent? _requestEvent;
    QEventListener? _elistener;
    long _need;

    public Label txtCoin = null!, txtGem = null!;
    public Color clrCurrent = new(255, 0, 0);

    /// <summary>What the missing coins cost in gems; the template or the opener sets it.</summary>
    public long _costGem;

    public void Init(long current, long need, QGameEvent request)
    {
        _elistener ??= Listen<UserAddItem>(OnItemAdded);
        _need = need;
        _requestEvent = request.Copy();
        txtCoin.Text = $"{GameUtils.ColorText(current.ToLocalizedString(), clrCurrent)} / {_need.ToLocalizedString()}";
        txtGem.Text = _costGem.ToLocalizedString();
    }

    /// <summary>The missing coins have no price that would follow the balance.</summary>
    public long Refresh(long current, long need) => 0;

    void OnItemAdded(UserAddItem sent)
    {
        var (type, itemId) = (sent.itemType, sent.itemId);
        QUserDataLogic.ResolveItemInfo(ref type, ref itemId);
        // The newest listener is called first, so the coins are in the record only after this event.
        if (type == QUserData.ItemType.COIN) World.Post(RepeatRequest);
    }

    void RepeatRequest()
    {
        if (IsAlive && _requestEvent is not null) Send(_requestEvent.Copy());
    }

    public void BtnBuy_OnClick()
    {
        if (Player.GetGems() < _costGem) GemShortage.OpenShop("get_gem_no_coin");
    }

    public override void OnClose()
    {
        base.OnClose();
        GetEventComp().RemoveListener(_elistener);
        _elistener = null;
        _requestEvent = null;
    }
}
