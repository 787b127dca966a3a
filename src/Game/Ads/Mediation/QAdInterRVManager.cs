/*
 * Runs the inherited show and refill cycle for rewarded videos and adds the pausing of their
 * ranked ads.
 */
namespace KeshSDK.Ad;

/// <summary>The manager of rewarded videos.</summary>
public sealed class QAdInterRVManager : QAdInterManager
{
    protected override QADTYPE AdType => QADTYPE.REWARD_VIDEO;

    protected override void OnCreated()
    {
        // The base subscribes to floor updates; without this call the videos would miss them.
        base.OnCreated();
        Log.Info("QAd QAdInterRVManager");
    }

    public void Pause(bool paused) => Instances?.Pause(paused);
}
