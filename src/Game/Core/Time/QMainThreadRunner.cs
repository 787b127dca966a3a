namespace FernWick.Game;

/// <summary>Hands work from other threads to the main thread. Take the instance on the main thread, then call it from any other.</summary>
public sealed class QMainThreadRunner : Singleton<QMainThreadRunner>
{
    Thread? _mainThread;

    /// <summary>Makes the calling thread the main thread.</summary>
    public void Init() => _mainThread = Thread.CurrentThread;

    /// <summary>Runs the action at once when called on the main thread, otherwise at the beginning of the next frame.</summary>
    public void CallInMainThread(Action? action)
    {
        if (action is null) return;
        if (Thread.CurrentThread == _mainThread) action();
        else World.Post(action);
    }
}
