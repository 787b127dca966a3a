namespace FernWick.Game;

/// <summary>
/// A counter of something that the player owns. While an icon flies to it, it keeps the old number; when the icon arrives, it counts
/// to the new one. After a payment it counts down by itself.
/// </summary>
public abstract class QUserResLabel : QUserResourceTarget
{
    const long NothingShown = -111111111;

    long? _initValue;
    ILabelUpdateAnim? _anim;
    long _currentDisplayCount = NothingShown;
    bool _syncPause;

    /// <summary>True while the counter waits for a flying icon and still shows the old number.</summary>
    protected bool IsWaiting { get; private set; }

    public abstract QUserData.ItemType GetItemType();
    public override bool Takes(QUserData.ItemType type) => type == GetItemType();

    public virtual void OnRunLabelSyncAnim() { }

    /// <summary>Shows that number after its start, until the next change. Call it before the label starts.</summary>
    public void SetInitValue(long value) => _initValue = value;

    /// <summary>Shows the property on this label; without one, on that of the own node.</summary>
    protected void Follow<TProperty>(Label? label, Func<TProperty, long> count) where TProperty : QGameEvent
    {
        if ((label ?? Node.Get<Label>()) is not { } text) return;
        Init();
        Listen<TProperty>(e => Sync(text, count(e)));
        ShowInitValue(text);
    }

    protected void Init()
    {
        Listen<GameEvents.UserResSyncPause>(e => { if (e.type == GetItemType()) _syncPause = IsWaiting = true; });
        Listen<GameEvents.UserResSyncAnim>(OnSyncAnim);
    }

    void OnSyncAnim(GameEvents.UserResSyncAnim e)
    {
        if (e.type != GetItemType()) return;
        _anim = e.animInfo;
        if (!e.notify) return;

        // The new number reaches all counters at once, and those that haven't received this event yet would jump to it.
        var counters = new List<QUserResLabel>();
        World.Root.GetAllBelow(counters);
        counters.RemoveAll(counter => !counter.Takes(e.type));
        foreach (QUserResLabel counter in counters)
        {
            counter._anim = e.animInfo;
            counter._syncPause = false; // energy that is full already doesn't change, and the counter would wait on
        }
        Send(GameEvents.UserResNotify.Create(e.type));
        foreach (QUserResLabel counter in counters) counter._anim = null;
    }

    /// <summary>It stands there at once: counting down to it would look like a payment.</summary>
    protected void ShowInitValue(Label label)
    {
        if (_initValue is not { } value) return;
        _currentDisplayCount = value;
        label.Text = value.ToLocalizedString();
    }

    /// <summary>Counts to the number without waiting for a flying icon.</summary>
    public void CountTo(Label label, long count, float seconds, float wait)
    {
        Tween.Count(_currentDisplayCount, count, seconds, n => label.Text = n.ToLocalizedString(), owner: label).After(wait);
        _currentDisplayCount = count;
    }

    protected void Sync(Label label, long count)
    {
        if (_syncPause)
        {
            _syncPause = false;
            return;
        }
        IsWaiting = false;
        if (count == _currentDisplayCount) return;

        long from = _currentDisplayCount;
        _currentDisplayCount = count;
        ILabelUpdateAnim? anim = _anim ?? (count < from ? new LabelUpdateAnimCommon() : null);
        _anim = null;
        if (anim is not null && from != NothingShown)
        {
            anim.Run(this, label, from, count);
            return;
        }
        Tween.Kill(label); // it may still count to an earlier number
        label.Text = count.ToLocalizedString();
    }
}

public sealed class QUserCoinLabel : QUserResLabel
{
    public Label? label;

    public override QUserData.ItemType GetItemType() => QUserData.ItemType.COIN;

    protected override void OnStarted() => Follow<UserDataProps.Coin>(label, static e => e.count);
}

public sealed class QUserGemLabel : QUserResLabel
{
    public Label? label;

    public override QUserData.ItemType GetItemType() => QUserData.ItemType.GEM;

    protected override void OnStarted() => Follow<UserDataProps.Gem>(label, static e => e.count);
}

public sealed class QUserTicketLabel : QUserResLabel
{
    public Label? label;

    public override QUserData.ItemType GetItemType() => QUserData.ItemType.TICKET;

    protected override void OnStarted() => Follow<UserDataProps.Ticket>(label, static e => e.count);
}
