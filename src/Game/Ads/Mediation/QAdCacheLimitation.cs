using System.Globalization;

namespace KeshSDK.Ad;

/// <summary>Caps the requests that a partner gets within any hour, of all kinds of ad together.</summary>
public sealed class QAdCacheLimitation
{
    public const int SEC_IN_HOUR = 3600;

    sealed class CacheLimit(int mRequestLimitPerHour)
    {
        /// <summary>Times on the device's clock, the oldest first.</summary>
        readonly Queue<DateTime> mRequestLog = [];

        public bool IsAvailable()
        {
            CheckRequestLog();
            return mRequestLog.Count < mRequestLimitPerHour;
        }

        public bool Record()
        {
            if (!IsAvailable()) return false;
            mRequestLog.Enqueue(QTimeUtils.GetDeviceDateTime());
            return true;
        }

        public string Dump()
        {
            CheckRequestLog();
            string oldest = mRequestLog.TryPeek(out DateTime time) ? time.ToString("HH:mm:ss", CultureInfo.InvariantCulture) : "--:--:--";
            return $"{mRequestLog.Count} / {mRequestLimitPerHour}, {oldest}";
        }

        void CheckRequestLog()
        {
            DateTime now = QTimeUtils.GetDeviceDateTime();
            while (mRequestLog.TryPeek(out DateTime oldest) && (now - oldest).TotalSeconds > SEC_IN_HOUR) mRequestLog.Dequeue();
        }
    }

    readonly OrderedDictionary<string, CacheLimit> _limits = [];

    /// <summary>A partner's first cap stays.</summary>
    public bool RegisterAdCacheLimit(string partner, int limitPerHour)
    {
        if (limitPerHour < 0)
        {
            Log.Error($"QAdInterCacheLimit, register {partner} with limitation: {limitPerHour}");
            return false;
        }
        if (!_limits.TryAdd(partner, new CacheLimit(limitPerHour)))
        {
            Log.Error($"QAdInterCacheLimit, register duplicate for partner: {partner}, already exist");
            return false;
        }
        Log.Info($"QAdInterCacheLimit, register ad cache limit for partner {partner} at limit: {limitPerHour}");
        return true;
    }

    public bool IsNewCacheAvailable(string partner) => !_limits.TryGetValue(partner, out CacheLimit? limit) || limit.IsAvailable();

    /// <summary>Whether the request was counted: not for a partner without a cap, and not beyond the cap.</summary>
    public bool RecordAdRequest(string partner) => _limits.TryGetValue(partner, out CacheLimit? limit) && limit.Record();

    public string Dump() => string.Concat(_limits.Select(limit => $"{limit.Key} : {limit.Value.Dump()}\n"));
}
