using System.Security.Cryptography;
using System.Text;

namespace FernWick.Game;

/// <summary>The running game as a player's record sees it.</summary>
public sealed class GameRecordHost : IRecordHost
{
    const int CopyIdLength = 8;

    readonly World _world = World.Current;

    public string DeviceId => QPlatformUtils.Instance.GetUUID();
    public string CopyId { get; } = HashOf($"{Environment.MachineName}:{World.Current.Get<DataFolder>().Root}")[..CopyIdLength];
    public int Now => QTimeUtils.GetLocalStableTime();
    public int ServerNow => QTimeUtils.StableServerTime;
    public DateTime GameDay => QTimeUtils.GetNormalRefreshTime();
    public DateTime ToLocalTime(long seconds) => QTimeUtils.TimeStampToLocalTime((int)Math.Clamp(seconds, 0, int.MaxValue));
    public void StoreAbTestGroup(int group) => _world.Get<Preferences>().Set(QUserData.AB_TEST_PREF_KEY, group);
    public IEnumerable<int> TutorialGroups => Enum.GetValues<QIntroManager.Group>().Select(group => (int)group);
    public IEnumerable<int> TutorialTriggersOf(int group) => QIntroManager.Instance.GetTriggerGroups(group);
    public void LogError(string message) => Log.Error(message);

    static string HashOf(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)));
}
