namespace KeshSDK.Ad;

/// <summary>Builds one analytics record of the mediation. A later parameter replaces an earlier one of its name.</summary>
public sealed class QAdTracker(string name)
{
    readonly string _name = "qad_" + name;
    readonly ReportParameters _parameters = new() { ["adgroup_id"] = QAd.Instance.AdGroupId };

    /// <summary>The record of a show, which is named after its kind of ad.</summary>
    public QAdTracker(QADTYPE type) : this(type.ToString().ToLowerInvariant()) { }

    public QAdTracker SetParam(ReportParameters? map)
    {
        foreach ((string key, object? value) in map ?? []) SetParam(key, value);
        return this;
    }

    /// <summary>Without a value nothing is set.</summary>
    public QAdTracker SetParam(string key, object? value)
    {
        if (value is not null) _parameters[key] = value;
        return this;
    }

    public QAdTracker ApplyAdUnitParam(QAdInterAdUnit adUnit) => SetParam("partner", adUnit.GetPartner())
        .SetParam("adunit_id", adUnit.GetAdUnitId())
        .SetParam("is_bidding", adUnit.IsBidding())
        .SetParam("ecpm", adUnit.GetEcpm());

    public QAdTracker ApplyAdInstParam(QAdInterInstance instance) => ApplyAdUnitParam(instance.GetInterAdUnit())
        .SetParam("slot", instance.GetShowTiming())
        .SetParam("elapsedTime", (float)(QTimeUtils.GetDeviceDateTime() - instance.GetShowTime()).TotalSeconds);

    public ReportParameters FetchParams() => new ReportParameters().With([.. _parameters.Select(entry => (entry.Key, entry.Value))]);

    public void Send() => QTracking.Instance.LogEvent(_name, 0, FetchParams());
    public void Send(string providerName) => QTracking.Instance.GetProvider(providerName)?.LogEvent(_name, 0, FetchParams());
}
