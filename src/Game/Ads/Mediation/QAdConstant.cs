namespace KeshSDK.Ad;

/// <summary>The numbers and words of the mediation. Times are seconds.</summary>
public static class QAdConstant
{
    /// <summary>A bid wins when fewer ads than this earn as much.</summary>
    public const int BIDDING_WIN_LIMIT_SEQ = 3;

    /// <summary>A unit asks for no ad when this many earn as much.</summary>
    public const int SKIP_ADREQUEST_MIN_COUNT = 3;

    public const int SECONDS_INTERVAL_CACHE_AD_VALID_TIME = 1800;
    public const int SECONDS_INTERVAL_CACHE_RV_AD_VALID_TIME = 2700;
    public const float LOADING_BANNER_INTERVAL = 20;
    public const float LOADING_BANNER_RETRY_RANGE = 600;
    public const float RETRY_MIN_SECONDS = 5;
    public const float RETRY_VAR_SECONDS = 3;

    public const string AD_CONFIG_MEDIATION_ECPM_MAP_KEY = "ad.config.mediation.ecpm.map.key";

    public const string PARTNER_ADMOB = "admob";
    public const string PARTNER_FACEBOOK = "facebook";
    public const string PARTNER_AOL = "aol";
    public const string PARTNER_INMOBI = "inmobi";
    public const string PARTNER_ENGINEADS = "engineads";
}
