namespace KeshSDK.Ad;

/// <summary>One ad of one unit, ranked among the others by its eCPM.</summary>
public abstract class QAdInstance
{
    /// <summary>Taken on the main thread: a network's thread has no world to look it up in.</summary>
    readonly QAd _facade = QAd.Instance;

    public abstract float GetEcpm();
    public abstract string GetAdUnitId();

    protected void ExecuteOnMainThread(Action action) => _facade.ExecuteOnMainThread(action);
}
