namespace FernWick.Game;

/// <summary>Hands work from other threads to the main thread. Any thread may ask for the instance once the game has started.</summary>
public sealed class QMainThreadRunner : Singleton<QMainThreadRunner>
{
    // A worker thread has no current world. It belongs to the game that started it, and a library's own thread to the newest game.
    static readonly AsyncLocal<QMainThreadRunner?> OfStarter = new();
    static volatile QMainThreadRunner? _newest;

    Thread? _mainThread;

    public static new QMainThreadRunner Instance => World.IsRunning
        ? Singleton<QMainThreadRunner>.Instance
        : OfStarter.Value ?? _newest ?? throw new InvalidOperationException("No game has started that could take over the work.");

    protected override void OnCreated() => _newest = OfStarter.Value = this;

    /// <summary>Makes the calling thread the main thread.</summary>
    public void Init() => _mainThread = Thread.CurrentThread;

    /// <summary>Runs the action at once when called on the main thread, otherwise at the beginning of the next frame.</summary>
    public void CallInMainThread(Action? action)
    {
        if (action is null) return;
        if (Thread.CurrentThread == _mainThread) action();
        else CallNextFrame(action);
    }

    internal void CallNextFrame(Action action) => World.Post(action);
}
