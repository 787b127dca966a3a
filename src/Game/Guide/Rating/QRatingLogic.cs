/*
 * Answers each TryRateIt either by opening the first rating question, which gets onSuccess as its
 * close callback, or by calling onFail at once. OnActivated has to run before that, because it
 * loads the flags and build numbers that the decision reads. A dialog that ends in a no sends
 * DontRateIt, which comes back here and starts the waiting time. The fields are copies of stored
 * values, so a change has to go to both.
 */
using System.Text.Json;
using GameEvents;

namespace FernWick.Game;

/// <summary>
/// Decides after a won level whether to ask for a rating in the store: a new player once, everybody in each new build, and again some
/// time after a no. What it remembers belongs to the device, not to the player's record.
/// </summary>
public sealed class QRatingLogic : QLogicBase
{
    public const string KEY_NEW_USER_RATING_DONE = "qrl.new.user.rating.done";
    public const string KEY_RATING_VERSION = "qrl.rating.version";
    public const string KEY_OWNED_VERSIONS = "qrl.owned.versions";
    public const string KEY_DONT_RATE_IT_TIMESTAMP = "qrl.dont.rate.it.timestamp";
    public const string KEY_RATED_VERSION = "qrl.rated.version";
    const int INVALID_RATING_VERSION = -1, INVALID_RATED_VERSION = -1;

    List<int> ownedBuildNumbers = [];
    int ratingVersion, ratedVersion;
    DateTime? dontRateItTimestamp;

    public bool isNewUser { get; private set; }
    /// <summary>
    /// The list holds each build once, the running one included: stored [41] becomes [41,42] under
    /// build 42 and counts as an update, while a first start gives [42] and doesn't.
    /// </summary>
    public bool newVersionUpdated => ownedBuildNumbers.Count > 1;
    public bool shouldRateForNewUser => isNewUser && Player.GetLevel() >= Config.FirstRateLevel;
    public bool shouldRateForNewVersion => !isNewUser && newVersionUpdated && ratingVersion != QGameConfig.BuildNumber;
    public bool hasRatedInThisVersion => ratedVersion == QGameConfig.BuildNumber;

    /// <summary>
    /// Without a recorded no this is false, so the waiting time alone never leads to a question.
    /// </summary>
    public bool ratingTimeCdPassed =>
        dontRateItTimestamp is { } declined && (QTimeUtils.GetLocalStableDateTime() - declined).TotalSeconds >= Config.RateUsCd;

    static QTableGameConfig.Entry Config => QGameRuntime.Instance.GameConfig;
    Preferences Stored => World.Get<Preferences>();

    protected override void registerEvents()
    {
        Listen<TryRateIt>(asked => OnTryRateIt(asked.onSuccess, asked.onFail));
        Listen<DontRateIt>(_ => SetDontRateItTimestamp());
        Listen<PopUpRateBDialog>(asked => Show(Dialogs.Main_Rate_B_Dialog, asked.onClose));
    }

    protected override void OnActivated()
    {
        isNewUser = !Stored.Has(KEY_NEW_USER_RATING_DONE);
        ratingVersion = Stored.GetInt(KEY_RATING_VERSION, INVALID_RATING_VERSION);
        ratedVersion = Stored.GetInt(KEY_RATED_VERSION, INVALID_RATED_VERSION);
        ownedBuildNumbers = ReadOwnedBuilds();
        if (!ownedBuildNumbers.Contains(QGameConfig.BuildNumber))
        {
            // Has to come before the timestamp is loaded below, so that a no given under an
            // earlier build is forgotten in this one.
            Stored.Delete(KEY_DONT_RATE_IT_TIMESTAMP);
            ownedBuildNumbers.Add(QGameConfig.BuildNumber);
            Stored.Set(KEY_OWNED_VERSIONS, $"[{string.Join(',', ownedBuildNumbers)}]");
        }
        DateTime declined = QTimeUtils.LoadDateTime(KEY_DONT_RATE_IT_TIMESTAMP, DateTime.MinValue);
        dontRateItTimestamp = declined == DateTime.MinValue ? null : declined;
    }

    /// <summary>A damaged list counts as empty.</summary>
    List<int> ReadOwnedBuilds()
    {
        // Text that isn't JSON, a root that isn't an array and a number too large for an int throw
        // different exceptions, hence the three types. The list is filled before the document is
        // disposed.
        try
        {
            using var builds = JsonDocument.Parse(Stored.GetText(KEY_OWNED_VERSIONS, "[]"));
            return [.. builds.RootElement.EnumerateArray().Select(build => build.GetInt32()).Distinct()];
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException or FormatException)
        {
            return [];
        }
    }

    void OnTryRateIt(Action? onSuccess, Action? onFail)
    {
        if (World.Get<GameSettings>().StorePage == "") onFail?.Invoke(); // there is nowhere to rate it
        else if (shouldRateForNewUser)
        {
            // ShowRate also records this build, so clearing isNewUser below doesn't make the
            // new-version rule ask again in the same build. A new player below the required level
            // falls through to onFail and stays new.
            ShowRate(onSuccess);
            Stored.Set(KEY_NEW_USER_RATING_DONE, 1);
            isNewUser = false;
        }
        else if (!isNewUser && (shouldRateForNewVersion || (!hasRatedInThisVersion && ratingTimeCdPassed))) ShowRate(onSuccess);
        else onFail?.Invoke();
    }

    public void ShowRate(Action? onSuccess)
    {
        // Recorded before the dialog opens, so the build counts as asked even if the dialog can't
        // be shown.
        ratingVersion = QGameConfig.BuildNumber;
        Stored.Set(KEY_RATING_VERSION, ratingVersion);
        Show(Dialogs.Main_Rate_A_Dialog, onSuccess);
    }

    public void SetDontRateItTimestamp()
    {
        dontRateItTimestamp = QTimeUtils.GetLocalStableDateTime();
        QTimeUtils.SaveDateTime(KEY_DONT_RATE_IT_TIMESTAMP, dontRateItTimestamp.Value);
    }

    /// <summary>The won level waits for the callback, so it runs also when the dialog can't open.</summary>
    static void Show<T>(DialogId<T> id, Action? onClose) where T : RateDialog
    {
        if (QUIManager.Instance.PushDialog(id) is { } dialog) dialog.Init(onClose);
        else onClose?.Invoke();
    }
}
