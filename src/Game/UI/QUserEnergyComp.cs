namespace FernWick.Game;

/// <summary>The energy counter with its countdown to the next point, or to the end of unlimited energy.</summary>
public sealed class QUserEnergyComp : QUserResLabel
{
    const float RefreshSeconds = 0.5f;

    double _nextRefresh;

    public Node? limitedHeartGo, unlimitedHeartGo, plus;
    public Label? energyCurValue, cdValue;

    static EnergyData? energyData => QGameRuntime.Instance?.userData?.energyData;

    public override QUserData.ItemType GetItemType() => QUserData.ItemType.ENERGY;
    public override bool Takes(QUserData.ItemType type) => type is QUserData.ItemType.ENERGY or QUserData.ItemType.UNLIMITED_ENERGY;

    protected override void OnStarted()
    {
        if (energyCurValue is { } text)
        {
            Init();
            Listen<UserDataProps.Energy>(_ => { if (energyData is { } energy) Sync(text, energy.curValue); });
            ShowInitValue(text);
        }
        Refresh();
    }

    /// <summary>Counts by itself, because a timer would end for good when a story hides the counter.</summary>
    public override void Update(float dt)
    {
        if (World.Time.RealTotal < _nextRefresh) return;
        _nextRefresh = World.Time.RealTotal + RefreshSeconds;
        if (!IsWaiting) Refresh();
    }

    void Refresh()
    {
        if (energyData is not { } energy) return;
        bool unlimited = energy.hasUnlimitedEnergy, full = energy.hasFullEnergy;
        limitedHeartGo?.SetActive(!unlimited);
        unlimitedHeartGo?.SetActive(unlimited);
        energyCurValue?.Node.SetActive(!unlimited);
        plus?.SetActive(!full && !unlimited);
        if (cdValue is null) return;
        if (unlimited) QEnergyTimeFormatUtils.UpdateUnlimitedRemainTime(cdValue);
        else if (full) QLocalizeLabel.SetText(cdValue, "TID_UI_ENERGY_FULL_RES");
        else QEnergyTimeFormatUtils.UpdateHeartCdTime(cdValue);
    }

    public void OnClicked() => Send<GameEvents.ShowEnergyDialog>();
}

/// <summary>Shows an object only while energy is unlimited, or only while it isn't.</summary>
public sealed class QUnlimitedEnergyComp : QComponentBase
{
    public Node? target;
    public bool activeWhenUnlimited;

    protected override void OnStarted() => Listen<UserDataProps.Energy>(_ =>
        target?.SetActive(QGameRuntime.Instance?.userData?.energyData.hasUnlimitedEnergy == activeWhenUnlimited));
}
