using GameEvents;

namespace FernWick.Game;

/// <summary>A button that asks for a rewarded video, and is seen only while one can be offered.</summary>
public sealed class QRvComp : QComponentBase
{
    /// <summary>Without one, the template wires a click to <see cref="OnClicked"/> itself.</summary>
    public Button? button;

    /// <summary>The part that is seen. It lies below this component's object, which has to stay active.</summary>
    public Node rvGo = null!;
    public QAdLogic.RvType rvType;

    /// <summary>In a room it also hides with the room's other buttons, and in a friend's home.</summary>
    public bool isInRoom;

    /// <summary>The button is hidden before this level, to keep a new player's screen simple.</summary>
    public int fromLevel;

    bool m_available, m_allRoomUisHidden;

    protected override void OnCreated() => button?.Clicked += OnClicked;

    protected override void OnStarted()
    {
        Show(false);
        m_allRoomUisHidden = isInRoom && Ask<bool>(HasStoryRunning.Create);
        Listen<QGA_InformRvAvailability>(e => Decide(e.availability.GetValueOrDefault(rvType)));
        Listen<QGA_NetworkReachabilityChanged>(_ => CheckRvAvailability());
        Listen<UserDataProps.Level>(_ => CheckRvAvailability());
        Listen<HideAllRoomUis>(_ => OnRoomUisChanged(areHidden: true));
        Listen<UpdateAllRoomUis>(_ => OnRoomUisChanged(areHidden: false));
        CheckRvAvailability();
    }

    /// <summary>Must be called after a change of <see cref="rvType"/>.</summary>
    public void OnUpdateInfo() => CheckRvAvailability();

    public void OnClicked()
    {
        if (!AdNetworks.Current.AreReachable)
        {
            Prompt("TID_UI_NET_ERROR");
            Show(false);
            return;
        }
        if (!m_available) return;
        QAdLogic.OfferRv(rvType, extra: false);
        DirectReport.SendStandard("get_gem_rvcomp");
    }

    void OnRoomUisChanged(bool areHidden)
    {
        if (!isInRoom) return;
        m_allRoomUisHidden = areHidden;
        CheckRvAvailability();
    }

    void CheckRvAvailability() => Send(QGA_CheckRvAvailability.Create(rvType, Decide));

    void Decide(bool rvAvailable) =>
        Show(rvAvailable && Player.GetLevel() >= fromLevel && AdNetworks.Current.AreReachable && (!isInRoom || IsRoomOpen()));

    bool IsRoomOpen() => !m_allRoomUisHidden && Ask<bool>(answer => IsInQuillmoor.Create((isOwn, _) => answer(isOwn)));

    void Show(bool available)
    {
        m_available = available;
        rvGo.SetActive(available);
    }
}
