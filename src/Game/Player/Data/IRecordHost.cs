namespace FernWick.Game;

/// <summary>What a player record asks of the game around it. The record itself knows neither files nor clocks.</summary>
public interface IRecordHost
{
    /// <summary>The id of this installation; empty when changes are not to be counted.</summary>
    string DeviceId { get; }

    /// <summary>Tells copies of one data folder apart, which share the device's id. Another computer or path makes another copy.</summary>
    string CopyId => "";

    /// <summary>Seconds since 1970 of a clock that doesn't follow changes of the device's clock.</summary>
    int Now { get; }

    /// <summary>Seconds since 1970 of the server's clock.</summary>
    int ServerNow { get; }

    /// <summary>A time whose date is the game's day, which begins at 05:00 UTC.</summary>
    DateTime GameDay { get; }

    DateTime ToLocalTime(long seconds);

    /// <summary>Keeps the player's test group where the next start finds it before there is a record.</summary>
    void StoreAbTestGroup(int group);

    /// <summary>All groups of tutorial steps, in ascending order.</summary>
    IEnumerable<int> TutorialGroups { get; }

    /// <summary>The groups that only lead to <paramref name="group"/> and are passed together with it.</summary>
    IEnumerable<int> TutorialTriggersOf(int group);

    void LogError(string message);
}

/// <summary>The host of a record that belongs to no running game.</summary>
public class BareRecordHost : IRecordHost
{
    public virtual string DeviceId => "";
    public virtual int Now => (int)DateTimeOffset.UtcNow.ToUnixTimeSeconds();
    public virtual int ServerNow => Now;
    public virtual DateTime GameDay => DateTime.UnixEpoch.AddSeconds(ServerNow).AddHours(-QDailyTaskData.REFRESH_HOUR_UTC);
    public virtual DateTime ToLocalTime(long seconds) => DateTimeOffset.FromUnixTimeSeconds(seconds).LocalDateTime;
    public virtual void StoreAbTestGroup(int group) { }
    public virtual IEnumerable<int> TutorialGroups => [];
    public virtual IEnumerable<int> TutorialTriggersOf(int group) => [];
    public virtual void LogError(string message) { }
}
